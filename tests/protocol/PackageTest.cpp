/*
 * Checks the frame format in both directions: `PackageOut` has to produce the exact header bytes,
 * and `FrameDecoder` has to cut a byte stream back into the same packages or reject it.
 */
#include "protocol/Package.h"

#include <gmock/gmock.h>

namespace korvale {
namespace {

std::vector<std::uint8_t> frame(int code, std::vector<std::uint8_t> body) {
    PackageOut out(code);
    out.writeSpan(body);
    out.pack();
    return out.take();
}

TEST(PackageOut, PackWritesLengthAndChecksum) {
    using testing::ElementsAre;
    // The length in the third and fourth byte includes the header of eight bytes, so an empty body
    // gives 8 and two bytes give 0x0A.
    EXPECT_THAT(frame(1, {}), ElementsAre(0x71, 0xAB, 0x00, 0x08, 0x00, 0x78, 0x00, 0x01));
    EXPECT_THAT(frame(3, {8, 100}), ElementsAre(0x71, 0xAB, 0x00, 0x0A, 0x00, 0x66, 0x00, 0x03, 8, 100));
    // 65527 + 8 is 65535, the largest length that fits into 16 bits. One more byte must throw
    // instead of wrapping around.
    EXPECT_EQ(frame(3, std::vector<std::uint8_t>(65527)).size(), 65535u);
    EXPECT_THROW(frame(3, std::vector<std::uint8_t>(65528)), std::length_error);
}

TEST(FrameDecoder, FindsFramesWhereverTheStreamIsSplit) {
    std::vector<std::uint8_t> stream;
    for (const auto& part : {frame(5, {1, 2, 3}), frame(6, {}), frame(7, {4})})
        stream.insert(stream.end(), part.begin(), part.end());

    // The stream has 11 + 8 + 9 = 28 bytes. The splits include both ends and the inside of
    // headers, so the decoder must keep incomplete frames until the rest arrives.
    for (std::size_t split = 0; split <= stream.size(); ++split) {
        FrameDecoder decoder;
        std::vector<int> codes;
        std::size_t bodies = 0;
        const auto drain = [&] {
            while (auto frame = decoder.next()) codes.push_back(frame->code()), bodies += frame->left();
        };
        decoder.add(std::span(stream).first(split));
        drain();
        decoder.add(std::span(stream).subspan(split));
        drain();
        EXPECT_THAT(codes, testing::ElementsAre(5, 6, 7)) << "split at " << split;
        EXPECT_EQ(bodies, 4u);
    }
}

TEST(FrameDecoder, ThrowsForInvalidHeaders) {
    // A wrong second byte, then the lengths 0 and 7, which are shorter than the header itself.
    for (std::vector<std::uint8_t> header : {std::vector<std::uint8_t>{0x71, 0xAC, 0, 8, 0, 0, 0, 1},
                                             {0x71, 0xAB, 0, 0, 0, 0, 0, 1},
                                             {0x71, 0xAB, 0, 7, 0, 0, 0, 1}}) {
        FrameDecoder decoder;
        decoder.add(header);
        EXPECT_THROW(decoder.next(), FramingError);
    }
}

}  // namespace
}  // namespace korvale
