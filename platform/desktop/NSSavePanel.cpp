/*
 * Lets the user choose a file to open or save in Qt's own file dialog. Both `runModal` methods
 * create a dialog, apply the shared settings with `SetUp` and get a path from `Run`, which takes a
 * prepared answer instead if a test has supplied one. When saving, the path is split into folder
 * and name, since the file itself may not exist yet.
 */
#include "platform/desktop/NSSavePanel.h"

#include "platform/controls/NSAlert.h"
#include "platform/desktop/Desktop.h"
#include "platform/desktop/NSApplication.h"
#include "platform/desktop/TestSeam.h"
#include "platform/drawing/Canvas.h"

#include <QFile>
#include <QFileDialog>
#include <QFileInfo>
#include <QHeaderView>
#include <QLabel>
#include <QLayout>
#include <QLineEdit>
#include <QPushButton>
#include <QSplitter>
#include <QStyledItemDelegate>
#include <QTimer>
#include <QTreeView>

#include <optional>

namespace platform {

namespace {

constexpr int kPlacesWidth = 120;
constexpr int kFilesWidth = 500;
constexpr int kNameColumn = 0;
/// Not needed, since all displayed files have the same type.
constexpr int kTypeColumn = 2;

// "png" and "jpg" give "*.png *.jpg".
QString Filter(const std::vector<std::string>& extensions)
{
    QStringList patterns;
    for (const std::string& extension : extensions)
        patterns += "*." + QString::fromStdString(extension);
    return patterns.isEmpty() ? QString("*") : patterns.join(' ');
}

// Changes only the text that is displayed. The names in the model, and so the chosen path, stay as
// they are.
struct FileNames : QStyledItemDelegate {
    using QStyledItemDelegate::QStyledItemDelegate;

    QString displayText(const QVariant& value, const QLocale& locale) const override
    {
        return InItsDirection(QStyledItemDelegate::displayText(value, locale));
    }
};

// The widgets looked up below exist only in Qt's own dialog, so the native one has to be turned
// off first. A widget that isn't found is skipped.
void SetUp(QFileDialog& dialog, const NSFilePanel& panel)
{
    // Native panels can't display a message or select part of a name.
    dialog.setOption(QFileDialog::DontUseNativeDialog);
    dialog.setWindowTitle(QString::fromStdString(panel.title));
    dialog.setNameFilter(Filter(panel.allowedFileTypes));
    if (!panel.prompt.empty())
        dialog.setLabelText(QFileDialog::Accept, QString::fromStdString(panel.prompt));
    if (!panel.message.empty()) {
        auto* const message = new QLabel(QString::fromStdString(panel.message));
        // Otherwise, Qt could take a message containing tags for rich text.
        message->setTextFormat(Qt::PlainText);
        dialog.layout()->addWidget(message);
    }
    // Suggestions would take the keyboard focus, and lose accents typed with dead keys.
    if (auto* const field = dialog.findChild<QLineEdit*>())
        field->setCompleter(nullptr);
    // Makes all names and dates fit, and the buttons look like all others.
    if (auto* const splitter = dialog.findChild<QSplitter*>())
        splitter->setSizes({ kPlacesWidth, kFilesWidth });
    if (auto* const files = dialog.findChild<QTreeView*>()) {
        files->hideColumn(kTypeColumn);
        files->header()->setSectionResizeMode(QHeaderView::ResizeToContents);
        // Must follow the call for all columns, which would override it.
        files->header()->setSectionResizeMode(kNameColumn, QHeaderView::Stretch);
        // A view doesn't own its delegate, so the dialog does.
        files->setItemDelegateForColumn(kNameColumn, new FileNames(&dialog));
    }
    for (auto* const button : dialog.findChildren<QPushButton*>())
        button->setIcon({});
    if (!panel.directory.path.empty())
        dialog.setDirectory(QFile::decodeName(panel.directory.path.c_str()));
}

/// The path chosen by the user, or by a test.
std::optional<std::string> Run(QFileDialog& dialog)
{
    // No dialog is shown in this case, so the checks in `SaveDialog::accept` don't run either. A
    // negative choice means cancel.
    if (const auto answer = test::TakeAnswer())
        return answer->choice >= 0 && !answer->paths.empty() ? std::optional(answer->paths[0]) : std::nullopt;
    if (RunDialog(dialog) != QDialog::Accepted || dialog.selectedFiles().isEmpty())
        return std::nullopt;
    // Converts to the bytes that the file system uses, the reverse of `decodeName` above.
    return QFile::encodeName(dialog.selectedFiles()[0]).toStdString();
}

/// Stays open if the user typed a folder that doesn't exist; Qt would accept it.
class SaveDialog : public QFileDialog {
protected:
    // For "/data/new/a.txt", "/data/new" has to be a folder. If it is, Qt's own `accept` goes on
    // to ask about replacing an existing file. If not, the dialog remains open after the alert.
    void accept() override
    {
        const QString folder = QFileInfo(selectedFiles().value(0)).path();
        if (QFileInfo(folder).isDir()) {
            QFileDialog::accept();
            return;
        }
        const NSAutoreleasePool pool;
        NSAlert* const alert
            = NSAlert::alertWithMessageText("This folder doesn't exist.", "OK", "", "", folder.toStdString());
        alert->setTitle(windowTitle().toStdString());
        alert->runModal();
    }
};

// For "report.tar.gz", this selects the 10 characters of "report.tar".
void SelectBaseName(QFileDialog& dialog)
{
    if (auto* const field = dialog.findChild<QLineEdit*>())
        field->setSelection(0, int(QFileInfo(field->text()).completeBaseName().size()));
}

} // namespace

// Also returns false if no `FSRef` can be made from the path.
bool NSOpenPanel::runModal(FSRef* file) const
{
    NSApplication::sharedApplication(); // must exist before any widget
    QFileDialog dialog;
    dialog.setFileMode(QFileDialog::ExistingFile);
    SetUp(dialog, *this);
    const auto path = Run(dialog);
    return path && FSPathMakeRef(*path, file) == noErr;
}

bool NSSavePanel::runModal(FSRef* folder, std::string* chosenName) const
{
    NSApplication::sharedApplication(); // must exist before any widget
    SaveDialog dialog;
    dialog.setAcceptMode(QFileDialog::AcceptSave);
    SetUp(dialog, *this);
    // Added by Qt if the user types a name without an extension.
    if (!allowedFileTypes.empty())
        dialog.setDefaultSuffix(QString::fromStdString(allowedFileTypes[0]));
    dialog.selectFile(QString::fromStdString(name));
    // Delayed until the dialog's event loop runs, so that showing the dialog can't undo the
    // selection. Since the dialog is the context object, the call is dropped if the dialog is
    // destroyed first, as with a test's answer.
    QTimer::singleShot(0, &dialog, [&] { SelectBaseName(dialog); });
    const auto path = Run(dialog);
    if (!path)
        return false;
    // The folder keeps its slash, so "/a.txt" gives "/" and "a.txt" rather than an empty folder.
    // `chosenName` is only written on success.
    const size_t slash = path->rfind('/');
    if (slash == std::string::npos || FSPathMakeRef(path->substr(0, slash + 1), folder) != noErr)
        return false;
    *chosenName = path->substr(slash + 1);
    return true;
}

} // namespace platform
