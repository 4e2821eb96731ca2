#pragma once

#include "tests/graphics/TestImage.h"

/// All buttons, frames and pictures on one sheet, to compare or look at. Needs the plug-in's resources.
class Sheet : public TestImage {
public:
    Sheet();

private:
    void DrawButtons(int top);
    void DrawThemeButtons(int top);
    void DrawFrames(int top);
    void DrawParts(int top);
    void DrawPictures(int top);
};
