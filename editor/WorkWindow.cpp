#include "editor/WorkWindow.h"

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

void WorkInView(const std::function<void()>& work)
{
    QProgressDialog window({}, {}, 0, 100);
    auto* const cancel = new QPushButton("Cancel");
    // A second Return would otherwise cancel what the first one has accepted in the dialog before.
    cancel->setAutoDefault(false);
    window.setCancelButton(cancel);
    window.setWindowTitle("Lumifuse");
    window.setMinimumWidth(kWidth);
    window.setAutoReset(false);
    window.setMinimumDuration(kMillisecondsUntilShown);
    window.setValue(0); // only from here on does it count the time
    QObject::connect(&window, &QProgressDialog::canceled, Interrupt);

    QTimer timer;
    QObject::connect(&timer, &QTimer::timeout, [&] {
        const Progress progress = CurrentProgress();
        window.setLabelText(progress.work);
        // Any value makes the window guess when to come.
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
