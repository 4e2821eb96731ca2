#include <png.h>

#include <algorithm>
#include <array>
#include <cmath>
#include <cstdint>
#include <filesystem>
#include <functional>
#include <initializer_list>
#include <iostream>
#include <stdexcept>
#include <string>
#include <vector>

// Draws the pictures of the plug-in's controls and writes them as resources: a folder for each type, with a
// file for each name. Shapes are described by a function that returns the colour at a point. Each pixel is
// the average of many points, so curves are smooth, while edges between two pixels stay sharp.

namespace {

struct Point {
    double x = 0;
    double y = 0;
};

struct Color {
    double red = 0;
    double green = 0;
    double blue = 0;
    double alpha = 0;
};

constexpr Color Gray(int level)
{
    return { level / 255.0, level / 255.0, level / 255.0, 1 };
}

constexpr Color kNothing;
constexpr Color kWindow = Gray(0xEF);
constexpr Color kOutline = Gray(0xAB);
constexpr Color kArrow = Gray(0x5C);

/// `shape` is a point in the original drawing, `place` the same point in the picture, which can be rotated or
/// mirrored. The light always comes from the top of the picture.
using Drawing = std::function<Color(Point shape, Point place)>;

struct Picture {
    int width = 0;
    int height = 0;
    Drawing draw;
};

// Colours

Color Blend(const Color& from, const Color& to, double part)
{
    part = std::clamp(part, 0.0, 1.0);
    return { from.red + (to.red - from.red) * part, from.green + (to.green - from.green) * part,
        from.blue + (to.blue - from.blue) * part, from.alpha + (to.alpha - from.alpha) * part };
}

Color Face(double part)
{
    return Blend(Gray(0xFD), Gray(0xED), part);
}

Color Groove(double part)
{
    return Blend(Gray(0xD2), Gray(0xE0), part);
}

// Shapes: the distance of a point from the edge, negative if it is inside

double DistanceToPolygon(Point p, const std::vector<Point>& corners)
{
    double nearest = INFINITY;
    bool isInside = false;
    for (size_t i = 0, j = corners.size() - 1; i < corners.size(); j = i++) {
        const Point a = corners[i], b = corners[j];
        const Point edge{ b.x - a.x, b.y - a.y }, toPoint{ p.x - a.x, p.y - a.y };
        const double along = std::clamp(
            (toPoint.x * edge.x + toPoint.y * edge.y) / (edge.x * edge.x + edge.y * edge.y), 0.0, 1.0);
        nearest = std::min(nearest, std::hypot(toPoint.x - edge.x * along, toPoint.y - edge.y * along));
        if ((a.y > p.y) != (b.y > p.y) && p.x < (b.x - a.x) * (p.y - a.y) / (b.y - a.y) + a.x)
            isInside = !isInside;
    }
    return isInside ? -nearest : nearest;
}

double DistanceToBox(Point p, Point size, double radius)
{
    const double x = std::abs(p.x - size.x / 2) - size.x / 2 + radius;
    const double y = std::abs(p.y - size.y / 2) - size.y / 2 + radius;
    return std::hypot(std::max(x, 0.0), std::max(y, 0.0)) + std::min(std::max(x, y), 0.0) - radius;
}

/// A shape with an outline of one pixel.
Color Outlined(double distance, const Color& inside)
{
    return distance > 0 ? kNothing : distance > -1 ? kOutline : inside;
}

// Drawings

/// A plain block, for slider thumbs and dials.
Picture Block(int width, int height, double radius)
{
    return { width, height, [=](Point shape, Point place) {
                const double distance = DistanceToBox(shape, { double(width), double(height) }, radius);
                return Outlined(distance, Face(place.y / std::max(width, height)));
            } };
}

/// A slider thumb with a pointed top.
Picture Thumb(int width, int height)
{
    constexpr double kRadius = 1;
    const double right = width - kRadius, bottom = height - kRadius, shoulder = (width + 1) / 2.0;
    const std::vector<Point> corners{ { width / 2.0, kRadius * 1.2 }, { right, shoulder }, { right, bottom },
        { kRadius, bottom }, { kRadius, shoulder } };
    return { width, height, [=](Point shape, Point place) {
                const double distance = DistanceToPolygon(shape, corners) - kRadius;
                return Outlined(distance, Face(place.y / std::max(width, height)));
            } };
}

/// A piece of a long horizontal bar: its left end, or a part from the middle.
Picture BarPiece(int width, int height, bool isEnd, double radius, Color (*inside)(double part))
{
    const Point whole{ 100, double(height) };
    const double start = isEnd ? 0 : whole.x / 2;
    return { width, height, [=](Point shape, Point) {
                const double distance = DistanceToBox({ shape.x + start, shape.y }, whole, radius);
                return Outlined(distance, inside((shape.y - 1) / (height - 2)));
            } };
}

/// Whether a point is inside an arrow that points down.
bool IsInArrow(Point p, Point topLeft, double width)
{
    const double down = p.y - topLeft.y;
    return down >= 0 && std::abs(p.x - topLeft.x - width / 2) <= width / 2 - down;
}

/// The button at the left end of a scroll bar, with an arrow
Picture ScrollButton(int length, int thickness)
{
    const int arrowWidth = thickness / 4 * 2 + 1;
    const Point topLeft{ (thickness - arrowWidth) / 2.0, double((length - arrowWidth / 2) / 2) };
    const Picture box = BarPiece(length, thickness, true, 1, Face);
    return { length, thickness, [=](Point shape, Point place) {
                if (IsInArrow({ shape.y, length - shape.x }, topLeft, arrowWidth))
                    return kArrow;
                return box.draw(shape, place);
            } };
}

/// The grip on the thumb of a scroll bar
Picture Grip()
{
    return { 7, 5, [](Point shape, Point) { return int(shape.x) % 2 ? kOutline : kNothing; } };
}

Picture Arrow(int width, int height, Point topLeft, double arrowWidth)
{
    return { width, height,
        [=](Point shape, Point) { return IsInArrow(shape, topLeft, arrowWidth) ? kArrow : kNothing; } };
}

/// Three short lines and an arrow: the symbol for a menu.
Picture Flyout()
{
    return { 18, 13, [](Point shape, Point) {
                const int row = int(shape.y);
                const bool isInLine = shape.x >= 2 && shape.x < 9 && (row == 3 || row == 6 || row == 9);
                return isInLine || IsInArrow(shape, { 10, 5 }, 7) ? kArrow : kNothing;
            } };
}

/// Points to the right, and is visible on any grey.
Picture RampArrow()
{
    const std::vector<Point> corners{ { 3, 5 }, { 8, 5 }, { 8, 1.5 }, { 12.5, 6 }, { 8, 10.5 }, { 8, 7 },
        { 3, 7 } };
    return { 16, 12, [=](Point shape, Point) {
                const double distance = DistanceToPolygon(shape, corners);
                return distance > 1 ? kNothing : distance > 0 ? kArrow : Face(0);
            } };
}

/// A circular arrow
Picture Reset()
{
    constexpr Point kCenter{ 8, 9 };
    const std::vector<Point> head{ { 4, 4 }, { 8.5, 0.5 }, { 8.5, 7.5 } };
    return { 16, 16, [=](Point shape, Point) {
                const double x = shape.x - kCenter.x, y = shape.y - kCenter.y;
                const bool isInRing = std::abs(std::hypot(x, y) - 5) < 0.75;
                const bool isInGap = x < 0 && y < 0;
                return (isInRing && !isInGap) || DistanceToPolygon(shape, head) < 0 ? kArrow : kNothing;
            } };
}

// Variants

Picture Pressed(const Picture& picture)
{
    return { picture.width, picture.height, [=](Point shape, Point place) {
                const Color color = picture.draw(shape, place);
                return Blend(color, { 0, 0, 0, color.alpha }, 0.15);
            } };
}

/// Pale, but not transparent.
Picture Unusable(const Picture& picture)
{
    return { picture.width, picture.height, [=](Point shape, Point place) {
                const Color color = picture.draw(shape, place);
                return Blend(color, { kWindow.red, kWindow.green, kWindow.blue, color.alpha }, 0.6);
            } };
}

/// A smaller menu symbol, for the header of a tab.
Picture SmallFlyout()
{
    return { 12, 8, [](Point shape, Point) {
                const int row = int(shape.y);
                const bool isInLine = shape.x < 5 && (row == 1 || row == 3 || row == 5);
                return isInLine || IsInArrow(shape, { 6, 2 }, 5) ? kArrow : kNothing;
            } };
}

/// A minus or plus sign. It is centred in its button if the whole picture is drawn there with the usual
/// offset.
Picture Sign(bool isPlus)
{
    const Point center{ isPlus ? 7.0 : 5.0, 6 };
    return { 13, 13, [=](Point shape, Point) {
                const double x = std::abs(shape.x - center.x), y = std::abs(shape.y - center.y);
                const bool isInSign = (x < 4 && y < 1) || (isPlus && y < 4 && x < 1);
                return isInSign ? kArrow : kNothing;
            } };
}

/// Two flat buttons side by side, without a frame, which is drawn separately.
Picture TwoButtons(int width, int height)
{
    return { width, height, [=](Point shape, Point place) {
                const bool isBetween = int(shape.x) == width / 2 && shape.y >= 4 && shape.y < height - 4;
                return isBetween ? kOutline : Face(place.y / height);
            } };
}

// Tabs. They are drawn over a background of their own colour; the pictures only add the outline. The tabs
// extend below the picture, so the outline is open at the bottom.

enum class Tab { Front, Back, Fill };

constexpr Color kTabOutline = Gray(0x77);
constexpr Color kTabShade{ 0, 0, 0, 0.13 };

/// `isLast` is true in the picture's last row, where a front tab interrupts the line below all the others.
Color TabColor(double distance, Tab kind, bool isLast)
{
    if (distance > 0)
        return kind == Tab::Front && isLast ? Gray(0xFF) : kNothing;
    if (kind == Tab::Fill)
        return Gray(0);
    if (distance > -1)
        return kTabOutline;
    return kind == Tab::Back ? kTabShade : kNothing;
}

/// A part of a wide tab with a steep left side and a sloping right side. `start` is the distance from its
/// left end, or from its right end if negative.
Picture TabPiece(int width, int height, int start, Tab kind)
{
    constexpr double kTabWidth = 200, kRadius = 1.5;
    const double below = height + 4.0;
    const std::vector<Point> corners{ { 4, below }, { 7.5, kRadius }, { kTabWidth - 27, kRadius },
        { kTabWidth - 11, below } };
    const double offset = start < 0 ? kTabWidth + start : start;
    return { width, height, [=](Point shape, Point) {
                const double distance = DistanceToPolygon({ shape.x + offset, shape.y }, corners) - kRadius;
                return TabColor(distance, kind, shape.y > height - 1);
            } };
}

/// The tab around the arrow at the right end of a header
Picture FlyoutTab(Tab kind)
{
    const std::vector<Point> corners{ { 2, 17 }, { 16, 1.5 }, { 60, 1.5 }, { 60, 17 } };
    return { 37, 13, [=](Point shape, Point) {
                return TabColor(DistanceToPolygon(shape, corners) - 1.5, kind, shape.y > 12);
            } };
}

/// A gradient that is stretched to the width of a bar.
Picture Shading(int height, int from, int to)
{
    return { 1, height, [=](Point, Point place) { return Blend(Gray(from), Gray(to), place.y / height); } };
}

Picture IconTab(const Color& inside)
{
    return { 22, 22, [=](Point shape, Point) {
                const double distance = DistanceToBox(shape, { 22, 22 }, 2);
                return distance > 0 ? kNothing : distance > -1 ? kTabOutline : inside;
            } };
}

// Rotating and mirroring

Picture UpsideDown(const Picture& picture)
{
    const double height = picture.height;
    return { picture.width, picture.height, [=](Point shape, Point place) {
                return picture.draw({ shape.x, height - shape.y }, place);
            } };
}

Picture LeftToRight(const Picture& picture)
{
    const double width = picture.width;
    return { picture.width, picture.height, [=](Point shape, Point place) {
                return picture.draw({ width - shape.x, shape.y }, place);
            } };
}

/// The top becomes the left side.
Picture OnItsSide(const Picture& picture)
{
    return { picture.height, picture.width, [=](Point shape, Point place) {
                return picture.draw({ shape.y, shape.x }, place);
            } };
}

// Files

std::vector<uint8_t> Render(const Picture& picture)
{
    constexpr int kFineness = 8;
    std::vector<uint8_t> pixels;
    for (int y = 0; y < picture.height; ++y)
        for (int x = 0; x < picture.width; ++x) {
            Color sum;
            for (int i = 0; i < kFineness * kFineness; ++i) {
                const Point point{ x + (i % kFineness + 0.5) / kFineness,
                    y + (i / kFineness + 0.5) / kFineness };
                const Color color = picture.draw(point, point);
                sum.red += color.red * color.alpha;
                sum.green += color.green * color.alpha;
                sum.blue += color.blue * color.alpha;
                sum.alpha += color.alpha;
            }
            const double opaque = std::max(sum.alpha, 1.0);
            for (const double part : { sum.red / opaque, sum.green / opaque, sum.blue / opaque,
                     sum.alpha / (kFineness * kFineness) })
                pixels.push_back(uint8_t(std::lround(part * 255)));
        }
    return pixels;
}

class Folder {
public:
    Folder(const std::filesystem::path& root, const char* type)
        : fPath(root / type)
    {
        std::filesystem::create_directories(fPath);
    }

    void Write(const std::string& name, const Picture& picture) const
    {
        const std::vector<uint8_t> pixels = Render(picture);
        png_image image{};
        image.version = PNG_IMAGE_VERSION;
        image.width = picture.width;
        image.height = picture.height;
        image.format = PNG_FORMAT_RGBA;
        const std::string file = fPath / (name + ".png");
        if (!png_image_write_to_file(&image, file.c_str(), 0, pixels.data(), 0, nullptr))
            throw std::runtime_error(file + ": " + image.message);
    }

    /// The picture points up. The "*" in the name is replaced with the direction.
    void WriteAllWays(const std::string& name, const Picture& up) const
    {
        const Picture left = OnItsSide(up);
        const struct {
            const char* direction;
            Picture picture;
        } ways[] = { { "Up", up }, { "Dn", UpsideDown(up) }, { "Lf", left }, { "Rt", LeftToRight(left) } };
        for (const auto& way : ways)
            Write(std::string(name).replace(name.find('*'), 1, way.direction), way.picture);
    }

    /// Makes all four ends from the left one. The names are in the order left, right, top, bottom.
    void WriteEnds(const std::array<std::string, 4>& names, const Picture& left) const
    {
        const Picture top = OnItsSide(left);
        Write(names[0], left);
        Write(names[1], LeftToRight(left));
        Write(names[2], top);
        Write(names[3], UpsideDown(top));
    }

    /// Writes the outlines of a tab's pieces, and the filled pieces.
    void WriteTab(const std::string& name, const std::string& grip, int height, Tab kind) const
    {
        const struct {
            const char* part;
            std::string outlineEnd;
            int width;
            int start;
        } pieces[] = { { "Left", grip, 17, 0 }, { "Center", "", 1, 100 }, { "Right", "", 28, -28 } };
        for (const auto& piece : pieces) {
            Write(name + piece.part + piece.outlineEnd, TabPiece(piece.width, height, piece.start, kind));
            Write(name + piece.part + "Fill", TabPiece(piece.width, height, piece.start, Tab::Fill));
        }
    }

    void WriteTrack(const std::string& name, int height, int endWidth, double radius) const
    {
        WriteEnds({ name + "Left", name + "Right", name + "Top", name + "Bottom" },
            BarPiece(endWidth, height, true, radius, Groove));
        const Picture middle = BarPiece(1, height, false, radius, Groove);
        Write(name + "HMid", middle);
        Write(name + "VMid", OnItsSide(middle));
    }

private:
    std::filesystem::path fPath;
};

/// Thumbs look different while they are dragged. Disabled ones still cover their groove.
void MakeThumbs(const std::filesystem::path& root)
{
    const struct {
        const char* type;
        Picture (*change)(const Picture&);
    } looks[] = {
        { "PICn", [](const Picture& picture) { return picture; } },
        { "PICp", Pressed },
        { "PICi", Unusable },
    };
    for (const auto& look : looks) {
        const Folder folder(root, look.type);
        folder.WriteAllWays("Slider*ButtonSm", look.change(Thumb(9, 10)));
        folder.WriteAllWays("Slider*ButtonLg", look.change(Thumb(13, 14)));
        folder.WriteAllWays("Slider2*Button", look.change(Block(9, 16, 1.5)));
        folder.WriteAllWays("Slider3*Button", look.change(Thumb(13, 12)));
        folder.Write("Dial", look.change(Block(36, 36, 18)));
    }
}

/// The buttons and the thumb also have a pressed look.
void MakeScrollbar(const std::filesystem::path& root, const std::string& name, const std::string& track,
    int thickness, int buttonLength)
{
    const std::string across = name + "H_", down = name + "V_";
    const Picture trackPiece = BarPiece(1, thickness, false, 0, Groove);
    const Picture button = ScrollButton(buttonLength, thickness);
    const Picture thumbEnd = BarPiece(3, thickness, true, 1, Face);
    const Picture thumbMiddle = BarPiece(1, thickness, false, 0, Face);

    const Folder normal(root, "PICn");
    normal.Write(across + track, trackPiece);
    normal.Write(down + track, OnItsSide(trackPiece));
    for (const bool isPressed : { false, true }) {
        const Folder folder(root, isPressed ? "PICp" : "PICn");
        const auto look = [&](const Picture& picture) { return isPressed ? Pressed(picture) : picture; };
        folder.WriteEnds(
            { across + "BtnLeft", across + "BtnRight", down + "BtnUp", down + "BtnDown" }, look(button));
        folder.WriteEnds(
            { across + "ThumbLeft", across + "ThumbRight", down + "ThumbTop", down + "ThumbBottom" },
            look(thumbEnd));
        folder.Write(across + "ThumbMid", look(thumbMiddle));
        folder.Write(down + "ThumbMid", OnItsSide(look(thumbMiddle)));
    }
}

void MakePictures(const std::filesystem::path& root)
{
    const Folder plain(root, "PNGf");
    plain.WriteTrack("SliderGroove", 5, 4, 2);
    plain.WriteTrack("Slider2Groove", 4, 1, 1);
    plain.WriteTrack("Slider3Groove", 6, 3, 2);
    plain.Write("SwapAxisR", RampArrow());
    plain.Write("SwapAxisL", LeftToRight(RampArrow()));
    plain.Write("IconTabFillTop", Shading(25, 0xC4, 0xB0));
    plain.Write("IconTabFillTopFront", Shading(25, 0xE6, 0xDD));
    plain.Write("IconTabFillBottom", Shading(25, 0xDD, 0xD0));

    MakeThumbs(root);
    const Folder pictures(root, "PICn");
    pictures.Write("GIXFlyout", Flyout());
    pictures.Write("IconTabFlyout", Arrow(14, 7, { 2, 1 }, 9));
    pictures.Write("PopupDnArrowLg", Arrow(9, 6, { 0, 1 }, 9));
    pictures.Write("PopupDnArrowMd", Arrow(7, 5, { 0, 1 }, 7));
    pictures.Write("ResetCurve", Reset());
    pictures.Write("ZoomMinus", Sign(false));
    pictures.Write("ZoomPlus", Sign(true));
    pictures.Write("ZoomBack", TwoButtons(38, 18));
    pictures.WriteTab("Tb2Front", "NoGrip", 15, Tab::Front);
    pictures.WriteTab("Tb2Back", "", 14, Tab::Back);
    pictures.Write("Tb2FlyoutShape", FlyoutTab(Tab::Front));
    pictures.Write("Tb2FlyoutShapeFill", FlyoutTab(Tab::Fill));
    pictures.Write("Tb2OptionFlyout", SmallFlyout());
    pictures.Write("IconTabBox", IconTab(kNothing));
    Folder(root, "PICp").Write("IconTabBox", IconTab(kTabShade));
    pictures.Write("DialHub", { 3, 3, [](Point shape, Point) {
                                   return DistanceToBox(shape, { 3, 3 }, 1.5) <= 0 ? kArrow : kNothing;
                               } });

    MakeScrollbar(root, "KWT1", "Track", 15, 14);
    pictures.Write("KWT1H_Grip", Grip());
    pictures.Write("KWT1V_Grip", OnItsSide(Grip()));
    MakeScrollbar(root, "SB", "Background", 11, 10);
}

} // namespace

int main(int argc, char** argv)
{
    if (argc != 2) {
        std::cerr << "usage: MakePictures folder\n";
        return 2;
    }
    try {
        MakePictures(argv[1]);
    } catch (const std::exception& error) {
        std::cerr << error.what() << '\n';
        return 1;
    }
    return 0;
}
