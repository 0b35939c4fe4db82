#include "Platform/sound/SoundBank.h"

#include <algorithm>
#include <limits>
#include <optional>

#include "Base/Errors.h"
#include "Base/Json.h"
#include "Base/Text.h"

namespace Korrin::Platform {

namespace {

// The instruments of General MIDI by their numbers, and its drums by their keys.
constexpr std::string_view Instruments =
    "piano, bright piano, electric grand piano, honky-tonk piano, electric piano, chorused piano, harpsichord, "
    "clavinet, celesta, glockenspiel, music box, vibraphone, marimba, xylophone, tubular bells, dulcimer, drawbar "
    "organ, percussive organ, rock organ, church organ, reed organ, accordion, harmonica, bandoneon, nylon guitar, "
    "steel guitar, jazz guitar, clean guitar, muted guitar, overdriven guitar, distorted guitar, guitar harmonics, "
    "acoustic bass, fingered bass, picked bass, fretless bass, slap bass, slap bass 2, synth bass, synth bass 2, "
    "violin, viola, cello, contrabass, tremolo strings, pizzicato strings, harp, timpani, strings, slow strings, "
    "synth strings, synth strings 2, choir, voice, synth voice, orchestra hit, trumpet, trombone, tuba, muted "
    "trumpet, french horn, brass, synth brass, synth brass 2, soprano sax, alto sax, tenor sax, baritone sax, oboe, "
    "english horn, bassoon, clarinet, piccolo, flute, recorder, pan flute, blown bottle, shakuhachi, whistle, "
    "ocarina, square lead, saw lead, calliope lead, chiff lead, charang lead, voice lead, fifths lead, bass lead, "
    "new age pad, warm pad, polysynth pad, choir pad, bowed pad, metal pad, halo pad, sweep pad, rain, soundtrack, "
    "crystal, atmosphere, brightness, goblins, echoes, science fiction, sitar, banjo, shamisen, koto, kalimba, "
    "bagpipe, fiddle, shanai, tinkle bell, agogo, steel drums, woodblock, taiko drum, melodic tom, synth drum, "
    "reverse cymbal, fret noise, breath, seashore, bird tweet, telephone, helicopter, applause, gunshot";
constexpr int FirstDrum = 35;
constexpr std::string_view Drums =
    "acoustic bass drum, bass drum, side stick, snare, hand clap, electric snare, low floor tom, closed hi-hat, "
    "high floor tom, pedal hi-hat, low tom, open hi-hat, low-mid tom, high-mid tom, crash cymbal, high tom, ride "
    "cymbal, chinese cymbal, ride bell, tambourine, splash cymbal, cowbell, crash cymbal 2, vibraslap, ride cymbal "
    "2, high bongo, low bongo, muted high conga, open high conga, low conga, high timbale, low timbale, high agogo, "
    "low agogo, cabasa, maracas, short whistle, long whistle, short guiro, long guiro, claves, high woodblock, low "
    "woodblock, muted cuica, open cuica, muted triangle, open triangle";

std::optional<int> PlaceOf(std::string_view name, std::string_view names) {
    const std::size_t at = (", " + std::string(names) + ",").find(", " + std::string(name) + ",");
    if (at == std::string::npos) return {};
    return static_cast<int>(std::ranges::count(names.substr(0, at), ','));
}

int KeyOf(std::string_view name) {
    constexpr std::string_view letters = "C D EF G A B";
    const std::size_t letter = name.empty() || name[0] == ' ' ? letters.npos : letters.find(name[0]);
    const bool isRaised = name.size() == 3 && name[1] == '#', isLowered = name.size() == 3 && name[1] == 'b';
    if (letter == letters.npos || (name.size() != 2 && !isRaised && !isLowered) || name.back() < '0' ||
        name.back() > '8')
        throw FormatError("is no note: " + std::string(name));
    return 12 * (name.back() - '0' + 1) + static_cast<int>(letter) + isRaised - isLowered;
}

// "D4 - F#4+A4 . | A4" in bars of so many seconds; a drum's key for "x".
void ReadNotes(std::string_view text, float bar, int drum, SoundPart& part) {
    struct Held {
        int key;
        float until;
    };
    std::vector<Held> held;  // those that began last: they go on with each "-"
    const auto end = [&] {
        for (const Held& note : held) part.notes.push_back({note.until, note.key, false});
        held.clear();
    };
    for (const std::string& content : Split(std::string(text), '|')) {
        auto items = Split(content, ' ');
        std::erase(items, "");
        for (std::size_t i = 0; i < items.size(); ++i) {
            const auto timeOf = [&](std::size_t item) {
                return part.length + bar * static_cast<float>(item) / static_cast<float>(items.size());
            };
            if (items[i] != "-") end();
            if (items[i] != "-" && items[i] != ".")
                for (const std::string& name : Split(items[i], '+')) {
                    held.push_back({drum && name == "x" ? drum : KeyOf(name), 0});
                    part.notes.push_back({timeOf(i), held.back().key, true});
                }
            for (Held& note : held) note.until = timeOf(i + 1);
        }
        if (!items.empty()) part.length += bar;
    }
    end();
    std::ranges::stable_sort(part.notes, {}, [](const Note& note) { return std::pair(note.at, note.isStruck); });
}

// The members of an object. What none of them is called is misspelt.
void Know(const Json& json, std::initializer_list<std::string_view> names) {
    for (const Json& member : json.Members())
        if (std::ranges::find(names, member.Name()) == names.end()) member.Fail("is not known here");
}

float NumberIn(const Json& json, std::string_view name, float otherwise) {
    const Json* const found = json.Find(name);
    return found ? static_cast<float>(found->Number()) : otherwise;
}
bool IsSet(const Json& json, std::string_view name) {
    const Json* const found = json.Find(name);
    return found && found->Bool();
}

SoundPart ReadPart(const Json& json, const Json* lines, float bar) {
    Know(json, {"with", "notes", "loudness", "pan", "in", "after", "rest", "bar", "octave"});
    const std::string& name = json.At("with").Text();
    const std::optional<int> drum = PlaceOf(name, Drums),
                             instrument = drum ? SoundPart::Drums : PlaceOf(name, Instruments);
    if (!instrument) json.At("with").Fail("there is no such instrument");

    bar = NumberIn(json, "bar", bar);
    const float after = NumberIn(json, "after", 0) * bar, rest = NumberIn(json, "rest", 0) * bar;
    SoundPart part{.instrument = *instrument,
                   .length = after,
                   .loudness = NumberIn(json, "loudness", 0),
                   .pan = NumberIn(json, "pan", 0)};
    if (const Json* const states = json.Find("in")) part.in = Split(states->Text(), ' ');

    const Json* notes = &json.At("notes");
    if (const Json* const line = lines && notes->IsText() ? lines->Find(notes->Text()) : nullptr) notes = line;
    std::string text;
    if (notes->IsText())
        text = notes->Text();
    else
        for (const Json& line : notes->Elements()) text += line.Text() + '|';
    try {
        ReadNotes(text, bar, drum ? FirstDrum + *drum : 0, part);
    } catch (const FormatError& fault) {
        notes->Fail(fault.what());
    }
    for (Note& note : part.notes) note.key += 12 * static_cast<int>(NumberIn(json, "octave", 0));
    part.length += rest;
    return part;
}

}  // namespace

SoundBank ReadSoundBank(std::string_view text) {
    const Json json = Json::Parse(text, Json::Comments::Skipped);
    SoundBank bank;
    for (const Json& event : json.Members()) {
        Know(event, {"parts", "lines", "bar", "loudness", "states", "music", "loops", "notWithin"});
        auto sound = std::make_shared<Sound>();
        sound->isMusic = IsSet(event, "music");
        sound->loops = IsSet(event, "loops");
        sound->notWithin = NumberIn(event, "notWithin", sound->notWithin);
        if (const Json* const states = event.Find("states")) sound->states = states->Text();
        for (const Json& part : event.At("parts").Elements()) {
            sound->parts.push_back(ReadPart(part, event.Find("lines"), NumberIn(event, "bar", 1)));
            sound->parts.back().loudness += NumberIn(event, "loudness", 0);
        }
        bank[event.Name()] = std::move(sound);
    }
    return bank;
}

float Sound::Length() const {
    if (loops) return std::numeric_limits<float>::infinity();
    float length = 0;
    for (const SoundPart& part : parts) length = std::max(length, part.length);
    return length;
}

}  // namespace Korrin::Platform
