#include "editor/ProgressWindow.h"

#include "editor/Terminal.h"

#include <QEventLoop>
#include <QProgressDialog>
#include <QPushButton>
#include <QTimer>

#include <future>

namespace editor {

namespace {

constexpr int kWidth = 320;
constexpr int kMillisecondsUntilShown = 1000;
constexpr int kMillisecondsPerStep = 100;

} // namespace

void RunWithProgressWindow(const std::function<void()>& work)
{
    QProgressDialog window({}, {}, 0, 100);
    auto* const cancel = new QPushButton("Cancel");
    // Otherwise, pressing Return twice in the previous dialog would accept that one and then cancel this.
    cancel->setAutoDefault(false);
    window.setCancelButton(cancel);
    window.setWindowTitle("Lumifuse");
    window.setMinimumWidth(kWidth);
    window.setAutoReset(false);
    window.setMinimumDuration(kMillisecondsUntilShown);
    window.setValue(0); // starts the time until it appears
    QObject::connect(&window, &QProgressDialog::canceled, Interrupt);

    QTimer timer;
    QObject::connect(&timer, &QTimer::timeout, [&] {
        const Progress progress = CurrentProgress();
        window.setLabelText(progress.work);
        // Before that, setting a value would make the window estimate when to appear.
        if (window.isVisible())
            window.setValue(int(progress.part * 100));
    });
    timer.start(kMillisecondsPerStep);

    QEventLoop loop;
    std::future<void> result = std::async(std::launch::async, [&] {
        struct Waker {
            QEventLoop& loop;
            ~Waker() { QMetaObject::invokeMethod(&loop, &QEventLoop::quit, Qt::QueuedConnection); }
        } waker{ loop };
        work();
    });
    loop.exec();
    result.get();
}

} // namespace editor
