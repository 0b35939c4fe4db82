// Shows how many frames a second there are, when a developer asks for it, and reports it once for each installation.
#pragma once
#include <string>

#include "Utils/scenes/SingletonBehaviour.h"

namespace Korrin::Client {

class FPSCounter : public Brellow::Utils::SingletonBehaviour<FPSCounter> {
public:
    // Measures for two minutes and reports the result. Without `force` only one time in 15, and only as long as this
    // installation has reported none.
    void StartFPSMeasurement(bool force);

    void OnFrame() override;
    void OnOverlay() override;

private:
    void Measure();
    void Report();
    void Count();

    // ---- the counter: the rate of the last frame, and behind it the mean of all ----
    double m_lastFPSTime = -1;
    double m_totalFPS = 0, m_totalUpdates = 0;
    std::string m_screenText, m_currenScreenText;  // the newest, and the one that can be read
    double m_textUpdateTime = 0;

    // ---- the measurement, in seconds ----
    bool m_measureAverage = false;
    double m_measureStart = 0;
    double m_measureFrames = 0, m_measureFrameTimes = 0;
    double m_measureLowest = 0;  // the longest frame
};

}  // namespace Korrin::Client
