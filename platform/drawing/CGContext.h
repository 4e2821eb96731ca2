#pragma once

#include "platform/desktop/NSGeometry.h"
#include "platform/drawing/CGImage.h"

#include <cstdint>
#include <span>

namespace platform {

/// A drawing context: where to draw, and how. Its space grows upwards from the lower left corner, until its
/// matrix says otherwise.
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
    /// Inverts what is there, whatever the colour.
    kCGBlendModeXOR = 25,
};

/// Draws into memory of the caller, whose first row is the top one. Pixels are 32 bits (alpha, red, green,
/// blue), 24 (red, green, blue), 16 (five for each colour), or 8 and 16 of gray; null for others.
CGContext* CGBitmapContextCreate(void* pixels, int width, int height, int bitsPerComponent, int64_t rowBytes,
    CGColorSpace* colorSpace, CGImageAlphaInfo alphaInfo);
/// Gives back a bitmap context that was created; the pixels stay with the caller.
void CGContextRelease(CGContext* context);
/// A copy of the pixels as they are now.
CGImage* CGBitmapContextCreateImage(CGContext* context);

// Each save needs its restore. They keep all that the functions below set.
void CGContextSaveGState(CGContext* context);
void CGContextRestoreGState(CGContext* context);

CGAffineTransform CGContextGetCTM(CGContext* context);
void CGContextTranslateCTM(CGContext* context, double x, double y);
void CGContextScaleCTM(CGContext* context, double x, double y);
void CGContextConcatCTM(CGContext* context, const CGAffineTransform& matrix);

void CGContextSetRGBFillColor(CGContext* context, double red, double green, double blue, double alpha);
void CGContextSetRGBStrokeColor(CGContext* context, double red, double green, double blue, double alpha);
void CGContextSetLineWidth(CGContext* context, double width);
/// Lengths of dashes and gaps by turns; none of them makes lines solid again.
void CGContextSetLineDash(CGContext* context, double phase, std::span<const double> lengths);
/// Off, a line marks whole pixels.
void CGContextSetShouldAntialias(CGContext* context, bool antialias);
void CGContextSetBlendMode(CGContext* context, CGBlendMode mode);
/// There are no patterns.
inline void CGContextSetPatternPhase(CGContext*, const NSSize&) { }

// Only what lies inside all clips is drawn.
void CGContextClipToRect(CGContext* context, const NSRect& rect);
/// An empty list doesn't clip.
void CGContextClipToRects(CGContext* context, std::span<const NSRect> rects);
/// The gray image, stretched over the rectangle, lets through what is white. Only rectangles can be filled
/// then.
void CGContextClipToMask(CGContext* context, const NSRect& rect, CGImage* mask);

void CGContextFillRect(CGContext* context, const NSRect& rect);
void CGContextStrokeRect(CGContext* context, const NSRect& rect);
void CGContextFillEllipseInRect(CGContext* context, const NSRect& rect);
void CGContextStrokeEllipseInRect(CGContext* context, const NSRect& rect);

void CGContextBeginPath(CGContext* context);
void CGContextMoveToPoint(CGContext* context, double x, double y);
void CGContextAddLineToPoint(CGContext* context, double x, double y);
void CGContextAddQuadCurveToPoint(CGContext* context, double controlX, double controlY, double x, double y);
// Each of them ends the path.
void CGContextFillPath(CGContext* context);
void CGContextStrokePath(CGContext* context);

/// Stretches the image over the rectangle. Its top row lies at the greatest y.
void CGContextDrawImage(CGContext* context, const NSRect& rect, CGImage* image);

} // namespace platform
