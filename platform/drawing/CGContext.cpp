#include "platform/drawing/CGContext.h"

namespace platform {

CGContext* CGBitmapContextCreate(void*, int, int, int, int64_t, CGColorSpace*, CGImageAlphaInfo)
{
    return nullptr;
}
void CGContextRelease(CGContext*) { }
CGImage* CGBitmapContextCreateImage(CGContext*)
{
    return nullptr;
}
void CGContextSaveGState(CGContext*) { }
void CGContextRestoreGState(CGContext*) { }
CGAffineTransform CGContextGetCTM(CGContext*)
{
    return {};
}
void CGContextTranslateCTM(CGContext*, double, double) { }
void CGContextScaleCTM(CGContext*, double, double) { }
void CGContextConcatCTM(CGContext*, const CGAffineTransform&) { }
void CGContextSetRGBFillColor(CGContext*, double, double, double, double) { }
void CGContextSetRGBStrokeColor(CGContext*, double, double, double, double) { }
void CGContextSetLineWidth(CGContext*, double) { }
void CGContextSetLineDash(CGContext*, double, std::span<const double>) { }
void CGContextSetShouldAntialias(CGContext*, bool) { }
void CGContextSetBlendMode(CGContext*, CGBlendMode) { }
void CGContextClipToRect(CGContext*, const NSRect&) { }
void CGContextClipToRects(CGContext*, std::span<const NSRect>) { }
void CGContextClipToMask(CGContext*, const NSRect&, CGImage*) { }
void CGContextFillRect(CGContext*, const NSRect&) { }
void CGContextStrokeRect(CGContext*, const NSRect&) { }
void CGContextFillEllipseInRect(CGContext*, const NSRect&) { }
void CGContextStrokeEllipseInRect(CGContext*, const NSRect&) { }
void CGContextBeginPath(CGContext*) { }
void CGContextMoveToPoint(CGContext*, double, double) { }
void CGContextAddLineToPoint(CGContext*, double, double) { }
void CGContextAddQuadCurveToPoint(CGContext*, double, double, double, double) { }
void CGContextClosePath(CGContext*) { }
void CGContextFillPath(CGContext*) { }
void CGContextStrokePath(CGContext*) { }
void CGContextFillAndStrokePath(CGContext*) { }
void CGContextDrawImage(CGContext*, const NSRect&, CGImage*) { }

} // namespace platform
