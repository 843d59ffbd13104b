/*
 * Cuts a font down with HarfBuzz: collects the characters it covers, takes out the Korean ranges
 * and some tables, and returns the bytes of the new font.
 */
#include "tools/packer/Font.h"

#include <hb-subset.h>

#include <array>
#include <memory>
#include <stdexcept>

namespace korvale::packer {
namespace {

struct Letters {
    hb_codepoint_t first, last;
};
// Both ends belong to the range, as hb_set_del_range expects.
constexpr std::array korean{Letters{0x1100, 0x11FF}, Letters{0x3130, 0x318F}, Letters{0xA960, 0xA97F},
                            Letters{0xAC00, 0xD7FF}, Letters{0xFFA0, 0xFFDC}};

// Makes a deleter type from a C release function, so that the pointers below need no stored
// function.
template <class T, void (*free)(T*)>
struct Free {
    void operator()(T* object) const { free(object); }
};
using Blob = std::unique_ptr<hb_blob_t, Free<hb_blob_t, hb_blob_destroy>>;
using Face = std::unique_ptr<hb_face_t, Free<hb_face_t, hb_face_destroy>>;
using Wishes = std::unique_ptr<hb_subset_input_t, Free<hb_subset_input_t, hb_subset_input_destroy>>;

}  // namespace

std::string subsetFont(const std::filesystem::path& file) {
    // A file that can't be read gives an empty blob, not null; the failure shows only in the check
    // after subsetting.
    const Blob whole(hb_blob_create_from_file(file.c_str()));
    const Face font(hb_face_create(whole.get(), 0));
    const Wishes wishes(hb_subset_input_create_or_fail());
    // This set belongs to the wishes and must not be freed here.
    hb_set_t* letters = hb_subset_input_unicode_set(wishes.get());
    hb_face_collect_unicodes(font.get(), letters);
    for (const auto& [first, last] : korean) hb_set_del_range(letters, first, last);
    // Removes tables for vertical text and kerning, which the game doesn't use.
    for (const hb_tag_t unused : {HB_TAG('v', 'h', 'e', 'a'), HB_TAG('v', 'm', 't', 'x'), HB_TAG('G', 'P', 'O', 'S'),
                                  HB_TAG('G', 'S', 'U', 'B'), HB_TAG('G', 'D', 'E', 'F')})
        hb_set_add(hb_subset_input_set(wishes.get(), HB_SUBSET_SETS_DROP_TABLE_TAG), unused);
    hb_subset_input_set_flags(wishes.get(), HB_SUBSET_FLAGS_NO_HINTING | HB_SUBSET_FLAGS_NOTDEF_OUTLINE);
    const Face slim(hb_subset_or_fail(font.get(), wishes.get()));
    // An empty set also catches input that HarfBuzz accepted as a face without characters.
    if (!slim || hb_set_is_empty(letters)) throw std::runtime_error(file.string() + ": no font");
    const Blob out(hb_face_reference_blob(slim.get()));
    unsigned length = 0;
    const char* data = hb_blob_get_data(out.get(), &length);
    // Copies the bytes while the blob that owns them is alive.
    return {data, length};
}

}  // namespace korvale::packer
