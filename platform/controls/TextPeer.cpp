#include "platform/controls/TextPeer.h"

#include <QAbstractTextDocumentLayout>
#include <QCoreApplication>
#include <QFontMetricsF>
#include <QInputMethodEvent>
#include <QKeyEvent>
#include <QLineEdit>
#include <QPlainTextEdit>
#include <QPointer>
#include <QTextBlock>
#include <QTextLayout>

#include <algorithm>
#include <utility>

namespace platform {

namespace {

/// Between the edge and a single-line text. Texts with several lines use the same margin.
constexpr double kLineMargin = 2;

/// Tracks whether an input method is composing, which widgets don't report, and rejects text that isn't
/// accepted.
class Composition : public QObject {
public:
    using Accepts = std::function<bool(const std::string&)>;

    template <typename Text>
    explicit Composition(Text& text, Accepts accepts = {})
        : QObject(&text)
        , fText(text)
        , fUndo([&text] { text.undo(); })
        , fAccepts(std::move(accepts))
    {
        text.installEventFilter(this);
    }

    bool eventFilter(QObject*, QEvent* event) override
    {
        if (event->type() != QEvent::InputMethod)
            return false;
        const auto& input = static_cast<const QInputMethodEvent&>(*event);
        const bool wasOpen = std::exchange(isOpen, !input.preeditString().isEmpty());
        if (!wasOpen)
            fReplacesSelection
                = isOpen && !fText.inputMethodQuery(Qt::ImCurrentSelection).toString().isEmpty();
        if (input.commitString().isEmpty() || !fAccepts || fAccepts(input.commitString().toStdString()))
            return false;
        // The selected text was deleted when the composition started.
        const bool isTextMissing = std::exchange(fReplacesSelection, false);
        QInputMethodEvent rest(input.preeditString(), input.attributes());
        QCoreApplication::sendEvent(&fText, &rest);
        if (isTextMissing)
            fUndo();
        return true;
    }

    bool isOpen = false;

private:
    QWidget& fText;
    std::function<void()> fUndo;
    Accepts fAccepts;
    bool fReplacesSelection = false;
};

/// The window manages the focus, not the widget.
void Prepare(QWidget& text)
{
    text.setFocusPolicy(Qt::NoFocus);
    text.setAttribute(Qt::WA_InputMethodEnabled);
    // Dropping text would change a field that isn't being edited.
    text.setAcceptDrops(false);
}

/// Whether the focus has moved to something else in the window, rather than to another window or a menu.
bool EndsEditing(const QFocusEvent& event)
{
    return event.reason() != Qt::ActiveWindowFocusReason && event.reason() != Qt::PopupFocusReason;
}

class Line : public QLineEdit {
public:
    Line(QWidget* parent, std::function<bool()> isOneWord)
        : QLineEdit(parent)
        , fIsOneWord(std::move(isOneWord))
    {
    }

    /// Secret text can't be copied, so cutting would only delete it.
    static bool CanCut(const QLineEdit& line) { return line.echoMode() == Normal && !line.isReadOnly(); }

    /// Soon after the window has become active, Qt clears the selection of a field that doesn't have the
    /// focus by then. If the click that activated the window has opened a menu, the menu has it.
    bool event(QEvent* event) override
    {
        const bool getsFocus = event->type() == QEvent::WindowActivate && window()->focusWidget() == this;
        return getsFocus ? QWidget::event(event) : QLineEdit::event(event);
    }

    void keyPressEvent(QKeyEvent* event) override
    {
        const bool deletesWord = event->matches(QKeySequence::DeleteEndOfWord)
            || (event->key() == Qt::Key_Backspace && event->modifiers() & Qt::ControlModifier);
        // Wherever the caret is in a selection, it moves on from the end.
        if (event->matches(QKeySequence::MoveToNextWord) && hasSelectedText())
            setCursorPosition(selectionEnd());
        if (event->matches(QKeySequence::MoveToNextChar) && hasSelectedText())
            setCursorPosition(selectionEnd());
        // Qt would delete a word beside the selection.
        else if (deletesWord && hasSelectedText() && !isReadOnly())
            del();
        else if (CanCut(*this) || !event->matches(QKeySequence::Cut))
            QLineEdit::keyPressEvent(event);
    }

    void mousePressEvent(QMouseEvent* event) override
    {
        QLineEdit::mousePressEvent(event);
        // A third click selects everything again.
        fKeepsSelection = fKeepsSelection && selectedText() == text();
    }

    void mouseDoubleClickEvent(QMouseEvent* event) override
    {
        QLineEdit::mouseDoubleClickEvent(event);
        fKeepsSelection = event->button() == Qt::LeftButton && fIsOneWord();
        if (fKeepsSelection)
            selectAll();
    }

    /// If a double click has selected everything, moving the mouse before the release doesn't change that.
    void mouseMoveEvent(QMouseEvent* event) override
    {
        if (!fKeepsSelection)
            QLineEdit::mouseMoveEvent(event);
    }

    /// After editing, shows the beginning of a text that is too long.
    void focusOutEvent(QFocusEvent* event) override
    {
        QLineEdit::focusOutEvent(event);
        if (EndsEditing(*event))
            setCursorPosition(0);
    }

private:
    std::function<bool()> fIsOneWord;
    bool fKeepsSelection = false;
};

void End(QWidget* text, QObject* composition)
{
    if (!text)
        return;
    // An open context menu or an input method could still change the text.
    text->blockSignals(true);
    text->removeEventFilter(composition);
    text->hide();
    text->setParent(nullptr);
    text->deleteLater();
}

class LinePeer : public TextPeer {
public:
    /// For a text field in one of Qt's dialogs
    explicit LinePeer(QLineEdit& line)
        : fLine(&line)
        , fComposition(new Composition(line))
        , fIsOwned(false)
    {
    }
    LinePeer(QLineEdit& line, Composition::Accepts accepts)
        : fLine(&line)
        , fComposition(new Composition(line, std::move(accepts)))
        , fIsOwned(true)
    {
    }

    ~LinePeer() override
    {
        if (fIsOwned)
            End(fLine, fComposition);
    }

    QWidget* Widget() const override { return fLine; }
    std::u16string Text() const override { return fLine ? fLine->text().toStdU16String() : std::u16string(); }
    void SetText(const std::u16string& text) override
    {
        fLine->setText(QString::fromStdU16String(text));
        if (!fLine->hasFocus())
            fLine->setCursorPosition(0);
    }
    void SetReadOnly(bool isReadOnly) override { fLine->setReadOnly(isReadOnly); }
    void SetFramed(bool isFramed) override { fLine->setFrame(isFramed); }
    void SetAlignment(int alignment) override
    {
        fLine->setAlignment(Qt::Alignment(alignment) | Qt::AlignVCenter);
    }

    NSRange Selection() const override
    {
        if (!fLine)
            return {};
        if (!fLine->hasSelectedText())
            return { fLine->cursorPosition(), 0 };
        return { fLine->selectionStart(), fLine->selectionLength() };
    }

    void Select(int start, int length) override
    {
        // The caret stays in view, so it is at the beginning if everything is selected.
        if (length > 0 && length == fLine->text().size())
            fLine->setSelection(length, -length);
        else if (length > 0)
            fLine->setSelection(start, length);
        else
            fLine->setCursorPosition(start);
    }

    void Insert(const std::u16string& text) override { fLine->insert(QString::fromStdU16String(text)); }
    bool CanUndo() const override { return fLine && fLine->isUndoAvailable(); }
    void Undo() override { fLine->undo(); }
    void ForgetUndo() override
    {
        // The undo history can only be cleared by setting the text, which also clears the selection.
        const NSRange selection = Selection();
        fLine->setText(fLine->text());
        Select(selection.location, selection.length);
    }
    void Copy() override { fLine->copy(); }
    void Paste() override { fLine->paste(); }
    void Cut() override
    {
        if (fLine && Line::CanCut(*fLine))
            fLine->cut();
    }

    bool IsComposing() const override { return fLine && fComposition->isOpen; }

    NSRect LineRect(int) const override
    {
        return { {}, { double(fLine->width()), QFontMetricsF(fLine->font()).lineSpacing() } };
    }

private:
    QPointer<QLineEdit> fLine;
    QPointer<Composition> fComposition;
    bool fIsOwned;
};

class Page : public QPlainTextEdit {
public:
    using QPlainTextEdit::QPlainTextEdit;

protected:
    /// Like a line, a short text only has a selection while it is being edited.
    void focusOutEvent(QFocusEvent* event) override
    {
        // The menu may be for the selection, so that keeps its colour.
        if (event->reason() == Qt::PopupFocusReason)
            return;
        QPlainTextEdit::focusOutEvent(event);
        const bool isLong = verticalScrollBarPolicy() != Qt::ScrollBarAlwaysOff;
        if (isLong || !EndsEditing(*event))
            return;
        QTextCursor cursor = textCursor();
        cursor.clearSelection();
        setTextCursor(cursor);
    }

    /// Ignores an empty clipboard, which would make Qt crash.
    void insertFromMimeData(const QMimeData* source) override
    {
        if (canInsertFromMimeData(source))
            QPlainTextEdit::insertFromMimeData(source);
    }
};

class PagePeer : public TextPeer {
public:
    PagePeer(QPlainTextEdit& page, Composition::Accepts accepts)
        : fPage(&page)
        , fComposition(new Composition(page, std::move(accepts)))
    {
        page.setTabChangesFocus(false);
        page.setHorizontalScrollBarPolicy(Qt::ScrollBarAlwaysOff);
    }
    ~PagePeer() override { End(fPage, fComposition); }

    QWidget* Widget() const override { return fPage; }
    std::u16string Text() const override { return fPage->toPlainText().toStdU16String(); }
    void SetText(const std::u16string& text) override
    {
        const QSignalBlocker silence(fPage);
        fPage->setPlainText(QString::fromStdU16String(text));
    }
    void SetReadOnly(bool isReadOnly) override { fPage->setReadOnly(isReadOnly); }
    void SetFramed(bool isFramed) override
    {
        fPage->setFrameShape(isFramed ? QFrame::StyledPanel : QFrame::NoFrame);
    }
    void SetAlignment(int alignment) override
    {
        QTextOption option = fPage->document()->defaultTextOption();
        option.setAlignment(Qt::Alignment(alignment));
        fPage->document()->setDefaultTextOption(option);
    }

    void SetScroller(bool has) override
    {
        fPage->setVerticalScrollBarPolicy(has ? Qt::ScrollBarAlwaysOn : Qt::ScrollBarAlwaysOff);
    }

    NSRange Selection() const override
    {
        const QTextCursor cursor = fPage->textCursor();
        return { cursor.selectionStart(), cursor.selectionEnd() - cursor.selectionStart() };
    }
    void Select(int start, int length) override
    {
        QTextCursor cursor = fPage->textCursor();
        cursor.setPosition(start);
        cursor.setPosition(start + length, QTextCursor::KeepAnchor);
        fPage->setTextCursor(cursor);
    }
    void Insert(const std::u16string& text) override
    {
        fPage->insertPlainText(QString::fromStdU16String(text));
    }
    bool CanUndo() const override { return fPage && fPage->document()->isUndoAvailable(); }
    void Undo() override { fPage->undo(); }
    void ForgetUndo() override { fPage->document()->clearUndoRedoStacks(); }
    void Cut() override { fPage->cut(); }
    void Copy() override { fPage->copy(); }
    void Paste() override { fPage->paste(); }
    bool IsComposing() const override { return fComposition->isOpen; }

    int LineCount() const override
    {
        int count = 0;
        for (QTextBlock block = fPage->document()->begin(); block.isValid(); block = block.next())
            count += std::max(1, Layout(block)->lineCount());
        return count;
    }

    NSRect LineRect(int index) const override
    {
        double top = 0;
        const QTextBlock goal = BlockAt(index);
        for (QTextBlock block = fPage->document()->begin(); block != goal; block = block.next())
            top += fPage->document()->documentLayout()->blockBoundingRect(block).height();
        const QRectF rect = LineAt(goal, index).rect();
        return { { rect.left(), top + rect.top() }, { rect.width(), rect.height() } };
    }

    void ShowCaret() override { fPage->ensureCursorVisible(); }

private:
    QTextLayout* Layout(const QTextBlock& block) const
    {
        // Lays out the block if that hasn't been done yet.
        fPage->document()->documentLayout()->blockBoundingRect(block);
        return block.layout();
    }
    QTextBlock BlockAt(int index) const
    {
        const QTextBlock block = fPage->document()->findBlock(index);
        return block.isValid() ? block : fPage->document()->lastBlock();
    }
    QTextLine LineAt(const QTextBlock& block, int index) const
    {
        return Layout(block)->lineForTextPosition(
            std::clamp(index - block.position(), 0, std::max(0, block.length() - 1)));
    }

    QPointer<QPlainTextEdit> fPage;
    QPointer<Composition> fComposition;
};

} // namespace

std::unique_ptr<TextPeer> TextPeer::MakeLine(QWidget* parent, bool isSecret, Callbacks callbacks)
{
    auto* line = new Line(parent, std::move(callbacks.isOneWord));
    Prepare(*line);
    if (isSecret)
        line->setEchoMode(QLineEdit::Password);
    QObject::connect(line, &QLineEdit::textEdited, std::move(callbacks.changed));
    return std::make_unique<LinePeer>(*line, std::move(callbacks.accepts));
}

std::unique_ptr<TextPeer> TextPeer::MakePage(QWidget* parent, Callbacks callbacks)
{
    auto* page = new Page(parent);
    Prepare(*page);
    page->document()->setDocumentMargin(kLineMargin);
    QObject::connect(page, &QPlainTextEdit::textChanged, std::move(callbacks.changed));
    return std::make_unique<PagePeer>(*page, std::move(callbacks.accepts));
}

std::unique_ptr<TextPeer> TextPeer::Over(QLineEdit& line)
{
    return std::make_unique<LinePeer>(line);
}

} // namespace platform
