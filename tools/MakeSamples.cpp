// Renders a room and photographs it five times, two stops apart:
//   MakeSamples FOLDER [RAYS-PER-PIXEL]

#include "Room.h"

#include <exiv2/exiv2.hpp>
#include <jpeglib.h>

#include <algorithm>
#include <atomic>
#include <cstdio>
#include <cstdlib>
#include <iostream>
#include <random>
#include <stdexcept>
#include <string>
#include <thread>

namespace {

constexpr int kWidth = 1200, kHeight = 800;
constexpr float kPi = 3.14159265f;

using Random = std::minstd_rand;

float Chance(Random& random)
{
    return float(random() - 1) / float(Random::max());
}

/// A random direction around a normal. Directions closer to the normal are more likely, as when a matt
/// surface scatters light.
Vec Scattered(Vec normal, Random& random)
{
    const float turn = 2 * kPi * Chance(random), square = Chance(random), radius = std::sqrt(square);
    return Frame::Along(normal).Out(
        { radius * std::cos(turn), radius * std::sin(turn), std::sqrt(1 - square) });
}

Vec InBall(Random& random)
{
    return Unit({ Chance(random) - 0.5f, Chance(random) - 0.5f, Chance(random) - 0.5f })
        * std::cbrt(Chance(random));
}

/// Two numbers from 0 to 1 for each ray of a pixel, evenly distributed over all its rays.
struct Spread {
    float x, y;

    Spread Of(int ray) const { return { Part(x + 0.7548777f * ray), Part(y + 0.5698403f * ray) }; }
    static float Part(float value) { return value - std::floor(value); }
};

/// Traces light from its sources to the surfaces that it hits, and from there to the camera.
class Light {
public:
    Light()
    {
        Random random(1);
        const Window& w = kWindow;
        const float pane = (w.right - w.left) * (w.high - w.low);
        const Vec sun = Unit(kToSun);
        const auto onPane = [&] {
            return Vec{ w.left + (w.right - w.left) * Chance(random),
                w.low + (w.high - w.low) * Chance(random), w.depth };
        };
        Spill(kSunlight * (pane * sun.z), random, [&] { return Ray{ onPane(), sun * -1 }; });
        Spill(Daylight({ 0, 0.3f, 1 }) * (pane * kPi), random, [&] {
            return Ray{ onPane(), Scattered({ 0, 0, -1 }, random) };
        });
        Spill(kBulbGlow * (4 * kPi * kPi * kBulbRadius * kBulbRadius), random, [&] {
            const Vec along = Unit(InBall(random));
            return Ray{ kBulb + along * kBulbRadius, along };
        });
        std::ranges::shuffle(fSpots, random);
    }

    /// `ray` is the index of the ray within its pixel. The rays of a pixel share the work.
    Vec Seen(Ray sight, int ray, Spread spread, Random& random, int mirrors = 0) const
    {
        float distance = 1e9f;
        const Solid* const solid = fRoom.First(sight, distance);
        if (!solid)
            return Outside(sight.along);
        const Vec place = sight.from + sight.along * distance;
        const Surface surface = SurfaceOf(*solid, place);
        Vec normal = solid->Normal(place);
        if (Dot(normal, sight.along) > 0)
            normal = normal * -1;

        Vec seen = surface.glow
            + surface.color * (Direct(place, normal, spread.Of(ray), random) + Indirect(place, normal, ray));
        if (surface.gloss > 0 && mirrors < 2) {
            const float glance = std::pow(1 + Dot(normal, sight.along), 5.f);
            const Vec facet = Unit(normal + InBall(random) * surface.blur);
            const Vec along = sight.along - facet * (2 * Dot(facet, sight.along));
            if (Dot(along, normal) > 0)
                seen = seen
                    + Seen({ place, along }, ray, spread, random, mirrors + 1)
                        * (surface.gloss + (0.7f - surface.gloss) * glance);
        }
        return seen;
    }

private:
    /// A lit spot that illuminates the rest of the room.
    struct Spot {
        Vec place, normal, light;
    };

    /// Emits light in equal parts, and leaves a spot wherever it bounces.
    template <class Source> void Spill(Vec light, Random& random, Source source)
    {
        constexpr float kPart = 0.004f;
        const int count = std::lround((light.x + light.y + light.z) / kPart);
        for (int i = 0; i < count; ++i) {
            Ray ray = source();
            for (Vec part = light * (1.f / count);;) {
                float distance = 1e9f;
                const Solid* const solid = fRoom.First(ray, distance);
                if (!solid)
                    break;
                const Vec place = ray.from + ray.along * distance, color = SurfaceOf(*solid, place).color;
                const float stays = std::max({ color.x, color.y, color.z });
                if (Chance(random) >= stays)
                    break;
                part = part * color * (1 / stays);
                const Vec normal = solid->Normal(place);
                fSpots.push_back({ place, Dot(normal, ray.along) > 0 ? normal * -1 : normal, part });
                ray = { place, Scattered(fSpots.back().normal, random) };
            }
        }
    }

    /// The light that a white matt surface at this place reflects from the spots. Each ray samples some of
    /// them.
    Vec Indirect(Vec place, Vec normal, int ray) const
    {
        constexpr int kAsked = 24;
        Vec sum;
        for (int i = 0; i < kAsked; ++i) {
            const Spot& spot = fSpots[(size_t(ray) * kAsked + i) % fSpots.size()];
            const Vec way = spot.place - place;
            const float square = Dot(way, way), distance = std::sqrt(square);
            const float slants = -Dot(way, spot.normal) * Dot(way, normal) / square;
            // Single spots must not be visible on surfaces close to them.
            if (Dot(way, normal) > 0 && slants > 0
                && !fRoom.Blocked({ place, way * (1 / distance) }, distance * 0.999f))
                sum = sum + spot.light * (slants / std::max(square, 0.3f));
        }
        return sum * (fSpots.size() / (kAsked * kPi * kPi));
    }

    /// The light that a white matt surface at this place reflects from the window, the sun, and the bulb and
    /// shade of the lamp.
    Vec Direct(Vec place, Vec normal, Spread spread, Random& random) const
    {
        const Window& w = kWindow;
        const Vec pane{ w.left + (w.right - w.left) * spread.x, w.low + (w.high - w.low) * spread.y,
            w.depth };
        Vec sum;
        const auto shine = [&](Vec spot, Vec facing, float area, float reach, auto glow) {
            const Vec way = spot - place;
            const float square = Dot(way, way), distance = std::sqrt(square);
            const float slants = -Dot(way, facing) * Dot(way, normal) / square;
            const Vec along = way * (1 / distance);
            if (Dot(way, normal) > 0 && slants > 0 && !fRoom.Blocked({ place, along }, distance * reach))
                sum = sum + glow(along) * (slants * area / (kPi * std::max(square, 0.01f)));
        };
        shine(pane, { 0, 0, -1 }, (w.right - w.left) * (w.high - w.low), 1e9f, Daylight);

        const float turn = 2 * kPi * spread.x, height = 2 * spread.y - 1,
                    radius = 0.17f * (1 - 0.3f * height);
        const Vec out{ std::cos(turn), 0.36f, std::sin(turn) };
        shine(kBulb + Vec{ out.x * radius, 0.14f * height, out.z * radius }, Unit(out),
            2 * kPi * radius * 0.28f, 0.995f, [](Vec) { return kShadeGlow * 0.8f; });

        const Vec sun = Unit(Unit(kToSun) + InBall(random) * 0.006f);
        if (const float slant = Dot(sun, normal); slant > 0 && !fRoom.Blocked({ place, sun }, 1e9f))
            sum = sum + kSunlight * (slant / kPi);

        const Vec bulb = kBulb + InBall(random) * kBulbRadius - place;
        const float square = Dot(bulb, bulb), distance = std::sqrt(square);
        if (const float slant = Dot(bulb, normal) / distance;
            slant > 0 && !fRoom.Blocked({ place, bulb * (1 / distance) }, distance - 2 * kBulbRadius))
            sum = sum + kBulbGlow * (slant * kBulbRadius * kBulbRadius / square);
        return sum;
    }

    const Solids fRoom{ FurnishedRoom() };
    std::vector<Spot> fSpots;
};

/// The light from the room on the camera's sensor, row by row.
std::vector<Vec> Picture(int rays)
{
    const Light light;
    const Vec eye{ 0.5f, 1.38f, -2.2f };
    const Frame camera = Frame::Along(Unit({ -0.13f, 0, 1 }));
    constexpr float kShift = 0.14f; // the lens is shifted down; the camera stays level, and the walls upright
    const float scale = 2 * std::tan(0.41f) / kHeight;
    std::vector<Vec> picture(kWidth * kHeight);
    std::atomic<int> next = 0;
    const auto work = [&] {
        for (int y; (y = next++) < kHeight;) {
            Random random(y + 1);
            random.discard(10);
            for (int x = 0; x < kWidth; ++x) {
                const Spread spread{ Chance(random), Chance(random) };
                Vec sum;
                for (int ray = 0; ray < rays; ++ray) {
                    // The sum of two random numbers has a triangular distribution, which keeps edges smooth.
                    const float right = x + Chance(random) + Chance(random) - kWidth / 2 - 0.5f;
                    const float up = kHeight / 2 - y - Chance(random) - Chance(random) + 0.5f;
                    const Vec along = Unit(camera.Out({ right * scale, up * scale - kShift, 1 }));
                    sum = sum + light.Seen({ eye, along }, ray, spread, random);
                }
                picture[y * kWidth + x] = sum * (1.f / rays);
            }
        }
    };
    std::vector<std::jthread> workers;
    for (unsigned i = 0; i < std::thread::hardware_concurrency(); ++i)
        workers.emplace_back(work);
    workers.clear();
    return picture;
}

/// Simulates the camera: it collects light for a time in seconds, adds noise, and applies a square-root
/// response.
std::vector<uint8_t> Exposed(const std::vector<Vec>& picture, float time)
{
    constexpr float kSensitivity = 48, kElectrons = 9000, kReadNoise = 5;
    std::mt19937 random(1000 * time);
    std::normal_distribution<float> noise;
    std::vector<uint8_t> levels;
    for (const Vec& pixel : picture) {
        for (const float radiance : { pixel.x, pixel.y, pixel.z }) {
            const float electrons = radiance * time * kSensitivity * kElectrons;
            const float counted = electrons + noise(random) * std::sqrt(electrons + kReadNoise * kReadNoise);
            levels.push_back(std::lround(255 * std::sqrt(std::clamp(counted / kElectrons, 0.f, 1.f))));
        }
    }
    return levels;
}

void WriteJpeg(const std::string& path, std::vector<uint8_t> levels)
{
    std::FILE* const file = std::fopen(path.c_str(), "wb");
    if (!file)
        throw std::runtime_error("can't write " + path);
    jpeg_error_mgr errors;
    jpeg_compress_struct jpeg;
    jpeg.err = jpeg_std_error(&errors); // an error ends the program with a message
    jpeg_create_compress(&jpeg);
    jpeg_stdio_dest(&jpeg, file);
    jpeg.image_width = kWidth;
    jpeg.image_height = kHeight;
    jpeg.input_components = 3;
    jpeg.in_color_space = JCS_RGB;
    jpeg_set_defaults(&jpeg);
    jpeg_set_quality(&jpeg, 88, TRUE);
    jpeg.optimize_coding = TRUE;
    jpeg_start_compress(&jpeg, TRUE);
    for (int y = 0; y < kHeight; ++y) {
        uint8_t* row = levels.data() + size_t(y) * kWidth * 3;
        jpeg_write_scanlines(&jpeg, &row, 1);
    }
    jpeg_finish_compress(&jpeg);
    jpeg_destroy_compress(&jpeg);
    if (std::fclose(file) != 0)
        throw std::runtime_error("can't write " + path);
}

void WriteExposure(const std::string& path, Exiv2::URational time)
{
    const auto image = Exiv2::ImageFactory::open(path);
    Exiv2::ExifData& exif = image->exifData();
    exif["Exif.Image.Make"] = "Halden";
    exif["Exif.Image.Model"] = "Halden Obscura 2";
    exif["Exif.Photo.ExposureTime"] = time;
    exif["Exif.Photo.FNumber"] = Exiv2::URational(8, 1);
    exif["Exif.Photo.ISOSpeedRatings"] = uint16_t(100);
    image->writeMetadata();
}

} // namespace

int main(int argc, char** argv)
try {
    if (argc < 2)
        throw std::runtime_error("usage: MakeSamples FOLDER [RAYS-PER-PIXEL]");
    const std::vector<Vec> picture = Picture(argc > 2 ? std::atoi(argv[2]) : 128);
    const Exiv2::URational times[] = { { 1, 400 }, { 1, 100 }, { 1, 25 }, { 4, 25 }, { 16, 25 } };
    int number = 0;
    for (const auto& time : times) {
        const std::string path = std::string(argv[1]) + "/room-" + std::to_string(++number) + ".jpg";
        WriteJpeg(path, Exposed(picture, float(time.first) / time.second));
        WriteExposure(path, time);
    }
    return 0;
} catch (const std::exception& error) {
    std::cerr << error.what() << '\n';
    return 1;
}
