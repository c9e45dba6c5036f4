/*
 * Draws small scenes with a Painter into a surface in memory and reads the pixels back. Tests put
 * objects into the scene, draw, change some fields and draw again. The painter keeps what it has
 * drawn and paints over changed parts only, so what a pixel shows can depend on earlier draws
 * until Forget makes it start afresh. Several tests use this to compare a picture made in parts
 * with one made whole.
 */
#include "platform/host/painter.h"

#include <SDL_image.h>
#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>

#include "platform/random.h"
#include "tools/player/temp_folder.h"

namespace engine {
namespace painter_test {

// Signed channels, so that Shows can subtract two colours without wrapping round.
struct Colour {
  int r, g, b;
};
std::ostream& operator<<(std::ostream& out, const Colour& c) {
  return out << c.r << ' ' << c.g << ' ' << c.b;
}

constexpr Colour kBlack{0, 0, 0}, kRed{255, 0, 0}, kBlue{0, 0, 255}, kGreen{0, 255, 0};

Colour PixelOf(const SDL_Surface& surface, int x, int y) {
  // Steps by the pitch in bytes, as rows may be padded. The cast below needs a surface with 32
  // bits to a pixel.
  const auto* row = static_cast<const Uint8*>(surface.pixels) + y * surface.pitch;
  Uint8 r = 0, g = 0, b = 0;
  SDL_GetRGB(reinterpret_cast<const Uint32*>(row)[x], surface.format, &r, &g, &b);
  return {r, g, b};
}

class PainterTest : public testing::Test {
 protected:
  PainterTest() {
    // The font is found beside the test program, so the tests do not depend on the folder in which
    // they are started.
    const auto program = std::filesystem::read_symlink("/proc/self/exe");
    engine_.assets.fonts["assets/fonts/ptserif"] =
        program.parent_path() / "assets/fonts/ptserif.ttf";
    // A colour in place of a file name gives a plain picture of this size, with nothing to read
    // from disk.
    engine_.assets.pictures["red"] = {{40, 40}, "#ff0000"};
    engine_.assets.pictures["blue"] = {{40, 40}, "#0000ff"};
    engine_.assets.pictures["grey"] = {{40, 40}, "#808080"};
  }

  // The place is relative to the parent, or to the level if there is none. Among objects of the
  // same depth the one attached later lies in front, so the order of calls matters.
  Object& Make(const std::string& name, Kind kind, Point at, const std::string& res = "",
               Object* parent = nullptr) {
    Object& object = engine_.scene.Create(name, kind);
    object.pos_x = at.x;
    object.pos_y = at.y;
    object.res = res;
    object.AttachTo(parent ? *parent : engine_.scene.level());
    return object;
  }
  Object& Plate(const std::string& name, Point at, const std::string& res,
                Object* parent = nullptr) {
    return Make(name, Kind::kSprite, at, res, parent);
  }
  /// A picture file, 30 pixels square, with red corners of 10 and green between them.
  void MakeFrame(const std::string& asset) {
    SDL_Surface* picture = SDL_CreateRGBSurfaceWithFormat(0, 30, 30, 32, SDL_PIXELFORMAT_RGBA32);
    SDL_FillRect(picture, nullptr, SDL_MapRGB(picture->format, 0, 255, 0));
    for (int x : {0, 20}) {
      for (int y : {0, 20}) {
        const SDL_Rect corner{x, y, 10, 10};
        SDL_FillRect(picture, &corner, SDL_MapRGB(picture->format, 255, 0, 0));
      }
    }
    // Write makes an empty file and hands back its path, which the PNG then fills. A failed ASSERT
    // leaves only this function, not the test that called it.
    ASSERT_EQ(IMG_SavePNG(picture, folder_.Write(asset + ".png", "").c_str()), 0);
    SDL_FreeSurface(picture);
    // Nothing scans the folder here, so the size is entered by hand. The asset's name has assets/
    // in front, though the file lies at the top of the folder.
    engine_.assets.pictures["assets/" + asset].size = {30, 30};
  }

  // SDL gathers its drawing commands, and without the flush the surface could still hold the
  // picture before.
  void Draw() {
    painter_.Draw({0, 0, surface_->w, surface_->h});
    SDL_RenderFlush(renderer_.get());
  }
  Colour At(int x, int y) const { return PixelOf(*surface_, x, y); }
  testing::AssertionResult Shows(int x, int y, Colour wanted) const {
    const Colour is = At(x, y);
    const int off =
        std::max({std::abs(is.r - wanted.r), std::abs(is.g - wanted.g), std::abs(is.b - wanted.b)});
    // Allows for rounding: half of 255 may come out as 127 or 128, and scaling may add a little
    // more.
    if (off <= 3) return testing::AssertionSuccess();
    return testing::AssertionFailure() << x << ',' << y << " is " << is << ", not " << wanted;
  }
  /// Pixels of an area that are not black.
  int Lit(const SDL_Rect& area) const {
    int lit = 0;
    for (int y = area.y; y < area.y + area.h; ++y) {
      for (int x = area.x; x < area.x + area.w; ++x) {
        const Colour c = At(x, y);
        // The three channels together must pass 30, so that a faint trace at a soft edge does not
        // count.
        lit += c.r + c.g + c.b > 30;
      }
    }
    return lit;
  }

  // The order of these members matters, since they are destroyed from the last to the first: the
  // painter goes before its renderer, the renderer before its surface, and the folder after the
  // engine that uses it.
  TempFolder folder_;
  Engine engine_{{.assets = folder_.path(), .saves = folder_.path() / "saves"}};
  template <typename T>
  using Owned = std::unique_ptr<T, void (*)(T*)>;
  Owned<SDL_Surface> surface_{
      SDL_CreateRGBSurfaceWithFormat(0, 1024, 768, 32, SDL_PIXELFORMAT_ARGB8888), SDL_FreeSurface};
  Owned<SDL_Renderer> renderer_{SDL_CreateSoftwareRenderer(surface_.get()), SDL_DestroyRenderer};
  Painter painter_{renderer_.get(), engine_};
};

TEST_F(PainterTest, DepthThenOrderOfAttachmentDecideWhatLiesInFront) {
  Object& red = Plate("red", {100, 100}, "red");
  Object& blue = Plate("blue", {100, 100}, "blue");
  Draw();
  EXPECT_TRUE(Shows(100, 100, kBlue));
  red.pos_z = 0.5;
  Draw();
  EXPECT_TRUE(Shows(100, 100, kRed));
  blue.AttachTo(red);  // children lie above their parent
  // Would put it behind red if depth counted between parent and child; it orders siblings only.
  blue.pos_z = -1;
  // The place now counts from red, so zero puts it at 100,100 as before.
  blue.pos_x = blue.pos_y = 0;
  Draw();
  EXPECT_TRUE(Shows(100, 100, kBlue));
}

TEST_F(PainterTest, OnlyWhatHasChangedIsDrawnAgain) {
  const SDL_Rect field{0, 0, 1024, 768}, stain{600, 600, 4, 4};
  Plate("red", {100, 100}, "red");
  Object& blue = Plate("blue", {110, 100}, "blue");
  Draw();
  // False tells that nothing had to be drawn.
  EXPECT_FALSE(painter_.Draw(field));

  // Painted behind the painter's back, far from both plates. As long as it stays, that area has
  // not been drawn again.
  SDL_FillRect(surface_.get(), &stain, SDL_MapRGB(surface_->format, 0, 255, 0));
  // Blue leaves 90 to 130 for 280 to 320, while red covers 80 to 120. So 115 must turn red again
  // and 125 black.
  blue.pos_x = 300;
  Draw();
  EXPECT_TRUE(Shows(115, 100, kRed));
  EXPECT_TRUE(Shows(125, 100, kBlack));
  EXPECT_TRUE(Shows(300, 100, kBlue));
  EXPECT_TRUE(Shows(601, 601, kGreen));
  painter_.Forget();
  Draw();
  EXPECT_TRUE(Shows(601, 601, kBlack));
}

TEST_F(PainterTest, APartThatIsDrawnAgainIsTheSameAsInTheWholePicture) {
  constexpr int kWidth = 61, kHeight = 43;
  Random chance;
  const auto any = [&](double from, double to) { return from + (to - from) * chance.Unit(); };
  SDL_Surface* noise =
      SDL_CreateRGBSurfaceWithFormat(0, kWidth, kHeight, 32, SDL_PIXELFORMAT_RGBA32);
  for (int i = 0; i < kWidth * kHeight; ++i) {
    const SDL_Rect dot{i % kWidth, i / kWidth, 1, 1};
    // The random number fills the lower 24 bits with colour and the top byte is alpha: a third of
    // the dots has 0x50, which is 80 of 255, and lets about two thirds of the background through.
    SDL_FillRect(noise, &dot, Uint32(any(0, 1 << 24)) | (i % 3 ? 0xff000000 : 0x50000000));
  }
  ASSERT_EQ(IMG_SavePNG(noise, folder_.Write("noise.png", "").c_str()), 0);
  SDL_FreeSurface(noise);
  engine_.assets.pictures["assets/noise"].size = {kWidth, kHeight};

  for (int i = 0; i < 24; ++i) {
    const std::string n = std::to_string(i);
    const Point at{any(0, 1024), any(0, 768)};
    Object& group = Make("group" + n, Kind::kGroup, at);
    // Scales below zero mirror the group, and those near zero make it vanishingly thin.
    group.scale_x = any(-6, 6);
    group.scale_y = any(-6, 6);
    // Cropping goes by threes and turning by fours, so groups 0 and 12 are both cropped and
    // turned, and others have one of these or neither.
    group.croprect_on = i % 3 == 0;
    group.croprect_x = group.croprect_y = any(-30, 0);
    group.croprect_w = group.croprect_h = any(20, 60);
    if (i % 4 == 0) group.ang = any(0, 7);
    Plate("noise" + n, {any(-9, 9), 0}, "assets/noise", &group).alp = any(0.5, 1.2);
    Object& frame = Make("frame" + n, Kind::kGrid, at, "assets/noise");
    const double width = any(50, 500), height = any(50, 300);
    // Four rows of four points, row by row: the outer columns are 29 wide and the outer rows 20
    // high, whatever the size between them.
    for (const double y : {0.0, 20.0, height, height + 20}) {
      for (const double x : {0.0, 29.0, width, width + 29}) frame.grid.push_back({x, y});
    }
  }
  Object& spark = Plate("spark", {0, 0}, "blue");
  const auto picture = [&](Painter& painter) {
    // An area with margins, at 944/1024 or about 0.92 of full size, so that edges fall between
    // pixels, where rounding could differ from one drawing to the next.
    painter.Draw({40, 30, 944, 708});
    SDL_RenderFlush(renderer_.get());
    const auto* first = static_cast<const Uint32*>(surface_->pixels);
    // Copied in one run, which works because rows of 1024 pixels with 4 bytes each have no
    // padding.
    return std::vector(first, first + surface_->w * surface_->h);
  };
  // The order is what makes this a test: the picture in parts goes over what the last call left,
  // and only then does Forget force the whole one. Moving the spark gives the first of them
  // something to repaint.
  const auto compare = [&](Painter& painter) {
    spark.pos_x = any(0, 1024);
    spark.pos_y = any(0, 768);
    spark.scale_x = any(0.1, 3);
    const auto parts = picture(painter);
    painter.Forget();
    const auto whole = picture(painter);
    // Equal pictures give the position past the last pixel, which is the size. Otherwise this is
    // the first pixel that differs, and the message turns it into x and y.
    const auto differs = std::ranges::mismatch(parts, whole).in1 - parts.begin();
    EXPECT_EQ(differs, std::ssize(parts)) << "at " << differs % 1024 << ',' << differs / 1024;
  };
  for (int i = 0; i < 12; ++i) {  // what has just come is scaled as it is drawn
    Painter fresh(renderer_.get(), engine_);
    picture(fresh);
    for (int j = 0; j < 3; ++j) compare(fresh);
  }
  // Ten drawings first, so that the pictures are no longer new to this painter as they are in the
  // loop above.
  for (int i = 0; i < 10; ++i) picture(painter_);
  for (int i = 0; i < 30; ++i) compare(painter_);
}

TEST_F(PainterTest, WhatStandsAtAnAngleHasSoftEdgesAndNoSeams) {
  MakeFrame("frame");
  const double shift = 50 * std::sqrt(0.5);  // from the middle to the upper edge, both ways
  // The frame is 200 by 100, so its upper edge lies 50 from its centre. Turned by an eighth, that
  // is 35.36 both ways, and the middle of the edge falls on 300.5,300.5, the centre of pixel
  // 300,300.
  Object& frame = Make("frame", Kind::kGrid, {300.5 + shift, 300.5 + shift}, "assets/frame");
  frame.ang = std::acos(-1) / 4;
  for (double y : {-50, -40, 40, 50}) {
    for (double x : {-100, -90, 90, 100}) frame.grid.push_back({x, y});
  }
  for (int i : {0, 1}) {  // tiles side by side, after a quarter turn
    // Tiles 30 wide meet at 615.3, inside pixel 615, to which both must contribute without letting
    // the background through.
    Plate("tile" + std::to_string(i), {600.3 + 30 * i, 100}, "assets/frame").ang = std::acos(0);
  }
  Object& spark = Plate("spark", {0, 0}, "blue");
  // The spark crosses the frame from 200,180 to 464,420, so its soft edges and inner borders are
  // repainted piece by piece.
  for (int i = 0; i < 25; ++i) {
    spark.pos_x = 200 + 11 * i;
    spark.pos_y = 180 + 10 * i;
    Draw();
  }
  const Owned<SDL_Surface> parts{SDL_DuplicateSurface(surface_.get()), SDL_FreeSurface};
  painter_.Forget();
  Draw();
  Transform inside;
  ASSERT_TRUE(frame.World().Invert(inside));
  int differ = 0, dark = 0;
  for (int y = 0; y < 768; ++y) {
    for (int x = 0; x < 1024; ++x) {
      const Colour c = At(x, y), before = PixelOf(*parts, x, y);
      differ += c.r != before.r || c.g != before.g || c.b != before.b;
      // Takes the centre of the pixel back into the frame's own measure, in which it is upright
      // and reaches from -100 to 100 and -50 to 50.
      const Point p = inside({x + 0.5, y + 0.5});
      // The outermost unit is left out, as the edge is soft there. Inside, pure red, green or blue
      // adds up to 255, and so does a blend of them; a smaller sum means that black shines through
      // a seam.
      dark += std::abs(p.x) < 99 && std::abs(p.y) < 49 && c.r + c.g + c.b < 250;
    }
  }
  EXPECT_EQ(differ, 0);
  EXPECT_EQ(dark, 0);
  EXPECT_TRUE(Shows(615, 100, kGreen));
  // These pixels have their centres on the upper edge, so the frame covers half of each: 128 of
  // 255.
  for (int i = -50; i <= 50; ++i) EXPECT_TRUE(Shows(300 + i, 300 - i, {0, 128, 0}));
}

TEST_F(PainterTest, APreparedPictureIsRightHoweverFarItsReadingHasCome) {
  MakeFrame("place/frame");
  // Waits in milliseconds, meant to meet the reading at different stages. Each round has a painter
  // of its own, so that it does not start with what an earlier round has read.
  for (const int wait : {0, 1, 30}) {
    Painter painter(renderer_.get(), engine_);
    Object& frame = Plate("frame", {100, 100}, "assets/place/frame");
    engine_.Tell("Command_Place_Prepare", {{"object", "frame"}});
    SDL_Delay(wait);
    painter.Draw({0, 0, 1024, 768});
    SDL_RenderFlush(renderer_.get());
    EXPECT_TRUE(Shows(100, 100, kGreen));
    // The plate covers 85 to 115, and its red corners reach to 95.
    EXPECT_TRUE(Shows(89, 89, kRed));
    frame.Delete();
  }
}

TEST_F(PainterTest, APictureThatHasGrownGetsSharp) {
  const std::string asset = "assets/frame";
  MakeFrame("frame");
  // Half the width of the file, so the picture is first wanted at 15 and later at 30.
  engine_.assets.pictures[asset].size = {15, 15};
  Textures textures(renderer_.get(), engine_);
  ASSERT_EQ(textures.Picture(asset, 15).w, 15);
  // Asks for the picture and tidies by turns until there is a texture, since the first request may
  // come back without one.
  const auto still = [&] {
    while (!textures.StillPicture(asset, 30, 30).image.texture) textures.Tidy();
    return textures.StillPicture(asset, 30, 30).image.texture;
  };
  still();
  textures.ExpectNothing();
  // Waits up to ten seconds, but goes on as soon as the picture is 30 wide. It is asked for in
  // each round, so that it stays in demand.
  for (int tries = 0; tries < 1000 && textures.Picture(asset, 30).w < 30; ++tries) {
    SDL_Delay(10);
    textures.StillPicture(asset, 30, 30);
    textures.Tidy();
  }
  const SDL_Rect whole{0, 0, 30, 30};
  SDL_RenderCopy(renderer_.get(), still(), nullptr, &whole);
  SDL_RenderFlush(renderer_.get());
  // Pixels 9 and 10 lie on the two sides of the corner's border. A picture stretched from 15 wide
  // would mix their colours.
  EXPECT_TRUE(Shows(9, 5, kRed));
  EXPECT_TRUE(Shows(10, 5, kGreen));
}

TEST_F(PainterTest, ColourAlphaAndVisibilityAreInherited) {
  Object& room = Make("room", Kind::kGroup, {100, 100});
  Plate("plate", {0, 0}, "red", &room);
  room.alp = 0.5;
  Draw();
  EXPECT_TRUE(Shows(100, 100, {128, 0, 0}));
  room.color_r = 0.5;
  Draw();
  // Both factors apply to the plate: 255 times 0.5 for alpha and 0.5 for the colour is 64.
  EXPECT_TRUE(Shows(100, 100, {64, 0, 0}));
  room.color_r = 0;  // a black room
  Draw();
  EXPECT_TRUE(Shows(100, 100, kBlack));
  room.color_r = room.alp = 1;
  room.visible = false;
  Draw();
  EXPECT_TRUE(Shows(100, 100, kBlack));
}

TEST_F(PainterTest, AdditivePicturesLightUpWhatLiesBehind) {
  Plate("below", {100, 100}, "grey");
  Plate("above", {100, 100}, "blue").blendmode = 2;
  Draw();
  // Blue is added to the grey, channel by channel: 128 stays in red and green, and blue stops at
  // 255.
  EXPECT_TRUE(Shows(100, 100, {128, 128, 255}));
}

TEST_F(PainterTest, CropRectanglesCutTheSubtreeTurnedAndScaled) {
  Object& window = Make("window", Kind::kGroup, {200, 200});
  window.croprect_on = true;
  // Measured from the group's own place, so the window shows 190 to 210 of a plate that is 400
  // wide.
  window.croprect_x = window.croprect_y = -10;
  window.croprect_w = window.croprect_h = 20;
  Plate("wide", {0, 0}, "red", &window).scale_x = 10;
  Draw();
  EXPECT_TRUE(Shows(205, 200, kRed));
  EXPECT_TRUE(Shows(215, 200, kBlack));
  window.ang = std::acos(-1) / 4;  // now a diamond, 28 wide
  // The cropped square is now 40 wide, and as a diamond it reaches 28 from its centre along each
  // axis. So 225,200 is inside, while 218,218 is outside, though an upright square would hold it.
  window.scale_x = window.scale_y = 2;
  Draw();
  EXPECT_TRUE(Shows(225, 200, kRed));
  EXPECT_TRUE(Shows(218, 218, kBlack));
  MakeFrame("upright");
  // Turned back against its parent, the picture stands upright and would show a red corner at
  // 218,218, but the crop still follows the window's angle.
  Plate("upright", {0, 0}, "assets/upright", &window).ang = -window.ang;
  Draw();
  EXPECT_TRUE(Shows(200, 200, kGreen));
  EXPECT_TRUE(Shows(218, 218, kBlack));
}

TEST_F(PainterTest, WhatSomethingOpaqueHidesIsNotDrawn) {
  MakeFrame("frame");
  Plate("behind", {100, 100}, "assets/frame");
  Object& window = Make("window", Kind::kGroup, {800, 100});
  window.croprect_on = true;
  window.croprect_w = window.croprect_h = 20;
  for (const char* pane : {"pane_1", "pane_2"}) Plate(pane, {0, 0}, "red", &window);
  Object& wall = Plate("wall", {512, 384}, "blue");
  wall.width = 1024;
  wall.height = 768;
  Object& above = Plate("above", {100, 300}, "assets/frame");
  Draw();
  // The wall and the plate above it. The frame behind and both panes are covered completely and
  // cost no call.
  EXPECT_EQ(engine_.machine.draw_calls, 2);
  EXPECT_TRUE(Shows(100, 100, kBlue));
  EXPECT_TRUE(Shows(100, 300, kGreen));
  above.pos_x = 150;  // the window lies beside all that changes now
  Draw();
  EXPECT_TRUE(Shows(100, 300, kBlue));
  EXPECT_TRUE(Shows(150, 300, kGreen));
  wall.alp = 0.5;
  Draw();
  // A wall that is no longer opaque must bring back what it hid: half of the green frame under
  // half of the blue.
  EXPECT_TRUE(Shows(100, 100, {0, 128, 128}));
  wall.alp = 1;
  // The left edge moves from 0 to 110, which uncovers the middle of the frame at 100 but not the
  // point at 120.
  wall.pos_x += 110;
  Draw();
  EXPECT_TRUE(Shows(100, 100, kGreen));
  EXPECT_TRUE(Shows(120, 300, kBlue));
}

TEST_F(PainterTest, FilmsStayWholeWhileTheCameraMoves) {
  constexpr int kWidth = 2048;
  SDL_Surface* picture =
      SDL_CreateRGBSurfaceWithFormat(0, kWidth, 1000, 32, SDL_PIXELFORMAT_RGBA32);
  // Red on the left and blue on the right, so the border between the halves shows where the camera
  // is.
  const SDL_Rect right{kWidth / 2, 0, kWidth / 2, 1000};
  SDL_FillRect(picture, nullptr, SDL_MapRGB(picture->format, 255, 0, 0));
  SDL_FillRect(picture, &right, SDL_MapRGB(picture->format, 0, 0, 255));
  ASSERT_EQ(IMG_SavePNG(picture, folder_.Write("wide.png", "").c_str()), 0);
  SDL_FreeSurface(picture);
  engine_.assets.pictures["assets/wide"].size = {1366, 768};
  engine_.assets.videos["vid"] = {.seconds = 10,
                                  .size = {1366, 768},
                                  .shots = {{.picture = "assets/wide",
                                             .seconds = 10,
                                             .from_x = 40,
                                             .to_x = -30,
                                             .to_y = -10,
                                             .to_zoom = 1.06}}};
  Object& film = Make("vid", Kind::kVideo, {512, 384}, "vid");
  // Ten seconds at 60 frames each, in steps of 11 so that many different fractions of the movement
  // are met.
  for (film.frame = 0; film.frame < 600; film.frame += 11) {
    Draw();
    // Rows close to the top and bottom would show black if the film left a strip bare. At the end
    // the zoom adds 23 on each side, more than the 10 by which the film moves.
    for (const int y : {1, 200, 700, 766}) {
      EXPECT_TRUE(Shows(2, y, kRed)) << film.frame;
      // The border of the halves wanders from about 552 to about 482, so 480 stays red and 560
      // blue throughout.
      EXPECT_TRUE(Shows(480, y, kRed)) << film.frame;
      EXPECT_TRUE(Shows(560, y, kBlue)) << film.frame;
      EXPECT_TRUE(Shows(1022, y, kBlue)) << film.frame;
    }
  }
}

TEST_F(PainterTest, LargePicturesCanBeTurned) {
  MakeFrame("frame");
  Object& film = Plate("film", {512, 384}, "assets/frame");
  // A thousand times the size of its file, with only a small part on the screen. The middle third
  // is green and 10000 wide, so the centre is green at this slight angle too.
  film.width = film.height = 30000;
  film.ang = 0.01;
  Draw();
  EXPECT_TRUE(Shows(512, 384, kGreen));
}

TEST_F(PainterTest, LargePicturesCanBeMirrored) {
  // Red in its left top quarter, and so large that pixels times texels overflow.
  constexpr int kSide = 2000;
  const Owned<SDL_Surface> picture{
      SDL_CreateRGBSurfaceWithFormat(0, kSide, kSide, 32, SDL_PIXELFORMAT_RGBA32), SDL_FreeSurface};
  const SDL_Rect quarter{0, 0, kSide / 2, kSide / 2};
  SDL_FillRect(picture.get(), nullptr, SDL_MapRGB(picture->format, 0, 255, 0));
  SDL_FillRect(picture.get(), &quarter, SDL_MapRGB(picture->format, 255, 0, 0));
  ASSERT_EQ(IMG_SavePNG(picture.get(), folder_.Write("large.png", "").c_str()), 0);
  engine_.assets.pictures["assets/large"].size = {1024, 768};

  Object& behind = Plate("behind", {512, 384}, "red");  // between triangles it is seen
  behind.width = 1024;
  behind.height = 768;
  Object& large = Plate("large", {512, 384}, "assets/large");
  // The signs of the two scales: mirrored across, mirrored down, and both.
  for (const auto& [x, y] : {std::pair{-1, 1}, {1, -1}, {-1, -1}}) {
    large.scale_x = 1.1 * x;
    large.scale_y = 1.1 * y;
    Draw();
    // The red quarter changes sides with the signs. With x = -1 and y = 1 it is looked for at
    // 712,184, to the right and above the middle.
    EXPECT_TRUE(Shows(512 - 200 * x, 384 - 200 * y, kRed));
    EXPECT_TRUE(Shows(512 + 200 * x, 384 - 200 * y, kGreen));
    EXPECT_TRUE(Shows(512 - 200 * x, 384 + 200 * y, kGreen));
    EXPECT_EQ(Lit({0, 0, 1024, 768}), 1024 * 768);
  }
}

TEST_F(PainterTest, BakedSubtreesFadeAsOnePicture) {
  Object& group = Make("group", Kind::kGroup, {100, 100});
  Plate("red", {0, 0}, "red", &group);
  Plate("blue", {20, 0}, "blue", &group);
  group.alp = 0.5;
  Draw();
  // Each plate fades by itself: red comes to 128, and half of that remains under the half of blue.
  EXPECT_TRUE(Shows(110, 100, {64, 0, 128}));  // red shines through
  group.bake = true;
  Draw();
  Draw();
  // Blue hides red before the group fades, so no red is left where the plates overlap.
  EXPECT_TRUE(Shows(110, 100, {0, 0, 128}));
  EXPECT_TRUE(Shows(90, 100, {128, 0, 0}));
}

TEST_F(PainterTest, FramesKeepTheirCorners) {
  MakeFrame("frame");
  Object& grid = Make("grid", Kind::kGrid, {300, 300}, "assets/frame");
  for (double y : {-50, -40, 40, 50}) {
    for (double x : {-100, -90, 90, 100}) grid.grid.push_back({x, y});
  }
  Draw();
  // Five units inside the outer edges at 200 and 400, 250 and 350. The corners keep their 10
  // units, so 215 is already in the stretched green part.
  for (int x : {205, 395}) {
    for (int y : {255, 345}) EXPECT_TRUE(Shows(x, y, kRed));
  }
  EXPECT_TRUE(Shows(215, 255, kGreen));
  EXPECT_TRUE(Shows(205, 300, kGreen));
  EXPECT_TRUE(Shows(405, 300, kBlack));

  grid.grid.clear();  // as small as it gets: corners only
  // The inner lines coincide, so the middle parts have no size at all and the four corners meet at
  // 300,300. The frame then ends at 310.
  for (double y : {-10, 0, 0, 10}) {
    for (double x : {-10, 0, 0, 10}) grid.grid.push_back({x, y});
  }
  Draw();
  EXPECT_TRUE(Shows(305, 305, kRed));
  EXPECT_TRUE(Shows(315, 300, kBlack));
}

TEST_F(PainterTest, FramesHaveNoGapsInWindowsOfAnySize) {
  MakeFrame("frame");
  Object& grid = Make("grid", Kind::kGrid, {512, 384}, "assets/frame");
  for (double y : {-300, -290, 290, 300}) {
    for (double x : {-400, -390, 390, 400}) grid.grid.push_back({x, y});
  }
  for (int w = 700; w <= 1024; w += 9) {
    painter_.Draw({0, 0, w, w * 3 / 4});
    SDL_RenderFlush(renderer_.get());
    const double scale = w / 1024.0;
    // The frame covers 112 to 912 and 84 to 684. This area stays 2 units inside it, so that
    // rounding at the edge does not matter and each black pixel is a gap.
    const SDL_Rect frame{int(114 * scale), int(86 * scale), int(796 * scale), int(596 * scale)};
    EXPECT_EQ(Lit(frame), frame.w * frame.h) << w;
  }
}

TEST_F(PainterTest, APictureThatKeepsItsSizeGoesOnLookingTheSame) {
  SDL_Surface* picture = SDL_CreateRGBSurfaceWithFormat(0, 60, 60, 32, SDL_PIXELFORMAT_RGBA32);
  // The file is 60 wide and shown at 100, so this part covers 50 to 90 across and 20 to 80 down:
  // from the flag's centre to 40 right of it, and from 170 to 230 on the screen.
  const SDL_Rect filled{30, 12, 24, 36};
  SDL_FillRect(picture, &filled, SDL_MapRGB(picture->format, 255, 128, 0));
  ASSERT_EQ(IMG_SavePNG(picture, folder_.Write("flag.png", "").c_str()), 0);
  SDL_FreeSurface(picture);
  engine_.assets.pictures["assets/flag"].size = {100, 100};
  Object& flag = Plate("flag", {200, 200}, "assets/flag");
  flag.alp = 0.5;
  // Moves by whole pixels, so the look may not change between frames, even if the painter goes
  // over to a copy scaled beforehand.
  for (int frame = 0; frame < 30; ++frame) {
    flag.pos_x += 1;
    Draw();
    const int x = int(flag.pos_x);
    for (const auto& [right, y] : {std::pair{3, 173}, {36, 226}}) {
      EXPECT_TRUE(Shows(x + right, y, {128, 64, 0})) << frame;
    }
    // All that is lit in and around the flag must lie within 2 pixels of the filled part, so no
    // colour may bleed into the clear rest.
    EXPECT_EQ(Lit({x - 60, 140, 120, 120}), Lit({x - 2, 168, 44, 64})) << frame;
  }
}

TEST_F(PainterTest, AnimationsAndStoryboardsGoFromPictureToPicture) {
  MakeFrame("one");
  Animation& animation = engine_.assets.animations["anm"];
  animation.size = {30, 30};
  animation.functions["open"] = {.frames = 60, .pictures = {"red", "blue"}};
  engine_.assets.videos["vid"] = {.seconds = 4,
                                  .size = {30, 30},
                                  .shots = {{.picture = "red", .seconds = 2},
                                            {.picture = "assets/one", .seconds = 2, .fade = 1}}};
  Object& video = Make("vid", Kind::kVideo, {100, 100}, "vid");
  Make("anm", Kind::kAnim, {200, 100}, "anm").Show("open", 0);
  Draw();
  EXPECT_TRUE(Shows(200, 100, kRed));
  EXPECT_TRUE(Shows(100, 100, kRed));
  // Far beyond the 60 frames: without a loop the animation stays on its last picture.
  engine_.scene["anm"].Show("open", 999);
  // The second shot begins at 2 seconds and fades in for 1, so at 2.5 each picture has half.
  video.frame = 2.5 * 60;  // half way in the fade
  Draw();
  EXPECT_TRUE(Shows(200, 100, kBlue));
  EXPECT_TRUE(Shows(100, 100, {128, 128, 0}));
  video.frame = 4 * 60;
  animation.functions["open"].loop = true;
  // One frame past the end of 60 is the beginning again, which is red. The check asks for more
  // than 200 only, so a slight blend would pass.
  engine_.scene["anm"].frame = 61;  // a loop begins again
  Draw();
  EXPECT_TRUE(Shows(100, 100, kGreen));
  EXPECT_GT(At(200, 100).r, 200);
}

TEST_F(PainterTest, OnePoseGivesWayToTheOtherInAMomentAndNothingShinesThrough) {
  // Red fills columns 0 to 20 of the first pose and blue 10 to 30 of the second. Around the cat's
  // centre they overlap, while pixel 90 belongs to the first alone.
  for (const auto& [asset, left, colour] :
       {std::tuple{"crouches", 0, 255u}, {"leaps", 10, 255u << 16}}) {
    const Owned<SDL_Surface> picture{
        SDL_CreateRGBSurfaceWithFormat(0, 30, 30, 32, SDL_PIXELFORMAT_RGBA32), SDL_FreeSurface};
    const SDL_Rect body{left, 0, 20, 30};
    SDL_FillRect(picture.get(), &body, 255u << 24 | colour);
    ASSERT_EQ(IMG_SavePNG(picture.get(), folder_.Write(std::string(asset) + ".png", "").c_str()),
              0);
    engine_.assets.pictures["assets/" + std::string(asset)].size = {30, 30};
  }
  Animation& animation = engine_.assets.animations["cat"];
  animation.size = {30, 30};
  animation.functions["jump"] = {.frames = 120, .pictures = {"assets/crouches", "assets/leaps"}};
  engine_.assets.pictures["wall"] = {{200, 200}, "#00ff00"};
  Plate("wall", {100, 100}, "wall");
  Object& cat = Make("cat", Kind::kAnim, {100, 100}, "cat");
  int between = 0;
  for (int frame = 0; frame <= 120; ++frame) {
    cat.Show("jump", frame);
    cat.alp = 1;
    Draw();
    // The green wall must stay hidden where both poses are solid. A plain crossfade would let a
    // quarter of it through half way, about 64.
    EXPECT_EQ(At(100, 100).g, 0) << frame;
    // Counts the frames in which the first pose is partly gone: there must be some, but at most 8
    // of the 121.
    between += !Shows(90, 100, kRed) && !Shows(90, 100, kGreen);
    cat.alp = 0.5;
    Draw();
    // A cat at half alpha lets half of the wall through, also while the poses change.
    EXPECT_NEAR(At(100, 100).g, 128, 2) << frame;
  }
  EXPECT_GT(between, 0);
  EXPECT_LT(between, 9);
}

TEST_F(PainterTest, TextsAppearInTheirColoursWhereTheyAreMeasured) {
  Object& text = Make("txt", Kind::kText, {300, 300});
  text.disprawtext = true;
  text.text = "HHHH";
  text.fontsize = 40;
  text.fontcolor_g = text.fontcolor_b = 0;
  // Zero makes the text begin at its place and run to the right, while it stays centred on its
  // height, as the area below assumes.
  text.align = 0;
  Draw();
  const Size size = text.DrawnSize();
  const SDL_Rect area{300, int(300 - size.h / 2), int(size.w), int(size.h)};
  EXPECT_GT(Lit(area), 400);
  // With the same count for the whole screen and the measured area, nothing is drawn outside the
  // measure.
  EXPECT_EQ(Lit({0, 0, 1024, 768}), Lit(area));
  bool red = false;
  for (int x = area.x; x < area.x + area.w; ++x) red = red || Shows(x, 300, kRed);
  EXPECT_TRUE(red);
}

TEST_F(PainterTest, TextsAreAsWideAsMeasuredInWindowsOfAnySize) {
  Object& text = Make("txt", Kind::kText, {12, 300});
  text.disprawtext = true;
  text.text = std::string(60, 'H');
  text.align = 0;
  for (int w = 600; w <= 1024; w += 7) {
    painter_.Draw({0, 0, w, w * 3 / 4});
    SDL_RenderFlush(renderer_.get());
    // The right end in pixels of this window: the measure is in units of a field 1024 wide. Ink
    // must come within the last 4 pixels before it, and none from 2 pixels after it.
    const int end = int((12 + text.DrawnSize().w) * w / 1024);
    EXPECT_GT(Lit({end - 4, 0, 4, 768}), 0) << w;
    EXPECT_EQ(Lit({end + 2, 0, 1022 - end, 768}), 0) << w;
  }
}

TEST_F(PainterTest, ATextThatIsBeingWrittenStandsWhereItWillInTheEnd) {
  Object& text = Make("txt", Kind::kText, {500, 300});
  text.disprawtext = true;
  text.text = "HHH HHHH HHH";
  text.max_width = 150;
  // Makes sure that the text breaks into lines, since a word that jumps to the next line while it
  // is written is the case in question.
  ASSERT_GT(text.DrawnSize().h, 2 * text.fontsize);
  const SDL_Rect field{0, 0, 1024, 768};
  Draw();
  const int all = Lit(field);
  const Owned<SDL_Surface> whole{SDL_DuplicateSurface(surface_.get()), SDL_FreeSurface};
  int before = 0;
  // The drawing above, made before letters was set, shows the whole text and serves as the measure
  // for each step.
  for (text.letters = 1; text.letters <= 11; ++text.letters) {
    Draw();
    int seen = 0, moved = 0;
    for (int y = 250; y < 350; ++y) {
      for (int x = 400; x < 600; ++x) {
        const int now = At(x, y).r;
        // For white or grey text this is the limit that Lit uses, a sum above 30, so the last
        // count can be compared with all.
        seen += now > 10;
        moved += now > 10 && std::abs(now - PixelOf(*whole, x, y).r) > 10;
      }
    }
    EXPECT_EQ(moved, 0) << text.letters;
    EXPECT_GE(seen, before) << text.letters;
    before = seen;
  }
  EXPECT_EQ(before, all);
}

TEST_F(PainterTest, ParticlesStartInTheMaskAndEndAfterTheirLife) {
  // 200 a second that live half a second make about 100 at a time.
  engine_.assets.particles["dust"] = {.rate = 200, .life = 0.5, .speed = 0, .size = 4};
  // Invisible, yet its shape still says where particles start. It covers 480 to 520, and the area
  // below leaves 5 more on each side for their size.
  Plate("mask", {500, 500}, "red").visible = false;
  Object& emitter = Make("fx", Kind::kEmitter, {100, 100}, "dust");
  emitter.mask = "mask";
  emitter.StartEmitter();
  const auto wait = [&](double seconds) {
    // Advances the engine's time in steps of a sixtieth without really waiting.
    for (double t = 0; t < seconds; t += 1.0 / 60) engine_.Update(1.0 / 60);
    Draw();
  };
  wait(0.5);
  const SDL_Rect around_mask{475, 475, 50, 50};
  EXPECT_GT(Lit(around_mask), 100);
  EXPECT_EQ(Lit({0, 0, 1024, 768}), Lit(around_mask));
  emitter.StopEmitter();
  // Stopping ends only the supply: after 0.2 seconds some are left, and after 0.6 even the
  // youngest has outlived its 0.5.
  wait(0.2);
  EXPECT_GT(Lit(around_mask), 0);
  wait(0.4);
  EXPECT_EQ(Lit(around_mask), 0);
}

TEST_F(PainterTest, StandInsShowWhatThePictureOfAPlaceWouldShow) {
  MakeFrame("back");
  Object& room = Make("rm_yard", Kind::kGroup, {0, 0});
  room.Set("sort", "room");
  Object& gate = Make("grm_yard_hall", Kind::kGroup, {100, 300}, "", &room);
  gate.Set("sort", "gate");
  gate.width = gate.height = 100;
  Object& thing = Make("spr_yard_box", Kind::kSprite, {300, 300}, "", &room);
  thing.width = thing.height = 100;
  const SDL_Rect at_gate{50, 250, 100, 100}, at_thing{250, 250, 100, 100};
  Draw();
  EXPECT_GT(Lit({0, 0, 1024, 768}), 700000);  // a place of its own
  room.res = "assets/back";                   // a real picture, though it only covers a corner
  Draw();
  // With a picture for the room the gate is no longer painted, but the thing, which has no picture
  // of its own, still is.
  EXPECT_EQ(Lit(at_gate), 0);
  EXPECT_GT(Lit(at_thing), 3000);
}

TEST_F(PainterTest, PicturesAreSavedAsWideAsTheScreen) {
  Plate("plate", {100, 100}, "red");
  engine_.scene.SetWidth(1366);
  const std::string file = folder_.path() / "screen.png";
  ASSERT_TRUE(SavePicture(engine_, file));
  const Owned<SDL_Surface> loaded(IMG_Load(file.c_str()), SDL_FreeSurface);
  ASSERT_TRUE(loaded);
  EXPECT_EQ(loaded->w, 1366);
  EXPECT_EQ(loaded->h, 768);
  // Converted because PixelOf reads 32 bits to a pixel, and a loaded PNG may have another format.
  const Owned<SDL_Surface> saved(
      SDL_ConvertSurfaceFormat(loaded.get(), SDL_PIXELFORMAT_ARGB8888, 0), SDL_FreeSurface);
  EXPECT_EQ(PixelOf(*saved, 271, 100).r, 255);  // the field begins 171 from the left
  EXPECT_EQ(PixelOf(*saved, 100, 100).r, 0);
  // A folder that does not exist must give false and not an exception.
  EXPECT_FALSE(SavePicture(engine_, folder_.path() / "nowhere/screen.png"));
}

}  // namespace painter_test
}  // namespace engine
