/*
 * Provides a window that turns what its controls send into plain Heard records, which tests fetch
 * with Take and compare. Commands and value messages arrive through the two Handle overrides and
 * pass through Note, which stores them in order and then calls react. Both overrides report the
 * message as handled.
 */
#pragma once

#include "app/CCommandMessage.h"
#include "app/CValueMessage.h"
#include "foundation/CNumber.h"
#include "graphics/DrawModes.h"
#include "views/ViewIds.h"
#include "views/windows/CWindow.h"

#include <functional>
#include <ostream>
#include <vector>

namespace Teskar::test {

/// A message that reached the window. Commands have no action and no values.
struct Heard {
    // Tests fill these by position, as id, action, current, old and first, so the order matters.
    CObjID id;
    int32_t action = 0;
    double current = 0;
    double old = 0;
    double first = 0;

    friend bool operator==(const Heard&, const Heard&) = default;
    friend std::ostream& operator<<(std::ostream& out, const Heard& heard)
    {
        return out << "id " << heard.id.Value() << " action " << heard.action << ": " << heard.current << ", "
                   << heard.old << ", " << heard.first;
    }
};

/// A window that records the messages of its controls.
class RecordingWindow : public CWindow {
public:
    explicit RecordingWindow(CExecutable* owner, const CPointL& size = { 400, 300 })
        : CWindow(owner, kWin_Document, kWin_CanMove | kWin_CanBullseye, CWindowState(0, size, { 20, 20 }),
            CObjID("test/window"), false)
    {
        Open();
    }
    ~RecordingWindow() override { DestructWindow(); }

    bool HandleCommand(const CCommandMessage& command) override
    {
        // Disposing of a pane also arrives as a command, and is left out so that tests see what
        // the user caused.
        if (command.ID() != kMsg_DisposePane)
            Note({ .id = command.ID() });
        return true;
    }
    bool HandleValue(const CValueMessage& value) override
    {
        Heard heard{ .id = value.ID(), .action = value.Action() };
        // TakeValues does nothing unless the message has its type, so at most one of these calls
        // matches. With other types the values stay 0.
        TakeValues<CNumber>(value, heard, [](CNumber number) { return number.Float(); });
        TakeValues<uint32_t>(value, heard, [](uint32_t number) { return double(number); });
        TakeValues<EButtonValue>(value, heard, [](EButtonValue button) { return double(button); });
        TakeValues<CObjID>(value, heard, [](CObjID id) { return double(id.Value()); });
        Note(heard);
        return true;
    }

    /// Returns the messages since the last call.
    std::vector<Heard> Take() { return std::exchange(fHeard, {}); }

    /// Called after each message, for handlers that close the window or throw.
    std::function<void()> react;

private:
    void Note(const Heard& heard)
    {
        // Stored before react is called, since that may close the window or throw. No member is
        // used after it.
        fHeard.push_back(heard);
        if (react)
            react();
    }

    template <typename T, typename Convert>
    static void TakeValues(const CValueMessage& value, Heard& heard, Convert convert)
    {
        if (const auto* typed = dynamic_cast<const CValMsg<T>*>(&value)) {
            heard.current = convert(typed->Current());
            heard.old = convert(typed->Old());
            heard.first = convert(typed->First());
        }
    }

    std::vector<Heard> fHeard;
};

} // namespace Teskar::test
