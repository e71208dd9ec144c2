/*
 * Encodes, decodes, crops and scales images held as four bytes per pixel, with the bottom row
 * first. Most of the tests feed Image::Decode: whole files, broken ones, rare kinds and files
 * built to exhaust the reader. A refused file gives no image, and the log names it.
 */
#include "engine/graphics/Image.h"

#include <gtest/gtest.h>

namespace engine {
namespace {

Color ColorAt(const Image& image, int x, int y) {
    const uint8_t* pixel = image.At(x, y);
    return {pixel[0] / 255.0f, pixel[1] / 255.0f, pixel[2] / 255.0f, pixel[3] / 255.0f};
}

TEST(Image, ComesBackFromItsFile) {
    Image image({16, 8}, Color{1, 0, 0, 1});
    // Red is there already, so green is all that is missing. A single pixel off centre shows
    // whether decoding flips the rows.
    image.At(3, 0)[1] = 255;  // yellow in the bottom row
    std::optional<Image> png = Image::Decode(image.EncodePng(), "test.png");
    ASSERT_TRUE(png);
    EXPECT_EQ(png->size, image.size);
    EXPECT_EQ(png->pixels, image.pixels);

    std::optional<Image> jpeg = Image::Decode(Image({16, 8}, Color{0, 0, 1, 1}).EncodeJpeg(), "test.jpg");
    ASSERT_TRUE(jpeg);
    // JPEG loses a little, so the colour is only nearly blue.
    EXPECT_GT(ColorAt(*jpeg, 8, 4).b, 0.95f);
    EXPECT_LT(ColorAt(*jpeg, 8, 4).r, 0.05f);
}

TEST(Image, ABrokenFileIsNamed) {
    LogCapture log;
    EXPECT_FALSE(Image::Decode("nonsense", "icons/Coin.png"));
    std::string cut = Image({64, 64}, Color{}).EncodePng();
    // The signature and header of a PNG take 8 + 25 = 33 bytes, so the size can still be read and
    // the pixels can't.
    EXPECT_FALSE(Image::Decode(std::string_view(cut).substr(0, 40), "icons/Cut.png"));
    EXPECT_FALSE(Image::Decode(Image({4096, 1}).EncodePng(), "icons/Huge.png")) << "4096 rows more are a few bytes";
    EXPECT_TRUE(log.Has("icons/Huge.png"));
    EXPECT_TRUE(log.Has("icons/Coin.png"));
    EXPECT_TRUE(log.Has("icons/Cut.png"));
}

TEST(Image, KindsThatAreRareHaveTheirColours) {
    using namespace std::string_literals;
    // The suffix s makes a std::string of known length; as a plain literal it would end at its
    // first zero byte.
    const std::string deep =
        "\x89PNG\r\n\x1a\n\0\0\0\rIHDR\0\0\0\1\0\0\0\1\x10\0\0\0\0j\xeeG\x16\0\0\0\vIDATx\xda"
        "ch`\0\0\1\3\0\x81\xad\xe8\xb2t\0\0\0\0IEND\xae"
        "B`\x82"s;
    const std::optional<Image> grey = Image::Decode(deep, "16 bits.png");
    ASSERT_TRUE(grey);
    // Sixteen bits are brought down to eight, and the one grey value fills red, green and blue.
    EXPECT_EQ(grey->pixels, (std::vector<uint8_t>{128, 128, 128, 255}));

    const std::string inks =
        "\xff\xd8\xff\xee\0\x0e"
        "Adobe\0d\0\0\0\0\0\xff\xdb\0C\0"s +
        std::string(64, '\1') +
        "\xff\xc0\0\x14\b\0\b\0\b\4C\x11\0M\x11\0Y\x11\0K\x11\0\xff\xc4\0\x16\0\1\1\1\0\0\0\0\0\0\0\0\0\0\0\0\0\0\n\v"
        "\xff\xc4\0\x14\x10\1\0\0\0\0\0\0\0\0\0\0\0\0\0\0\0\0\xff\xda\0\x0e\4C\0M\0Y\0K\0\0?\0\xbf\x81\x9f\xf8\xff\xff\xd9"s;
    const std::optional<Image> brown = Image::Decode(inks, "For printing.jpg");
    ASSERT_TRUE(brown);
    // The two pointers are one pixel apart, so this takes its four bytes. Four inks have become
    // three colours and full alpha.
    EXPECT_EQ(std::vector<uint8_t>(brown->At(4, 4), brown->At(5, 4)), (std::vector<uint8_t>{128, 64, 0, 255}));
}

TEST(Image, AJpegThatMeansHarmIsRefused) {
    using namespace std::string_literals;
    LogCapture log;
    // Starts from a valid file, so that the inserted table is the only reason to refuse it.
    std::string jpeg = Image({8, 8}).EncodeJpeg();
    // With sixteen times as many codes as there can be: they would be written over the reader's memory.
    jpeg.insert(2, "\xff\xc4\x10\x03\0"s + std::string(16, '\xff') + std::string(4080, '\0'));
    EXPECT_FALSE(Image::Decode(jpeg, "Codes.jpg"));

    // Eleven bytes go over all of it once more: a small file would take minutes.
    std::string again = "\xff\xd8\xff\xdb\0\x43\0"s + std::string(64, '\1') + "\xff\xc2\0\x0b\b\0\b\0\b\1\1\x11\0"s +
                        "\xff\xc4\0\x14\0\1"s + std::string(16, '\0');
    for (int i = 0; i < 5; ++i) again += "\xff\xda\0\b\1\1\0\0\0\0\x7f"s;
    // A few passes are normal for a progressive JPEG and must still be accepted.
    EXPECT_TRUE(Image::Decode(again, "Five times.jpg"));
    // Makes 205 passes in all, with only 200 * 11 = 2200 more bytes.
    for (int i = 0; i < 200; ++i) again += "\xff\xda\0\b\1\1\0\0\0\0\x7f"s;
    EXPECT_FALSE(Image::Decode(again, "Too often.jpg"));
}

TEST(Image, CropStaysInside) {
    Image image({4, 4}, Color{0, 0, 0, 1});
    image.At(3, 3)[0] = 255;
    // Only 2 by 2 pixels are left from there to the edge, so the size is cut to that. Pixel (1, 1)
    // of the corner is (3, 3) of the image.
    Image corner = image.Crop({2, 2}, {10, 10});
    EXPECT_EQ(corner.size, IVec2(2, 2));
    EXPECT_EQ(ColorAt(corner, 1, 1).r, 1);
    // A start beyond the edge gives an empty image, not an error.
    EXPECT_TRUE(image.Crop({9, 9}, {2, 2}).IsEmpty());
    EXPECT_EQ(image.Scale({2, 7}).size, IVec2(2, 7));
}

}  // namespace
}  // namespace engine
