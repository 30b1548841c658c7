using SkiaSharp;

namespace Movaria.Interface.Tests;

public class LayoutTests
{
    [Theory]
    [InlineData(1280, 720, 1280, 720, 1)]
    [InlineData(2560, 1080, 1706.67f, 720, 1.5f)]
    [InlineData(1024, 768, 1280, 960, 0.8f)]
    public void Every_window_offers_at_least_the_designed_size(int width, int height, float unitsWide, float unitsHigh, float scale)
    {
        var root = new UiRoot();
        root.Resize(width, height);
        Assert.Equal((unitsWide, unitsHigh, scale), (MathF.Round(root.Size.Width, 2), MathF.Round(root.Size.Height, 2), root.Scale));
    }

    public static TheoryData<Anchor, SKRect> Anchored =>
        new()
        {
            { Anchor.TopLeft, SKRect.Create(10, 20, 100, 50) },
            { Anchor.BottomRight, SKRect.Create(1280 - 100 - 30, 720 - 50 - 40, 100, 50) },
            { Anchor.Center, SKRect.Create((1280 - 100 + 10 - 30) / 2f, (720 - 50 + 20 - 40) / 2f, 100, 50) },
            { Anchor.RightEdge, SKRect.Create(1280 - 100 - 30, 20, 100, 720 - 60) },
        };

    [Theory]
    [MemberData(nameof(Anchored))]
    public void Anchors_place_an_element_with_its_margins(Anchor anchor, SKRect expected)
    {
        var element = new Element { Width = 100 };
        if (anchor != Anchor.RightEdge)
            element.Height = 50;
        _ = new Stage(element.Pin(anchor, 10, 20, 30, 40));
        Assert.Equal(expected, element.Bounds);
    }

    [Fact]
    public void A_map_that_fills_the_window_has_room_for_a_notice_but_not_over_its_buttons()
    {
        var (map, back) = (new Map(), new Button("Back"));
        var stage = new Stage(new Element { map, back.Pin(Anchor.BottomRight) });
        Assert.Equal(stage.Root.Size, map.Bounds.Size);
        Assert.True(stage.Root.IsFree(SKRect.Create(100, 100, 400, 60)));
        Assert.False(stage.Root.IsFree(back.Bounds));
    }

    [Fact]
    public void What_a_box_shows_while_it_is_laid_out_gets_its_place_in_the_same_frame()
    {
        var box = new LateBox { Width = 100, Height = 100 };
        var stage = new Stage(box.Pin(Anchor.TopLeft));
        box.ShowsLate = true;
        box.InvalidateLayout();
        stage.Run(0.01f);
        Assert.Equal(new SKSize(20, 20), box.Late.Bounds.Size);
    }

    [Fact]
    public void A_row_shares_what_is_left_and_skips_hidden_children()
    {
        Element a = new() { Width = 100 },
            hidden = new() { Width = 500, Visible = false },
            b = new Element().Grows(),
            c = new Element().Grows(3);
        _ = new Stage(
            new Row(20) { a, hidden, b, c }
                .Size(540, 40)
                .Pin(Anchor.TopLeft)
        );
        Assert.Equal(
            [SKRect.Create(0, 0, 100, 40), SKRect.Create(120, 0, 100, 40), SKRect.Create(240, 0, 300, 40)],
            new[] { a.Bounds, b.Bounds, c.Bounds }
        );
    }

    [Fact]
    public void A_move_can_start_again_in_the_frame_in_which_it_ends()
    {
        var element = new Element();
        var stage = new Stage(element);
        element.FadeTo(0, Tempo.Quick);
        element.After(Tempo.Quick.Seconds, e => e.FadeTo(1, Tempo.Quick));
        stage.Run(0.5f);
        Assert.Equal(1, element.Opacity);
    }

    private sealed class Map : Element
    {
        public override bool Focusable => true;
    }

    private sealed class LateBox : Element
    {
        public LateBox() => Add(Late);

        public Element Late { get; } =
            new()
            {
                Width = 20,
                Height = 20,
                Visible = false,
            };

        public bool ShowsLate { get; set; }

        protected override void ArrangeContent(SKRect inner)
        {
            base.ArrangeContent(inner);
            Late.Visible = ShowsLate;
        }
    }
}
