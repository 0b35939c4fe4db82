/*
 * Keeps a text with its style, and the one size last measured for them. A new text or style sets
 * the measured width to -1, which marks the size as outdated, and the next PreferredSize asks the
 * renderer again.
 */
#include "Platform/scene/canvas/Label.h"

#include "Platform/scene/Renderer.h"
#include "Platform/scene/Stage.h"

namespace Korrin::Platform {

void Label::Describe(Description<Label>& is) {
    is.Inherits<Graphic>();
    is.Field("text", &Label::m_text);
    is.Field("style", &Label::m_style);
}

void TextStyle::Describe(Description<TextStyle>& is) {
    is.Field("font", &TextStyle::font);
    is.Field("size", &TextStyle::size);
    is.Field("alignment", &TextStyle::alignment);
    is.Field("height", &TextStyle::height);
    is.Field("overflow", &TextStyle::overflow);
    is.Field("wraps", &TextStyle::wraps);
}

void Label::SetText(std::string text) {
    if (m_text == text) return;
    m_text = std::move(text);
    m_measuredWidth = -1;
    Changed();
}

void Label::SetStyle(const TextStyle& style) {
    if (m_style == style) return;
    m_style = style;
    m_measuredWidth = -1;
    Changed();
}

Vector2 Label::PreferredSize(float width) const {
    // Without wrapping the width does not matter, so 0 stands for every width and one measurement
    // serves both axes. A wrapping text is measured again whenever the width differs from the last
    // one.
    if (!m_style.wraps) width = 0;
    if (m_measuredWidth != width) {
        m_measured = Stage::Current().Drawing().MeasureText(m_text, m_style, width);
        m_measuredWidth = width;
    }
    return m_measured;
}

}  // namespace Korrin::Platform
