/*
 * Unpacks a ZIP archive held in memory, using minizip with file functions that read from a byte
 * buffer. The constructor lists the archive's directory once, and read() jumps to the stored place
 * of an entry. All reads share one minizip handle with one current entry, so calls of read() on
 * the same archive must not overlap, even though it is const.
 */
#include "runtime/files/ZipArchive.h"

#include <fmt/format.h>
#include <minizip/unzip.h>

#include <algorithm>
#include <array>
#include <cstring>
#include <stdexcept>

namespace rt {
namespace {

constexpr std::uint64_t maxRatio = 1032;  // the maximum compression ratio of deflate; a larger claimed size is an error

// `at` never exceeds the size of the data: reading and seeking both keep to this, and the
// subtraction in the read function relies on it.
struct Source {
    Data data;
    std::uint64_t at = 0;
};

Source& source(voidpf stream) {
    return *static_cast<Source*>(stream);
}

zlib_filefunc64_def functionsOf(Source& of) {
    zlib_filefunc64_def f{};
    f.opaque = &of;
    // Opens nothing: the source itself serves as the stream, and the file name is ignored.
    f.zopen64_file = [](voidpf opaque, const void*, int) { return opaque; };
    f.zread_file = [](voidpf, voidpf stream, void* out, uLong count) -> uLong {
        Source& from = source(stream);
        // Near the end this gives fewer bytes than asked for, and 0 at the end.
        const std::uint64_t read = std::min<std::uint64_t>(count, from.data.size() - from.at);
        if (read > 0) std::memcpy(out, from.data.data() + from.at, read);
        from.at += read;
        return read;
    };
    f.ztell64_file = [](voidpf, voidpf stream) -> ZPOS64_T { return source(stream).at; };
    f.zseek64_file = [](voidpf, voidpf stream, ZPOS64_T offset, int origin) -> long {
        Source& from = source(stream);
        const std::uint64_t base = origin == ZLIB_FILEFUNC_SEEK_SET   ? 0
                                   : origin == ZLIB_FILEFUNC_SEEK_CUR ? from.at
                                                                      : from.data.size();
        // Seeking exactly to the end is allowed. A refused seek leaves the position as it was.
        if (base + offset > from.data.size()) return -1;
        from.at = base + offset;
        return 0;
    };
    // Nothing to release, because the File owns the source.
    f.zclose_file = [](voidpf, voidpf) { return 0; };
    f.zerror_file = [](voidpf, voidpf) { return 0; };
    return f;
}

}  // namespace

// minizip keeps the address of `from`, so a File must stay where it is. ZipArchive therefore holds
// it by pointer and can still be moved.
struct ZipArchive::File {
    explicit File(Data data) : from{std::move(data)} {
        zlib_filefunc64_def functions = functionsOf(from);
        zip = unzOpen2_64("", &functions);
        if (!zip) throw std::runtime_error("not a ZIP file");
        for (int found = unzGoToFirstFile(zip); found == UNZ_OK; found = unzGoToNextFile(zip)) {
            // minizip adds no final zero to a name that fills the buffer. The zeroed array and the
            // size less one ensure it; longer names are cut to 1023 bytes.
            std::array<char, 1024> name{};
            unz_file_info64 info;
            unz64_file_pos at;
            if (unzGetCurrentFileInfo64(zip, &info, name.data(), name.size() - 1, nullptr, 0, nullptr, 0) != UNZ_OK ||
                unzGetFilePos64(zip, &at) != UNZ_OK)
                break;
            // Leaves out folders, which are empty entries whose names end with a slash. If a name
            // occurs twice, the later entry replaces the earlier one.
            if (info.uncompressed_size > 0 || info.compressed_size > 0 || !std::string_view(name.data()).ends_with('/'))
                entries[name.data()] = {at.pos_in_zip_directory, at.num_of_file, info.uncompressed_size,
                                        info.compressed_size};
        }
    }
    ~File() { unzClose(zip); }

    Source from;
    unzFile zip;
    std::map<std::string, Entry, std::less<>> entries;
};

ZipArchive::ZipArchive(Data data) : file_(std::make_unique<File>(std::move(data))) {}
// Defined here because destroying the pointer needs the complete File. After a move, the old
// archive has no File, so entries() and read() must not be called on it.
ZipArchive::~ZipArchive() = default;
ZipArchive::ZipArchive(ZipArchive&&) noexcept = default;
ZipArchive& ZipArchive::operator=(ZipArchive&&) noexcept = default;

const std::map<std::string, ZipArchive::Entry, std::less<>>& ZipArchive::entries() const {
    return file_->entries;
}

Data ZipArchive::read(std::string_view name) const {
    const auto found = file_->entries.find(name);
    if (found == file_->entries.end()) throw std::runtime_error(fmt::format("the archive has no {}", name));
    const Entry& entry = found->second;
    const auto damaged = [&] { return std::runtime_error(fmt::format("{} is damaged", name)); };
    // Checked before the memory is allocated, so that a false size can't demand a huge buffer.
    // With 100 packed bytes, at most 101 * 1032 = 104232 are accepted.
    if (entry.size > (entry.packedSize + 1) * maxRatio) throw damaged();

    const unzFile zip = file_->zip;
    const unz64_file_pos at{entry.directoryAt, entry.number};
    if (unzGoToFilePos64(zip, &at) != UNZ_OK || unzOpenCurrentFile(zip) != UNZ_OK) throw damaged();
    Data data(entry.size);
    std::size_t have = 0;
    while (have < data.size()) {
        // The count is returned as an int, so a chunk must stay below 2^31.
        const std::size_t chunk = std::min<std::size_t>(data.size() - have, 1 << 30);
        const int count = unzReadCurrentFile(zip, data.data() + have, unsigned(chunk));
        // 0 is an early end and a negative count an error; both leave `have` too small for the
        // check below.
        if (count <= 0) break;
        have += std::size_t(count);
    }
    // Closes the entry before anything is thrown, so that the handle is ready for the next read().
    // minizip compares the checksum only if the entry was read to its end, so `have` is checked as
    // well.
    const bool valid = unzCloseCurrentFile(zip) == UNZ_OK;  // verifies the checksum
    if (have < data.size() || !valid) throw damaged();
    return data;
}

}  // namespace rt
