// A text on a UI rectangle.
#pragma once
#include <string>

#include "Base/Enum.h"
#include "Platform/scene/canvas/Graphic.h"

namespace Korrin::Platform {

KORRIN_ENUM(TextAlignment, Left, Center, Right)
KORRIN_ENUM(TextHeight, Top, Middle, Bottom)           // where the lines stand when there is room above or below
KORRIN_ENUM(TextOverflow, Overflow, Ellipsis, Shrink)  // what happens to a text that is too long for its rectangle
KORRIN_ENUM(TextFont, Regular, Medium, Bold, Icons)    // Icons: each word is the name of an icon

// All that decides the size and form of a text: one argument for measuring, a key for whoever keeps laid-out texts.
struct TextStyle {
    TextFont font = TextFont::Regular;
    float size = 22;  // in the units of the canvas
    TextAlignment alignment = TextAlignment::Left;
    TextHeight height = TextHeight::Middle;
    TextOverflow overflow = TextOverflow::Overflow;
    bool wraps = false;  // at the width of its rectangle, between words

    static void Describe(Description<TextStyle>& is);
    bool operator==(const TextStyle&) const = default;
};

class Label : public Graphic {
public:
    static void Describe(Description<Label>& is);

    const std::string& Text() const { return m_text; }
    void SetText(std::string text);
    const TextStyle& Style() const { return m_style; }
    void SetStyle(const TextStyle& style);

    // Asks the renderer for the text's measure, and keeps it until text, style or width change.
    Vector2 PreferredSize(float width) const override;

private:
    std::string m_text;
    TextStyle m_style;
    mutable Vector2 m_measured;
    mutable float m_measuredWidth = -1;
};

}  // namespace Korrin::Platform
