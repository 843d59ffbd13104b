/*
 * Turns clear, draw, read and show requests into GL calls on the current target. A draw call first
 * makes sure that a depth buffer exists if its state needs one, then sets the fixed state, the
 * program with its constants, the vertex attributes and the textures. Multisampled targets are
 * resolved into their texture when the target changes or pixels are read. Methods that bind other
 * framebuffers bind the target again before they return, because the rest rely on that binding.
 */
#include "runtime/base/Log.h"
#include "runtime/gpu/gles/GlesDevice.h"

#include <algorithm>
#include <cstring>

namespace rt::gpu {
namespace {

// The value of the enum is the index, so the table must keep the order in which Factor declares
// its members. The tables for Compare, attribute types and draw kinds follow the same rule.
GLenum gl(Factor factor) {
    constexpr GLenum names[] = {
        GL_ZERO, GL_ONE, GL_SRC_ALPHA, GL_ONE_MINUS_SRC_ALPHA, GL_SRC_COLOR, GL_ONE_MINUS_SRC_COLOR, GL_DST_COLOR};
    return names[int(factor)];
}

GLenum gl(Compare compare) {
    constexpr GLenum names[] = {GL_ALWAYS, GL_LESS, GL_LEQUAL, GL_EQUAL};
    return names[int(compare)];
}

}  // namespace

// Resolves the multisampled target into its texture.
void GlesDevice::resolveSamples() {
    if (!target_ || !target_->resolved) return;
    const int width = target_->shape.width, height = target_->shape.height;
    // The scissor also cuts off blits, so one left on by the last draw would resolve only a part
    // of the target.
    glDisable(GL_SCISSOR_TEST);
    glBindFramebuffer(GL_READ_FRAMEBUFFER, target_->framebuffer.get());
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, target_->resolved.get());
    glBlitFramebuffer(0, 0, width, height, 0, 0, width, height, GL_COLOR_BUFFER_BIT, GL_NEAREST);
    glBindFramebuffer(GL_FRAMEBUFFER, target_->framebuffer.get());
}

void GlesDevice::setTarget(TexturePtr texture) {
    if (lost()) return;
    // Must come before target_ changes, because it works on the old target, whose texture would
    // otherwise miss the latest drawing.
    resolveSamples();
    target_ = std::static_pointer_cast<GlesTexture>(std::move(texture));
    bindTarget();
}

// Creates the depth and stencil buffer of a target on first use, because most targets need none.
void GlesDevice::ensureDepth() {
    // The early return covers the screen, for which no buffer is made here. Otherwise the target
    // must be bound to GL_FRAMEBUFFER, as the new buffer is attached to whatever is bound there.
    if (!target_ || target_->depth) return;
    const auto& shape = target_->shape;
    target_->depth = newRenderBuffer(lifetime_);
    glBindRenderbuffer(GL_RENDERBUFFER, target_->depth.get());
    // The sample count must equal that of the colour attachment, or the framebuffer is incomplete.
    // A count of 0 gives ordinary storage.
    glRenderbufferStorageMultisample(GL_RENDERBUFFER, shape.samples > 1 ? shape.samples : 0, GL_DEPTH24_STENCIL8,
                                     shape.width, shape.height);
    glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_DEPTH_STENCIL_ATTACHMENT, GL_RENDERBUFFER, target_->depth.get());
}

void GlesDevice::clear(const Clear& what) {
    if (lost()) return;
    if (what.depth || what.stencil) ensureDepth();
    GLbitfield parts = 0;
    setScissor(what.scissor);
    if (what.colour) {
        const auto& c = *what.colour;
        // glClear obeys the write masks, and the last draw may have left this one or the depth
        // mask off. The next draw sets both again in apply().
        glColorMask(true, true, true, true);
        glClearColor(c[0], c[1], c[2], c[3]);
        parts |= GL_COLOR_BUFFER_BIT;
    }
    if (what.depth) {
        glDepthMask(true);
        glClearDepthf(*what.depth);
        parts |= GL_DEPTH_BUFFER_BIT;
    }
    if (what.stencil) {
        glStencilMask(255);
        glClearStencil(*what.stencil);
        parts |= GL_STENCIL_BUFFER_BIT;
    }
    glClear(parts);
}

void GlesDevice::apply(const State& state) {
    const auto enable = [](GLenum what, bool on) { on ? glEnable(what) : glDisable(what); };
    // One and Zero replace the old colour with the new one, which is the same as no blending.
    enable(GL_BLEND, state.source != Factor::One || state.target != Factor::Zero);
    glBlendFunc(gl(state.source), gl(state.target));
    // GL writes depth only while the depth test is on, so a draw that writes without comparing
    // needs the test too, with GL_ALWAYS.
    enable(GL_DEPTH_TEST, state.depth != Compare::Always || state.writeDepth);
    glDepthFunc(gl(state.depth));
    glDepthMask(state.writeDepth);
    glColorMask(state.writeColour, state.writeColour, state.writeColour, state.writeColour);
    enable(GL_CULL_FACE, state.cull != Cull::None);
    glCullFace(state.cull == Cull::Front ? GL_FRONT : GL_BACK);
    glFrontFace(target_ ? GL_CW : GL_CCW);  // textures are drawn upside down
    enable(GL_STENCIL_TEST, state.stencil != Stencil::Off);
    // Pixels pass only where the stencil equals the level. Drawing a mask at level 2 with
    // Increment leaves 3 inside it, so content drawn at level 3 appears only where both the outer
    // masks and this one cover it. Decrement at level 3 takes the mask away again.
    glStencilFunc(GL_EQUAL, state.stencilLevel, 255);
    const GLenum passed = state.stencil == Stencil::Increment   ? GL_INCR
                          : state.stencil == Stencil::Decrement ? GL_DECR
                                                                : GL_KEEP;
    glStencilOp(GL_KEEP, GL_KEEP, passed);
    setScissor(state.scissor);
}

void GlesDevice::setScissor(const std::optional<PixelRect>& scissor) {
    if (!scissor) return glDisable(GL_SCISSOR_TEST);
    glEnable(GL_SCISSOR_TEST);
    // On a screen 600 rows high, a rectangle with y 10 and height 100 starts at GL row 600 - 10 -
    // 100 = 490. Negative sizes become 0, which lets nothing through; GL would reject them and
    // keep the previous scissor.
    glScissor(scissor->x, row(*scissor), std::max(0, scissor->width), std::max(0, scissor->height));
}

void GlesDevice::show(const Texture& target) {
    if (lost()) return;
    const int width = target.shape.width, height = target.shape.height;
    glDisable(GL_SCISSOR_TEST);
    glBindFramebuffer(GL_READ_FRAMEBUFFER, static_cast<const GlesTexture&>(target).framebuffer.get());
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, screen_);
    // The target rows run from height down to 0, which turns the picture over: textures are drawn
    // upside down, and the screen counts its rows from the bottom.
    glBlitFramebuffer(0, 0, width, height, 0, height, width, 0, GL_COLOR_BUFFER_BIT, GL_NEAREST);
    bindTarget();
}

void GlesDevice::bind(std::span<const Attribute> attributes) {
    std::uint32_t used = 0;
    for (const Attribute& a : attributes) {
        constexpr GLenum types[] = {GL_FLOAT, GL_UNSIGNED_BYTE, GL_UNSIGNED_BYTE, GL_SHORT};
        // glVertexAttribPointer remembers the buffer bound at this moment, so each attribute may
        // come from a different one.
        glBindBuffer(GL_ARRAY_BUFFER, static_cast<const GlesBuffer*>(a.buffer)->name.get());
        glVertexAttribPointer(a.location, a.count, types[int(a.type)], a.type == Attribute::Type::NormalisedByte,
                              a.stride, reinterpret_cast<const void*>(std::uintptr_t(a.offset)));
        glVertexAttribDivisor(a.location, a.perInstance);
        used |= 1u << a.location;
    }
    // Switches only the arrays that differ from the last draw. With arrays 0, 1 and 2 on and 0 and
    // 2 used, just array 1 is turned off. Locations must be below 16.
    for (int i = 0; i < 16; ++i) {
        const std::uint32_t bit = 1u << i;
        if ((used & bit) && !(attributesOn_ & bit)) glEnableVertexAttribArray(i);
        if (!(used & bit) && (attributesOn_ & bit)) glDisableVertexAttribArray(i);
    }
    attributesOn_ = used;
}

void GlesDevice::bind(std::span<const TextureUse> textures) {
    for (std::size_t i = 0; i < textures.size(); ++i) {
        // A unit without a texture keeps its earlier binding, and the later textures keep their
        // own unit numbers.
        if (!textures[i].texture) continue;
        const auto& texture = static_cast<const GlesTexture&>(*textures[i].texture);
        glActiveTexture(GL_TEXTURE0 + GLenum(i));
        glBindTexture(texture.kind(), texture.name.get());
        const TextureUse& use = textures[i];
        // Each flag adds one bit to the index: smooth and levels without repeat give 1 + 4 = 5.
        glBindSampler(GLuint(i), samplers_[use.smooth + 2 * use.repeat + 4 * use.levels].get());
    }
    glActiveTexture(GL_TEXTURE0);
}

void GlesDevice::bind(const GlesProgram& program, const Draw& draw) {
    glUseProgram(program.name.get());
    if (program.targetUp >= 0) glUniform1f(program.targetUp, target_ ? -1.f : 1.f);
    const std::span<const std::byte> data[] = {draw.vertexConstants, draw.fragmentConstants};
    const auto aligned = [this](std::size_t size) {
        // Rounds up, because GL accepts only multiples of the alignment as offsets. With an
        // alignment of 256, 300 bytes take 512.
        return (size + constantsAlignment_ - 1) / constantsAlignment_ * constantsAlignment_;
    };
    glBindBuffer(GL_UNIFORM_BUFFER, constants_.get());
    if (constantsUsed_ + aligned(program.constantSize[0]) + aligned(program.constantSize[1]) > constantsSize) {
        // Gives the buffer new storage. Draw calls still pending keep reading the old one, so
        // writing can start again at 0.
        glBufferData(GL_UNIFORM_BUFFER, constantsSize, nullptr,
                     GL_STREAM_DRAW);  // both blocks must be in the same buffer
        constantsUsed_ = 0;
    }
    for (GLuint i = 0; i < 2; ++i) {
        const std::size_t size = program.constantSize[i];
        if (size == 0) continue;
        // Unsynchronised, because no pending draw call reads this range.
        void* memory = glMapBufferRange(GL_UNIFORM_BUFFER, GLintptr(constantsUsed_), GLsizeiptr(size),
                                        GL_MAP_WRITE_BIT | GL_MAP_UNSYNCHRONIZED_BIT | GL_MAP_INVALIDATE_RANGE_BIT);
        // Copies at most the size of the block, so surplus bytes of the draw call are dropped.
        if (memory) std::memcpy(memory, data[i].data(), std::min(size, data[i].size()));
        glUnmapBuffer(GL_UNIFORM_BUFFER);
        glBindBufferRange(GL_UNIFORM_BUFFER, i, constants_.get(), GLintptr(constantsUsed_), GLsizeiptr(size));
        constantsUsed_ += aligned(size);
    }
}

void GlesDevice::draw(const Draw& draw) {
    if (lost() || draw.count == 0) return;
    const State& state = draw.state;
    if (state.depth != Compare::Always || state.writeDepth || state.stencil != Stencil::Off) ensureDepth();
    glViewport(0, 0, target_ ? target_->shape.width : screenWidth(), targetHeight());
    apply(state);
    bind(static_cast<const GlesProgram&>(*draw.program), draw);
    bind(draw.attributes);
    bind(draw.textures);
    constexpr GLenum kinds[] = {GL_TRIANGLES, GL_TRIANGLE_STRIP, GL_TRIANGLE_FAN};
    const GLenum kind = kinds[int(draw.kind)];
    // An instance count of 0 or less draws once.
    const int instances = std::max(1, draw.instances);
    if (draw.indices) {
        glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, static_cast<const GlesBuffer*>(draw.indices)->name.get());
        // GL wants the offset in bytes, and an index has two: starting at index 6 means byte 12.
        glDrawElementsInstanced(kind, draw.count, GL_UNSIGNED_SHORT,
                                reinterpret_cast<const void*>(std::uintptr_t(draw.first) * 2), instances);
    } else {
        glDrawArraysInstanced(kind, draw.first, draw.count, instances);
    }
}

std::vector<std::uint8_t> GlesDevice::read(const PixelRect& area) {
    // A lost device returns this buffer as it is, filled with zeros but of the expected size.
    std::vector<std::uint8_t> pixels(std::size_t(area.width) * area.height * 4);
    if (lost()) return pixels;
    resolveSamples();
    // glReadPixels can't read a multisampled framebuffer, so it reads the resolved copy.
    if (target_ && target_->resolved) glBindFramebuffer(GL_READ_FRAMEBUFFER, target_->resolved.get());
    glReadPixels(area.x, row(area), area.width, area.height, GL_RGBA, GL_UNSIGNED_BYTE, pixels.data());
    if (const GLenum error = glGetError()) logError("GPU error {:#x}", error);
    bindTarget();
    if (!target_) {
        const std::size_t length = std::size_t(area.width) * 4;
        // The screen delivers its bottom row first. Swapping the outer rows and moving inwards
        // puts the top row first; the middle row of an odd count stays in place.
        for (int top = 0, foot = area.height - 1; top < foot; ++top, --foot)
            std::swap_ranges(pixels.begin() + top * length, pixels.begin() + (top + 1) * length,
                             pixels.begin() + foot * length);
    }
    return pixels;
}

}  // namespace rt::gpu
