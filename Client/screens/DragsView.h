// For what floats over a view and takes touches itself: a finger that drags there moves the view, as it does beside it.
#pragma once
#include "Client/screens/TouchListener.h"
#include "Platform/scene/Stage.h"

namespace Korrin::Client {

class DragsView : public Component, public Platform::DragHandler {
public:
    void OnBeginDrag(const Platform::PointerEvent& pointer) override {
        for (TouchListener* const view : Platform::Stage::Current().Running<TouchListener>()) m_view = view;
        if (m_view) m_view->OnPointerDown(pointer);
    }
    void OnDrag(const Platform::PointerEvent&) override {}
    void OnEndDrag(const Platform::PointerEvent& pointer) override {
        if (m_view) m_view->OnPointerUp(pointer);
    }

private:
    Ref<TouchListener> m_view;
};

}  // namespace Korrin::Client
