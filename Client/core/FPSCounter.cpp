/*
 * Does two independent things on each frame: a measurement of two minutes that ends in one report
 * to analytics, and a running display for developers. The start function decides whether to
 * measure, and OnFrame then feeds Measure until the time is up and Report stores a mark in the
 * preferences. Count prepares the text that OnOverlay draws.
 */
#include "Client/core/FPSCounter.h"

#include <algorithm>

#include "Base/Errors.h"
#include "Client/core/AnalyticsHub.h"
#include "Platform/device/Device.h"
#include "Platform/scene/Culture.h"
#include "Platform/scene/FrameTime.h"
#include "Platform/scene/Renderer.h"
#include "Platform/scene/Stage.h"
#include "Platform/scene/values/Random.h"

namespace Korrin::Client {

using Platform::Stage;

namespace {

constexpr std::string_view PP_FPSDATA = "korrin.client.fpsdata";
constexpr double FPS_MEASUREMENT_TIME = 120;  // seconds

std::string OneDecimal(double value) { return Platform::Culture::Current().FormatNumber(value, 1); }

}  // namespace

void FPSCounter::StartFPSMeasurement(bool force) {
    constexpr int oneIn = 15;
    // A measurement under way counts as done too, so an unforced call cannot move its start.
    const bool isDone = m_measureAverage || Platform::Device::Current().Preferences().HasKey(PP_FPSDATA);
    if (!force && (isDone || Platform::Random::Below(oneIn) != 0)) return;
    m_measureAverage = true;
    m_measureStart = Stage::Current().Time().RealTime();
}

void FPSCounter::OnFrame() {
    if (m_measureAverage) Measure();
    if (Core::DisplayFPS()) Count();
}

void FPSCounter::Measure() {
    const Platform::FrameTime& time = Stage::Current().Time();
    ++m_measureFrames;
    m_measureFrameTimes += time.Delta();
    // Keeps the longest smoothed frame, whose inverse is the lowest rate: 0.05 seconds become
    // 20.0.
    m_measureLowest = std::max<double>(m_measureLowest, time.SmoothDelta());
    if (time.RealTime() > m_measureStart + FPS_MEASUREMENT_TIME) Report();
}

void FPSCounter::Report() {
    m_measureAverage = false;
    if (m_measureFrameTimes > 0)
        AnalyticsHub::FPSReport(OneDecimal(m_measureFrames / m_measureFrameTimes), OneDecimal(1 / m_measureLowest),
                                "high");
    auto& preferences = Platform::Device::Current().Preferences();
    preferences.SetInt(PP_FPSDATA, 1);
    // A failure to save must not break the frame.
    Guarded("The measured frame rate", [&] { preferences.Save(); });
}

void FPSCounter::Count() {
    const double now = Stage::Current().Time().RealTime();
    if (now <= m_lastFPSTime) return;
    // The second number is the mean of the rates, not frames divided by time: frames of 0.01 and
    // 0.04 seconds give 100 and 25, so 62.5.
    const double rate = 1 / (now - m_lastFPSTime);
    m_lastFPSTime = now;
    m_totalFPS += rate;
    ++m_totalUpdates;
    m_screenText = OneDecimal(rate) + " [" + OneDecimal(m_totalFPS / m_totalUpdates) + "]";
}

void FPSCounter::OnOverlay() {
    if (!Core::DisplayFPS()) return;
    constexpr double readingTime = 0.5;
    const double now = Stage::Current().Time().RealTime();
    if (now > m_textUpdateTime + readingTime) {
        m_currenScreenText = m_screenText;
        m_textUpdateTime = now;
    }
    // White with a black shadow, below the upper edge.
    const float height = Stage::Current().ScreenSize().y;
    const auto show = [&](float offset, const Platform::Color& color) {
        const Platform::Rect rect{10 + offset, 0.85f * height - 100 - offset, 800, 100};
        Stage::Current().ShowOverlay({m_currenScreenText, std::floor(height / 45), color, rect});
    };
    // The shadow comes first, so that the white text lies over it.
    show(2, {0, 0, 0, 1});
    show(0, {1, 1, 1, 1});
}

}  // namespace Korrin::Client
