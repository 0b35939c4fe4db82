// The sounds of a bank, read from its text: Assets/Audio/Default_SoundBank.bnk tells how they are written.
#pragma once
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace Korrin::Platform {

struct Note {
    float at;       // in seconds
    int key;        // as General MIDI counts them: 60 is C4
    bool isStruck;  // false: it ends
    bool operator==(const Note&) const = default;
};

struct SoundPart {
    static constexpr int Drums = 128;

    int instrument;                 // its number in General MIDI, from 0; or Drums
    std::vector<Note> notes{};      // by their time
    float length;                   // in seconds; a sound that loops begins each part anew when it is over
    float loudness = 0;             // in dB
    float pan = 0;                  // -1 = left
    std::vector<std::string> in{};  // heard only in these states; none: in all
};

struct Sound {
    std::vector<SoundPart> parts;
    std::string states;  // the group whose state the parts look at
    bool isMusic = false, loops = false;
    float notWithin = 0.05f;  // seconds after the last time

    float Length() const;  // in seconds; a loop's is infinite
};

using SoundBank = std::map<std::string, std::shared_ptr<const Sound>, std::less<>>;  // by their events

// Raises FormatError, which names the line; also for what is misspelt.
SoundBank ReadSoundBank(std::string_view text);

}  // namespace Korrin::Platform
