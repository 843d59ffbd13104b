#include "tarnBones/AnimationTables.h"

#include "runtime/base/Bytes.h"

#include <stdexcept>
#include <string_view>

namespace korvale::tarn {

namespace {

constexpr std::string_view mark = "KBON1";

std::string readText(rt::Bytes& from) {
    return from.readText(from.readU32());
}

void writeText(rt::Bytes& to, std::string_view text) {
    to.writeU32(std::uint32_t(text.size()));
    to.writeText(text);
}

}  // namespace

std::vector<std::uint8_t> AnimationTables::write() const {
    rt::Bytes file(rt::ByteOrder::Little);
    file.writeText(mark);
    file.writeF32(scale);
    file.writeU32(std::uint32_t(movements.size()));
    for (const Movement& movement : movements) {
        writeText(file, movement.name);
        file.writeU32(movement.loop);
        file.writeU32(std::uint32_t(movement.append.size()));
        for (const auto& [key, value] : movement.append) {
            writeText(file, key);
            writeText(file, value);
        }
    }
    for (const ByteStream* stream : streams(*this)) {
        file.writeU32(std::uint32_t(stream->size()));
        file.writeSpan({reinterpret_cast<const std::uint8_t*>(stream->all().data()), stream->size()});
    }
    return file.take();
}

AnimationTables AnimationTables::read(std::span<const std::uint8_t> data) {
    rt::Bytes file({data.begin(), data.end()}, rt::ByteOrder::Little);
    if (data.size() < mark.size() || file.readText(mark.size()) != mark)
        throw std::runtime_error("this is no animation");
    AnimationTables tables;
    tables.scale = file.readF32();
    for (std::uint32_t left = file.readU32(); left > 0; --left) {
        Movement& movement = tables.movements.emplace_back();
        movement.name = readText(file);
        movement.loop = file.readU32() != 0;
        for (std::uint32_t values = file.readU32(); values > 0; --values) {
            std::string key = readText(file);
            movement.append[std::move(key)] = readText(file);
        }
    }
    for (ByteStream* stream : streams(tables)) stream->append(std::as_bytes(file.readSpan(file.readU32())));
    if (tables.movements.empty() || tables.movementIndex.size() < tables.movements.size() * 8)
        throw std::runtime_error("the animation has no movements");
    return tables;
}

}  // namespace korvale::tarn
