/*
 * Turns baked tables into one block of bytes and back. Both directions have to visit the same
 * fields in the same order: mark, scale, movements, shared values, then the streams as `streams()`
 * lists them, each behind its byte count. Nothing in the data names a field, so a change on one
 * side alone shifts whatever follows it.
 */
#include "tarnBones/AnimationTables.h"

#include "runtime/base/Bytes.h"

#include <stdexcept>
#include <string_view>

namespace korvale::tarn {
namespace {

constexpr std::string_view mark = "KBON2";

std::string readText(rt::Bytes& from) {
    return from.readText(from.readU32());
}

void writeText(rt::Bytes& to, std::string_view text) {
    to.writeU32(std::uint32_t(text.size()));
    to.writeText(text);
}

void writeValues(rt::Bytes& to, const AnimationTables::Values& values) {
    to.writeU32(std::uint32_t(values.size()));
    for (const auto& [key, value] : values) {
        writeText(to, key);
        writeText(to, value);
    }
}

AnimationTables::Values readValues(rt::Bytes& from) {
    AnimationTables::Values values;
    for (std::uint32_t left = from.readU32(); left > 0; --left) {
        // The key needs its own statement: in an assignment the right side is evaluated first,
        // which would read the value before the key. If a key occurs twice, the later value wins.
        std::string key = readText(from);
        values[std::move(key)] = readText(from);
    }
    return values;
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
        writeValues(file, movement.append);
    }
    writeValues(file, appendData);
    for (const ByteStream* stream : streams(*this)) {
        file.writeU32(std::uint32_t(stream->size()));
        file.writeSpan({reinterpret_cast<const std::uint8_t*>(stream->all().data()), stream->size()});
    }
    return file.take();
}

AnimationTables AnimationTables::read(std::span<const std::uint8_t> data) {
    rt::Bytes file({data.begin(), data.end()}, rt::ByteOrder::Little);
    // The size is tested first, so a shorter input is refused without reading the mark.
    if (data.size() < mark.size() || file.readText(mark.size()) != mark)
        throw std::runtime_error("not an animation file");
    AnimationTables tables;
    tables.scale = file.readF32();
    for (std::uint32_t left = file.readU32(); left > 0; --left) {
        Movement& movement = tables.movements.emplace_back();
        movement.name = readText(file);
        movement.loop = file.readU32() != 0;
        movement.append = readValues(file);
    }
    tables.appendData = readValues(file);
    for (ByteStream* stream : streams(tables)) stream->append(std::as_bytes(file.readSpan(file.readU32())));
    // A movement takes two 32-bit numbers in the index, so 3 movements need at least 24 bytes. An
    // empty list is refused too, because AnimationData::movement() takes its id modulo the count.
    if (tables.movements.empty() || tables.movementIndex.size() < tables.movements.size() * 8)
        throw std::runtime_error("the animation has no movements");
    return tables;
}

}  // namespace korvale::tarn
