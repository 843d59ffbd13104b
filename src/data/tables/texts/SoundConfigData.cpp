/*
 * Turns the rows of two sound tables into lists, each load replacing the whole of its earlier
 * list.
 */
#include "data/tables/texts/SoundConfigData.h"

#include "data/tables/reading/RowReader.h"

namespace korvale {

void SoundConfigData::loadOtherSounds(const XmlElement& root) {
    other_ = fillList<OtherSoundVo>(root, nullptr);
}

void SoundConfigData::loadPlayerNameSounds(const XmlElement& root) {
    names_ = fillList<PlayerNameSoundVo>(root, nullptr, Rule::Copied);
}

}  // namespace korvale
