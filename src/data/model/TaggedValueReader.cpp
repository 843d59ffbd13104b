/*
 * Converts between a byte stream and the values of model files. kindOf() picks the type for a tag,
 * and Reader or Writer then visits the fields that the record lists in its fields(), descending
 * into lists and vectors through the overloads. Since both use the same listing, reading and
 * writing can't differ in order. The caller of readValue() has already consumed the tag.
 */
#include "data/model/TaggedValueReader.h"

#include "data/Entries.h"
#include "runtime/base/Bytes.h"

namespace korvale {
namespace {

struct Reader {
    rt::Bytes& in;

    // The fold over the comma runs from left to right, which keeps the order of the file.
    void operator()(auto&... fields) { (read(fields), ...); }

    void read(std::int32_t& value) { value = in.readI32(); }
    void read(double& value) { value = in.readF64(); }
    void read(std::string& value) { value = in.readText16(); }
    void read(glm::dvec3& v) { (*this)(v.x, v.y, v.z); }
    // The file has w last, unlike the constructor of glm::dquat.
    void read(glm::dquat& q) { (*this)(q.x, q.y, q.z, q.w); }
    template <class T>
    void read(std::vector<T>& list) {
        const std::int32_t count = in.readI32();
        // Each entry takes at least four bytes, so with 100 bytes left a count above 25 must be
        // wrong. Checking first keeps a damaged count from filling the memory.
        if (count < 0 || std::size_t(count) > in.left() / sizeof(std::int32_t))
            throw BadEntry("list longer than the file");
        list.clear();
        for (std::int32_t i = 0; i < count; ++i) read(list.emplace_back());
    }
    // Taken for types without an overload of their own; they need a static fields().
    template <class Record>
    void read(Record& record) {
        Record::fields(record, *this);
    }
};

struct Writer {
    rt::Bytes& out;

    void operator()(const auto&... fields) { (write(fields), ...); }

    void write(std::int32_t value) { out.writeI32(value); }
    void write(double value) { out.writeF64(value); }
    void write(const std::string& value) { out.writeText16(value); }
    void write(const glm::dvec3& v) { (*this)(v.x, v.y, v.z); }
    void write(const glm::dquat& q) { (*this)(q.x, q.y, q.z, q.w); }
    template <class T>
    void write(const std::vector<T>& list) {
        // Without the cast, std::size_t would select the template for records and not compile.
        write(std::int32_t(list.size()));
        for (const T& entry : list) write(entry);
    }
    template <class Record>
    void write(const Record& record) {
        Record::fields(record, *this);
    }
    // Lets std::visit compile for every alternative; for such tags only the tag itself is written.
    void write(std::monostate) {}
};

// An empty value of the type that belongs to a tag.
TaggedValueReader::Value kindOf(int tag) {
    using R = TaggedValueReader;
    switch (tag) {
        case R::VERSION:
        case R::NUM_JOINTS:
        case R::NUM_MESHES:
        case R::NUM_FRAMES:
        case R::FRAMERATE:
        case R::NUM_ANIM_COMPONENTS:
            return std::int32_t{0};
        case R::JOINTS:
            return JointRecord{};
        case R::MESH:
            return MeshData{};
        case R::HIERARCHY:
            return HierarchyData{};
        case R::BOUNDS:
            return BoundsData{};
        case R::BASEFRAME:
            return BaseFrameData{};
        case R::FRAME:
            return SkeletonFrameData{};
        default:
            // COMMANDLINE ends here like unknown tags.
            return std::monostate{};
    }
}

}  // namespace

TaggedValueReader::Value TaggedValueReader::readValue(rt::Bytes& stream, int tag) {
    Value value = kindOf(tag);
    Reader reader{stream};
    std::visit(
        [&](auto& kind) {
            // std::monostate has no fields(), so the call must not even be instantiated. Nothing
            // is consumed from the stream.
            if constexpr (!std::is_same_v<std::decay_t<decltype(kind)>, std::monostate>) reader.read(kind);
        },
        value);
    return value;
}

void TaggedValueReader::writeValue(rt::Bytes& stream, int tag, const Value& value) {
    // Compares the types before writing, so a mismatch leaves the stream unchanged.
    if (value.index() != kindOf(tag).index()) throw BadEntry("wrong value type for a tag");
    stream.writeU8(std::uint8_t(tag));
    Writer writer{stream};
    std::visit([&](const auto& kind) { writer.write(kind); }, value);
}

}  // namespace korvale
