/*
 * Ties the container reference to its field name, so that it can be set by that name.
 */
#include "Client/map/screens/POIUI.h"

namespace Korrin::Client {

void POIUI::Describe(Description<POIUI>& is) { is.Field("m_container", &POIUI::m_container); }

void POIUI::SetStaticScale(const CameraManager&) {}
void POIUI::Init(POI3D&, std::string_view) {}
void POIUI::OnLateFrame() {}

}  // namespace Korrin::Client
