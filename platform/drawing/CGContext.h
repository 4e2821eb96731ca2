#pragma once

#include "platform/desktop/NSGeometry.h"
#include "platform/drawing/CGImage.h"

#include <cstdint>
#include <span>

namespace platform {

/// A drawing context: where to draw, and how. By default, the origin is the lower left corner and y grows
/// upwards.
class CGContext : public NSObject {
protected:
    CGContext() = default;
};

/// Maps (x, y) to (a x + c y + tx, b x + d y + ty).
struct CGAffineTransform {
    double a = 1;
    double b = 0;
    double c = 0;
    double d = 1;
    double tx = 0;
    double ty = 0;

    friend bool operator==(const CGAffineTransform&, const CGAffineTransform&) = default;
};

enum CGBlendMode {
    kCGBlendModeNormal = 0,
    kCGBlendModeCopy = 17,
    /// Inverts the existing pixels, regardless of the colour.
    kCGBlendModeXOR = 25,
};

/// Draws to the caller's memory, which starts with the top row. Pixels can have 32 bits (alpha, red, green,
/// blue), 24 bits (red, green, blue), 16 bits (five per colour), or 8 or 16 bits of grey. Returns null for
/// other formats.
CGContext* CGBitmapContextCreate(void* pixels, int width, int height, int bitsPerComponent, int64_t rowBytes,
    CGColorSpace* colorSpace, CGImageAlphaInfo alphaInfo);
/// Releases a bitmap context. The pixels still belong to the caller.
void CGContextRelease(CGContext* context);
/// Copies the current pixels.
CGImage* CGBitmapContextCreateImage(CGContext* context);

// Each save needs a matching restore. The state consists of everything that the functions below set.
void CGContextSaveGState(CGContext* context);
void CGContextRestoreGState(CGContext* context);

CGAffineTransform CGContextGetCTM(CGContext* context);
void CGContextTranslateCTM(CGContext* context, double x, double y);
void CGContextScaleCTM(CGContext* context, double x, double y);
void CGContextConcatCTM(CGContext* context, const CGAffineTransform& matrix);

void CGContextSetRGBFillColor(CGContext* context, double red, double green, double blue, double alpha);
void CGContextSetRGBStrokeColor(CGContext* context, double red, double green, double blue, double alpha);
void CGContextSetLineWidth(CGContext* context, double width);
/// Alternating lengths of dashes and gaps. An empty list makes lines solid again.
void CGContextSetLineDash(CGContext* context, double phase, std::span<const double> lengths);
/// Without antialiasing, lines cover whole pixels.
void CGContextSetShouldAntialias(CGContext* context, bool antialias);
void CGContextSetBlendMode(CGContext* context, CGBlendMode mode);

// Drawing is limited to the intersection of all clips.
void CGContextClipToRect(CGContext* context, const NSRect& rect);
/// An empty list has no effect.
void CGContextClipToRects(CGContext* context, std::span<const NSRect> rects);
/// Stretches a grey image over the rectangle as a mask, which lets drawing through where it is white. With a
/// mask, only filling rectangles is supported.
void CGContextClipToMask(CGContext* context, const NSRect& rect, CGImage* mask);

void CGContextFillRect(CGContext* context, const NSRect& rect);
void CGContextStrokeRect(CGContext* context, const NSRect& rect);
void CGContextFillEllipseInRect(CGContext* context, const NSRect& rect);
void CGContextStrokeEllipseInRect(CGContext* context, const NSRect& rect);

void CGContextBeginPath(CGContext* context);
void CGContextMoveToPoint(CGContext* context, double x, double y);
void CGContextAddLineToPoint(CGContext* context, double x, double y);
void CGContextAddQuadCurveToPoint(CGContext* context, double controlX, double controlY, double x, double y);
// Both clear the path.
void CGContextFillPath(CGContext* context);
void CGContextStrokePath(CGContext* context);

/// Stretches the image over the rectangle, with its top row at the greatest y.
void CGContextDrawImage(CGContext* context, const NSRect& rect, CGImage* image);

} // namespace platform
