/*
 * Stands in for the application's delegate and turns its callbacks into calls on the process.
 * Activation changes carry the application's current event, while Apple events go to whichever
 * messenger is the bullseye at that moment. The former delegate is only remembered, not owned, and
 * must outlive this object.
 */
#include "app/CProcessDelegate.h"

#include "app/CAppleEvent.h"
#include "app/CProcess.h"
#include "app/DisposeLater.h"
#include "platform/desktop/AppleEvents.h"

namespace Teskar {

namespace {

THandlerInfo CurrentEvent()
{
    return { platform::NSApplication::sharedApplication()->currentEvent() };
}

} // namespace

CProcessDelegate::CProcessDelegate(CProcess& process)
    : fProcess(process)
    , fHostDelegate(platform::NSApplication::sharedApplication()->delegate())
{
    // The initializer above must read the former delegate first; afterwards this object would find
    // itself and restore itself.
    platform::NSApplication::sharedApplication()->setDelegate(this);
}

CProcessDelegate::~CProcessDelegate()
{
    platform::NSApplication::sharedApplication()->setDelegate(fHostDelegate);
}

void CProcessDelegate::applicationDidBecomeActive()
{
    HandleEvent([this] {
        THandlerInfo info = CurrentEvent();
        fProcess.HandleAppActivated(info);
    });
}

void CProcessDelegate::applicationDidResignActive()
{
    HandleEvent([this] {
        THandlerInfo info = CurrentEvent();
        fProcess.HandleAppDeactivated(info);
    });
}

void CProcessDelegate::handleAppleEvent(platform::AppleEvent& event, platform::AppleEvent& reply)
{
    HandleEvent([&] {
        const CAppleEvent order(&event);
        CAppleEvent answer(&reply);
        CMessenger::Bullseye()->ReceiveApple({ event.eventClass, event.eventID, order, answer });
    });
}

} // namespace Teskar
