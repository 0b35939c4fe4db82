#include "Client/base/BaseCameraControl.h"

namespace Korrin::Client {

void BaseCameraControl::Describe(Description<BaseCameraControl>& is) {
    is.Field("m_camera", &BaseCameraControl::m_camera);
}

void BaseCameraControl::SetDefaultView() {}
void BaseCameraControl::GoTo(float, float) {}
void BaseCameraControl::SeekTo(float, float) {}
float BaseCameraControl::GetZoomFactor() const { return 0; }
void BaseCameraControl::OnFrame() {}

}  // namespace Korrin::Client
