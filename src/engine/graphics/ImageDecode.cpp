#include <jpeglib.h>
#include <png.h>

#include <csetjmp>

#include "engine/graphics/Image.h"

// Pictures come from strangers, too: from whoever hosts a game, and with maps of others. So they are read by libraries
// that get a mend as soon as somebody finds a hole in them.

namespace engine {
namespace {

constexpr const char* kTooLarge = "it is too large";

/// Only the parts that make the picture: a few bytes of notes beside it unpack to megabytes.
std::string WithoutNotes(std::string_view png) {
    constexpr size_t kSignature = 8, kAround = 12;  // bytes: of the file; and of a part's length, name and checksum
    std::string picture(png.substr(0, kSignature));
    for (size_t at = kSignature; at + kAround <= png.size();) {
        const std::string_view name = png.substr(at + 4, 4);
        const size_t length = kAround + png_get_uint_32(reinterpret_cast<png_const_bytep>(&png[at]));
        const bool isNeeded = name[0] < 'a' || name == "tRNS";  // what can be left out has a small letter
        if (isNeeded) picture += png.substr(at, length);
        at += length;
    }
    return picture;
}

/// Why it can't be read; empty when all is well.
std::string ReadPng(std::string_view file, int largestSide, Image& image) {
    const std::string picture = WithoutNotes(file);
    png_image png{};
    png.version = PNG_IMAGE_VERSION;
    if (!png_image_begin_read_from_memory(&png, picture.data(), picture.size())) return png.message;
    if (std::max(png.width, png.height) > static_cast<png_uint_32>(largestSide)) {
        png_image_free(&png);
        return kTooLarge;
    }
    png.format = PNG_FORMAT_RGBA;
    png.flags |= PNG_IMAGE_FLAG_16BIT_sRGB;  // as with 8 bits, or colours would be far too light
    image = Image(IVec2(png.width, png.height));
    const auto bottomUp = -static_cast<png_int_32>(PNG_IMAGE_ROW_STRIDE(png));
    return png_image_finish_read(&png, nullptr, image.pixels.data(), bottomUp, nullptr) ? "" : png.message;
}

/// Its library gives up by a jump, over which nothing may have to be destroyed.
class JpegReader {
  public:
    JpegReader(std::string_view file, int largestSide, Image& image)
        : file_(file), largestSide_(largestSide), image_(image) {
        jpeg_.err = jpeg_std_error(&errors_);
        jpeg_.client_data = this;
        errors_.error_exit = OnError;
        errors_.output_message = [](j_common_ptr) {};  // of what can be read all the same
        progress_.progress_monitor = OnProgress;
    }
    ~JpegReader() { jpeg_destroy_decompress(&jpeg_); }
    JpegReader(const JpegReader&) = delete;
    JpegReader& operator=(const JpegReader&) = delete;

    /// As ReadPng.
    std::string Read() {
        if (setjmp(end_) == 0) ReadRows();
        return fault_;
    }

  private:
    static JpegReader& Of(j_common_ptr jpeg) { return *static_cast<JpegReader*>(jpeg->client_data); }

    static void OnError(j_common_ptr jpeg) {
        char text[JMSG_LENGTH_MAX];
        jpeg->err->format_message(jpeg, text);
        Of(jpeg).GiveUp(text);
    }

    /// A few bytes are enough to go over the whole picture once more.
    static void OnProgress(j_common_ptr jpeg) {
        constexpr int kMostTimes = 100;
        if (Of(jpeg).jpeg_.input_scan_number > kMostTimes) Of(jpeg).GiveUp("it has too many parts");
    }

    [[noreturn]] void GiveUp(const char* why) {
        std::snprintf(fault_, sizeof(fault_), "%s", why);
        std::longjmp(end_, 1);
    }

    void ReadRows() {
        jpeg_create_decompress(&jpeg_);
        jpeg_.progress = &progress_;
        jpeg_mem_src(&jpeg_, reinterpret_cast<const unsigned char*>(file_.data()), file_.size());
        jpeg_read_header(&jpeg_, TRUE);
        const IVec2 size(jpeg_.image_width, jpeg_.image_height);
        if (std::max(size.x, size.y) > largestSide_) GiveUp(kTooLarge);
        const bool isForPrinting = jpeg_.num_components == 4;
        jpeg_.out_color_space = isForPrinting ? JCS_CMYK : JCS_EXT_RGBA;
        jpeg_start_decompress(&jpeg_);
        image_ = Image(size);
        while (jpeg_.output_scanline < jpeg_.output_height) {
            JSAMPROW row = image_.At(0, size.y - 1 - static_cast<int>(jpeg_.output_scanline));
            jpeg_read_scanlines(&jpeg_, &row, 1);
            if (isForPrinting) ShowInks(row, size.x);
        }
    }

    /// Of cyan, magenta, yellow and black the file has what each lets through.
    static void ShowInks(uint8_t* pixel, int count) {
        for (; count > 0; --count, pixel += 4) {
            for (int i = 0; i < 3; ++i) pixel[i] = static_cast<uint8_t>(pixel[i] * pixel[3] / 255);
            pixel[3] = 255;
        }
    }

    const std::string_view file_;
    const int largestSide_;
    Image& image_;
    jpeg_decompress_struct jpeg_{};
    jpeg_error_mgr errors_{};
    jpeg_progress_mgr progress_{};
    std::jmp_buf end_{};
    char fault_[JMSG_LENGTH_MAX] = "";
};

}  // namespace

std::optional<Image> Image::Decode(std::string_view file, std::string_view name, int largestSide) {
    Image image;
    const bool isPng = file.starts_with("\x89PNG");
    const std::string fault = isPng ? ReadPng(file, largestSide, image) : JpegReader(file, largestSide, image).Read();
    if (fault.empty()) return image;
    Log::Error("{}: no picture: {}", name, fault);
    return std::nullopt;
}

}  // namespace engine
