#pragma once

#include <memory>
#include <optional>
#include <string>

namespace Project {

struct TPiece;

/// The errors of the numerical routines and the files they read, each with a single text. They are separate
/// from the framework's exceptions.
class TException {
public:
    TException() = default;
    virtual ~TException() = default;

    /// Null if the error has no text.
    virtual const char* GetErrorText() const { return fText ? fText->c_str() : nullptr; }

    /// Shows the error to the user, possibly in an alert.
    void ReportError() const;

protected:
    explicit TException(const char* text);

    std::optional<std::string> fText;
};

class TNumericalException : public TException {
public:
    explicit TNumericalException(const char* text)
        : TException(text)
    {
    }
};

class TImageException : public TException {
public:
    /// `format` is a literal with one "%s" for the argument.
    TImageException(const char* format, const char* argument);
};

class TImageMappingException : public TException {
public:
    explicit TImageMappingException(const TPiece*);
};

class TParseException : public TException {
public:
    TParseException(const char* text, const char* fileName, int line);
};

class TStdioException : public TException {
public:
    enum EOperation { kUnknown, kReading, kWriting, kOpening, kClosing };

    /// `error` is an errno value; by default, the current one.
    TStdioException(EOperation operation, const char* fileName, int error);
    TStdioException(EOperation operation, const char* fileName);

    void MakeString(EOperation operation, int error, const char* fileName);
};

/// A new copy; null for null.
std::unique_ptr<char[]> strdupcp(const char* text);

/// Throws a status other than 0 as a plain integer.
int CheckErrorResult(int status);

} // namespace Project
