using SkiaSharp;

namespace Movaria.Interface.Tests;

public class PointerTests
{
    [Fact]
    public void A_press_counts_only_if_it_ends_on_the_button()
    {
        var clicks = 0;
        var button = new Button("Go").OnClick(() => clicks++).Pin(Anchor.Center);
        var stage = new Stage(button);
        var cues = new List<UiCue>();
        stage.Root.Cued += cues.Add;
        stage.Drag(Stage.Middle(button), new SKPoint(10, 10));
        Assert.Equal(0, clicks);
        stage.Click(button);
        Assert.Equal(1, clicks);
        button.Enabled = false;
        stage.Click(button);
        Assert.Equal((1, UiCue.Denied), (clicks, cues[^1]));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_tooltip_goes_when_what_it_explains_is_hidden_or_fades(bool fades)
    {
        var icon = new Button("?") { Tooltip = "Help" }.Pin(Anchor.Center);
        var bar = new Element { icon };
        var stage = new Stage(bar);
        stage.Root.Pointers.Move(0, Stage.Middle(icon));
        stage.Run(1);
        Assert.Single(stage.Root.Overlay.Content.Children);
        (bar.Visible, bar.Inert) = (fades, fades);
        stage.Run(0.1f);
        Assert.Empty(stage.Root.Overlay.Content.Children);
    }

    [Fact]
    public void A_right_click_leads_back_unless_the_left_button_holds_a_control()
    {
        var (clicks, backs) = (0, 0);
        var button = new Button("Go").OnClick(() => clicks++).Pin(Anchor.Center);
        var stage = new Stage(button);
        var (pointers, at) = (stage.Root.Pointers, Stage.Middle(button));
        stage.Root.BackRequested += () => backs++;
        pointers.Down(0, at);
        RightClick();
        Assert.Equal((0, 0), (clicks, backs));
        pointers.Up(0, at);
        RightClick();
        Assert.Equal((1, 1), (clicks, backs));

        void RightClick()
        {
            pointers.Down(0, at, PointerButton.Secondary);
            pointers.Up(0, at, PointerButton.Secondary);
        }
    }

    [Fact]
    public void A_swipe_counts_once_and_one_way_and_leaves_the_button_its_click()
    {
        var heard = "";
        var button = new Button("Go").OnClick(() => heard += "click ").Pin(Anchor.Center);
        var area = new Swipeable(SwipeDirection.Down) { button }
            .Size(400, 300)
            .Pin(Anchor.Center);
        area.BeginDrag += () => heard += "begin ";
        area.Swiped += () => heard += "swipe ";
        area.EndDrag += () => heard += "end ";
        var stage = new Stage(area);
        var middle = Stage.Middle(button);

        stage.Click(button);
        Assert.Equal("click ", heard);
        stage.Drag(middle, middle + new SKPoint(0, 120));
        Assert.Equal("click begin swipe end ", heard);
        heard = "";
        stage.Drag(middle + new SKPoint(0, 100), middle - new SKPoint(0, 100));
        Assert.Equal("begin end ", heard);
    }

    [Fact]
    public void Two_fingers_hold_two_pedals()
    {
        Slider brake = new(0, 1, 0),
            throttle = new(0, 1, 0);
        var stage = new Stage(new Row(40) { brake.Wide(200), throttle.Wide(200) }.Pin(Anchor.Center));
        stage.Root.Pointers.Down(1, Stage.Middle(brake));
        stage.Root.Pointers.Down(2, Stage.Middle(throttle));
        stage.Root.Pointers.Move(1, Stage.Middle(brake) + new SKPoint(300, 0));
        stage.Root.Pointers.Up(1, Stage.Middle(brake));
        stage.Root.Pointers.Move(2, Stage.Middle(throttle) - new SKPoint(300, 0));
        Assert.Equal((1f, 0f), (brake.Value, throttle.Value));
    }

    [Fact]
    public void Dragging_a_button_in_a_list_scrolls_it_but_a_slider_keeps_its_drag()
    {
        var clicks = 0;
        var button = new Button("Row").OnClick(() => clicks++);
        var slider = new Slider(0, 1, 0);
        var scroll = new ScrollView
        {
            new Column(10)
            {
                button,
                slider,
                new Element { Height = 2000 },
            },
        };
        var stage = new Stage(scroll.Size(400, 300).Pin(Anchor.TopLeft));

        stage.Drag(Stage.Middle(slider), Stage.Middle(slider) + new SKPoint(100, -60));
        Assert.Equal(0, scroll.Offset);
        Assert.True(slider.Value > 0.5f);

        stage.Drag(Stage.Middle(button), Stage.Middle(button) - new SKPoint(0, 60));
        Assert.Equal(0, clicks);
        var released = scroll.Offset;
        Assert.Equal(60, released, 1f);
        stage.Run(2);
        Assert.True(scroll.Offset > released + 20, "the list glides on after a quick drag");
    }

    [Fact]
    public void A_list_pulled_past_its_end_comes_back()
    {
        var scroll = new ScrollView { new Element { Height = 1000 } };
        var stage = new Stage(scroll.Size(400, 300).Pin(Anchor.TopLeft));
        stage.Drag(new SKPoint(100, 50), new SKPoint(100, 250), release: false);
        Assert.True(scroll.Offset < -20);
        stage.Root.Pointers.Up(0, new SKPoint(100, 250));
        stage.Run(1.5f);
        Assert.Equal(0, scroll.Offset);
    }

    [Fact]
    public void The_world_gets_what_the_interface_does_not_want()
    {
        var stage = new Stage(new Element { new Button("Corner").Pin(Anchor.TopLeft) });
        Assert.False(stage.Root.Pointers.Down(0, new SKPoint(900, 500)));
        Assert.True(stage.Root.Pointers.Down(1, new SKPoint(20, 20)));
    }

    [Fact]
    public void Removing_a_held_control_lets_go_of_it()
    {
        var clicks = 0;
        var button = new Button("Gone").OnClick(() => clicks++);
        var holder = new Element { button.Pin(Anchor.Center) };
        var stage = new Stage(holder);
        var at = Stage.Middle(button);
        stage.Root.Pointers.Down(0, at);
        holder.Remove(button);
        stage.Root.Pointers.Up(0, at);
        Assert.Equal(0, clicks);
    }
}
