using Movaria.Engine.Host;
using Movaria.Engine.Logging;
using Movaria.Engine.Window;
using Movaria.Interface.Rendering;
using Silk.NET.OpenGL;
using SkiaSharp;

namespace Movaria.Interface.Tests;

public sealed class DrawingTests : IDisposable
{
    private const int Width = 640,
        Height = 360;

    private readonly Log _log = new();
    private readonly Display _display;

    public DrawingTests() => _display = OpenOrSkip(_log);

    public void Dispose() => _display.Dispose();

    [Fact]
    public void The_renderer_of_the_world_finds_fresh_state_after_the_interface()
    {
        // Read before anything has touched this context, so these are the values OpenGL starts with.
        var before = ReadState();
        using var renderer = new UiRenderer(_display.Gl, Display.FindFunction);
        var stage = new Stage(new Panel(PanelLook.Glass) { new Button("Text and glass", ButtonKind.Primary).Pin(Anchor.Center) }, 640, 360);
        renderer.Render(stage.Root, 0);
        Assert.True(renderer.RepaintedPixels > 0);
        Assert.Equal(before, ReadState());

        for (var i = 0; i < 200 && renderer.IsRehearsing; i++)
            renderer.Render(stage.Root, 0);
        Assert.Equal(before, ReadState());
    }

    [Fact]
    public void What_the_driver_refuses_is_in_the_log_with_its_place()
    {
        var warnings = new List<string>();
        _log.Written += entry => warnings.Add(entry.Message);
        for (var i = 0; i < 2; i++)
            _display.Gl.BindTexture((TextureTarget)1, 0);
        Assert.Contains(nameof(What_the_driver_refuses_is_in_the_log_with_its_place), Assert.Single(warnings));
    }

    [Fact]
    public void A_still_screen_is_not_painted_again_and_allocates_nothing()
    {
        using var renderer = new UiRenderer(_display.Gl, Display.FindFunction);
        var label = new Label("12").Size(80, 30).Pin(Anchor.TopLeft);
        var stage = new Stage(new Element { new Panel(PanelLook.Glass).Size(200, 100).Pin(Anchor.Center), label }, 640, 360);
        for (var i = 0; i < 200 && renderer.IsRehearsing; i++)
            Frame();
        var before = GC.GetAllocatedBytesForCurrentThread();
        for (var i = 0; i < 50; i++)
            Frame();
        Assert.Equal(0, GC.GetAllocatedBytesForCurrentThread() - before);
        Assert.Equal(0, renderer.RepaintedPixels);

        label.Text = "13";
        Frame();
        Assert.InRange(renderer.RepaintedPixels, 1, 50 * 25);

        void Frame()
        {
            stage.Root.Update(1 / 60f);
            renderer.Render(stage.Root, 0);
        }
    }

    [Fact]
    public void A_picture_in_tiles_shows_neither_seams_nor_holes_at_any_angle()
    {
        using var white = SKSurface.Create(new SKImageInfo(1280, 1280));
        white.Canvas.Clear(SKColors.White);
        using var image = white.Snapshot();
        var picture = new TiledPicture(image);
        using var seen = new SKBitmap(200, 200);
        using var canvas = new SKCanvas(seen);
        for (var painting = 0; painting < 720; painting++)
        {
            canvas.Clear(SKColors.Black);
            canvas.Save();
            canvas.Translate(100.3f, 99.6f);
            canvas.RotateDegrees(painting / 2f);
            canvas.Translate(-213.7f, 411.3f);
            // Each painting brings one more of the four tiles.
            Assert.Equal(painting >= 3, picture.Paint(Painter.For(canvas), SKRect.Create(213.7f - 640, -411.3f - 640, 1280, 1280), 1280));
            canvas.Restore();
            Assert.DoesNotContain(seen.Pixels, pixel => pixel != SKColors.White);
        }
    }

    [Fact]
    public void Repainting_changed_parts_gives_the_same_picture_as_painting_everything()
    {
        using var renderer = new UiRenderer(_display.Gl, Display.FindFunction);
        var stage = new Stage(Controls(), Width, Height);
        var random = new Random(7);
        for (var step = 0; step < 24; step++)
        {
            var at = new SKPoint(random.Next(Width), random.Next(Height));
            stage.Root.Pointers.Move(0, at);
            if (step % 3 == 0)
                stage.Root.Pointers.Wheel(0, at, new SKPoint(0, random.Next(-2, 3)));
            if (step % 4 == 0)
            {
                stage.Root.Pointers.Down(0, at);
                stage.Run(0.03f);
                stage.Root.Pointers.Up(0, at);
            }
            if (step % 5 == 0)
                stage.Key((UiKey)random.Next(8));
            stage.Run(0.05f);
            var partly = Picture(renderer, stage);
            foreach (var layer in stage.Root.Layers)
                layer.Dirty.Add(layer.Content.Bounds);
            Assert.Equal(0, Differences(partly, Picture(renderer, stage)));
        }
    }

    [Fact]
    public void A_list_leaves_the_ring_of_the_focus_whole()
    {
        using var renderer = new UiRenderer(_display.Gl, Display.FindFunction);
        Assert.Equal(0, Differences(WithFocus(new Element()), WithFocus(new ScrollView())));

        byte[] WithFocus(Element list)
        {
            var button = new Button("Drive");
            var stage = new Stage(list.Holding(button).Size(200, 48).Pin(Anchor.Center), Width, Height);
            stage.Root.Focus.Set(button);
            stage.Run(1);
            return Picture(renderer, stage);
        }
    }

    private byte[] Picture(UiRenderer renderer, Stage stage)
    {
        _display.Gl.BindFramebuffer(FramebufferTarget.Framebuffer, 0);
        _display.Gl.ClearColor(0.3f, 0.4f, 0.5f, 1);
        _display.Gl.Clear(ClearBufferMask.ColorBufferBit);
        renderer.Render(stage.Root, 0);
        var pixels = new byte[Width * Height * 4];
        _display.Gl.ReadPixels<byte>(0, 0, Width, Height, PixelFormat.Rgba, PixelType.UnsignedByte, pixels);
        return pixels;
    }

    private static Display OpenOrSkip(Log log)
    {
        try
        {
            return new Display(new GameOptions { Display = DisplayKind.Offscreen, IsScripted = true }, log);
        }
        catch (NoDisplayException missing)
        {
            Assert.Skip($"No OpenGL driver: {missing.Message}");
            throw;
        }
    }

    private static Element Controls() =>
        new Panel(PanelLook.Glass)
        {
            new ScrollView
            {
                new Column(Space.L)
                {
                    new Button("Drive", ButtonKind.Primary, Symbol.Star).High(120),
                    new Button("Back").High(120),
                    new MenuEntry("Free ride", Symbol.Star),
                    new Slider(0, 1, 0.5f),
                    new Toggle(),
                },
            }.Pin(Anchor.Fill, left: Space.Page, top: Space.Page, right: Space.Page, bottom: Space.Page),
        };

    /// <summary>Only clear differences count: under another clip the edge of a curve is sampled anew and may differ a little.</summary>
    private static int Differences(byte[] a, byte[] b)
    {
        var count = 0;
        for (var i = 0; i < a.Length; i++)
            if (Math.Abs(a[i] - b[i]) > 64)
                count++;
        return count;
    }

    private Dictionary<GetPName, int> ReadState()
    {
        GetPName[] names =
        [
            GetPName.CurrentProgram,
            GetPName.VertexArrayBinding,
            GetPName.ArrayBufferBinding,
            GetPName.ActiveTexture,
            GetPName.TextureBinding2D,
            GetPName.Blend,
            GetPName.BlendSrcRgb,
            GetPName.BlendDstRgb,
            GetPName.BlendEquationRgb,
            GetPName.ScissorTest,
            GetPName.StencilTest,
            GetPName.DepthTest,
            GetPName.CullFace,
            GetPName.DepthWritemask,
            GetPName.FrontFace,
            GetPName.UnpackAlignment,
            GetPName.UnpackRowLength,
            GetPName.DrawFramebufferBinding,
            GetPName.SamplerBinding,
        ];
        _display.Gl.BindFramebuffer(FramebufferTarget.Framebuffer, 0);
        return names.ToDictionary(name => name, name => _display.Gl.GetInteger(name));
    }
}
