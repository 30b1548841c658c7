namespace Movaria.Interface.Tests;

public class FocusTests
{
    [Theory]
    [InlineData(4, UiKey.Left, 3)]
    [InlineData(4, UiKey.Right, 5)]
    [InlineData(4, UiKey.Up, 1)]
    [InlineData(4, UiKey.Down, 7)]
    [InlineData(2, UiKey.Right, 2)]
    [InlineData(8, UiKey.Next, 0)]
    [InlineData(0, UiKey.Previous, 8)]
    public void Keys_move_to_the_neighbour(int from, UiKey key, int to)
    {
        var buttons = Enumerable.Range(0, 9).Select(i => new Button(i.ToString())).ToArray();
        var grid = Grid.Tiles(3, 12);
        foreach (var button in buttons)
            grid.Add(button);
        var stage = new Stage(grid.Wide(600).Pin(Anchor.Center));
        stage.Root.Focus.Set(buttons[from]);
        stage.Key(key);
        Assert.Equal(to, Array.IndexOf(buttons, stage.Root.Focus.Current));
    }

    [Fact]
    public void A_panel_that_gives_its_button_the_focus_as_it_appears_shows_the_ring()
    {
        var button = new Button("Close");
        var panel = new Element { button };
        bool isReady = false;
        panel.WhenAttached(_ => isReady = button.Root is not null);
        _ = new Stage(panel);
        Assert.True(isReady, "without its root the button can't tell that the ring is wanted");
    }

    [Fact]
    public void A_key_never_leads_to_what_lies_far_more_to_the_side_than_ahead()
    {
        Button tile = new Button("Tile").Size(100, 100),
            purse = new Button("Purse").Size(100, 40),
            next = new Button("Next").Size(100, 40);
        var stage = new Stage(
            new Element { tile.Pin(Anchor.BottomLeft), purse.Pin(Anchor.TopLeft, left: 130), next.Pin(Anchor.BottomLeft, left: 600) }
        );
        stage.Root.Focus.Set(tile);
        stage.Key(UiKey.Right);
        Assert.Same(next, stage.Root.Focus.Current);
        stage.Key(UiKey.Left);
        stage.Key(UiKey.Up);
        Assert.Same(purse, stage.Root.Focus.Current);
    }

    [Fact]
    public void A_key_never_leads_from_outside_a_list_to_what_it_has_scrolled_away()
    {
        var cards = Enumerable.Range(0, 9).Select(i => new Button(i.ToString()).Size(200, 100)).ToArray();
        var below = new Button("Below").Size(200, 40);
        var stage = new Stage(
            new Element
            {
                new ScrollView(horizontal: true) { new Row(10).Holding(cards) }
                    .Size(900, 100)
                    .Pin(Anchor.TopLeft),
                below.Pin(Anchor.TopLeft, left: 700, top: 120),
            }
        );
        stage.Root.Focus.Set(below);
        stage.Key(UiKey.Right);
        Assert.Same(below, stage.Root.Focus.Current);
        stage.Key(UiKey.Up);
        Assert.Same(cards[3], stage.Root.Focus.Current);
        for (int i = 0; i < 5; i++)
            stage.Key(UiKey.Right);
        Assert.Same(cards[8], stage.Root.Focus.Current);
    }

    [Fact]
    public void The_focus_begins_on_the_chosen_option_unless_another_is_asked_for()
    {
        var choice = new Choice(ChoiceLook.Segments, "Low", "Medium", "High").Starting(1).Naming("Low", "Medium", "High");
        var page = new Column(10) { choice, new Button("OK") };
        var focus = new Stage(page.Wide(600).Pin(Anchor.Center)).Root.Focus;
        Assert.Equal("Medium", focus.FirstIn(page)?.Name);
        Assert.Equal("High", focus.FirstIn(page.Find<Element>("High")!)?.Name);
    }

    [Fact]
    public void A_page_key_takes_the_focus_along_from_tab_to_tab()
    {
        var tabs = new Choice(ChoiceLook.Tabs, "Picture", "Sound").Naming("Picture", "Sound");
        var below = new Button("Below");
        var focus = new Stage(new Column(10) { tabs, below }.Pin(Anchor.Center)).Root.Focus;
        focus.Set(tabs.Find<Element>("Picture"));
        tabs.Select(1);
        Assert.Equal("Sound", focus.Current?.Name);
        focus.Set(below);
        tabs.Select(0);
        Assert.Same(below, focus.Current);
    }

    [Fact]
    public void Who_has_no_pointer_reads_what_a_sign_means_where_the_focus_is()
    {
        Button first = new Button("1").Hint("First"),
            second = new Button("2").Hint("Second");
        var stage = new Stage(new Row(10) { first, second }.Pin(Anchor.Center));
        stage.Root.Focus.Set(first);
        stage.Run(1);
        Assert.Equal("First", Shown());
        stage.Key(UiKey.Right);
        Assert.Null(Shown());
        stage.Run(1);
        Assert.Equal("Second", Shown());
        var popup = new Popup(new Button("OK").Pin(Anchor.Center));
        stage.Root.Popups.Show(popup);
        stage.Run(1);
        Assert.Null(Shown());
        stage.Root.Popups.Withdraw(popup);
        stage.Run(1);
        Assert.Equal("Second", Shown());
        second.RemoveFromParent();
        stage.Run(0.1f);
        Assert.Null(Shown());

        string? Shown() => stage.Root.Overlay.Content.Children.SingleOrDefault()?.Children.OfType<Label>().Single().Text;
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_tooltip_leaves_the_control_above_readable(bool hasControlAbove)
    {
        var free = new Button("Free").Hint("Watch a film");
        var stage = new Stage(new Column(10) { hasControlAbove ? new Button("1000") : new Label("1000"), free }.Pin(Anchor.Center));
        stage.Root.Focus.Set(free);
        stage.Run(1);
        var tooltip = stage.Root.Overlay.Content.Children.Single();
        Assert.Equal(hasControlAbove, Stage.Middle(tooltip).Y > Stage.Middle(free).Y);
    }

    [Fact]
    public void Keys_stay_inside_an_open_popup_and_return_after_it()
    {
        var outside = new Button("Outside").Pin(Anchor.TopLeft);
        var stage = new Stage(outside);
        stage.Root.Focus.Set(outside);
        Button yes = new("Yes"),
            no = new("No");
        stage.Root.Popups.Show(new Popup(new Row(10) { no, yes }.Pin(Anchor.Center)));
        stage.Run(0.5f);
        stage.Key(UiKey.Right);
        stage.Key(UiKey.Right);
        Assert.Same(yes, stage.Root.Focus.Current);
        stage.Key(UiKey.Left);
        stage.Key(UiKey.Left);
        stage.Key(UiKey.Up);
        Assert.Same(no, stage.Root.Focus.Current);
        stage.Key(UiKey.Back);
        Assert.Same(outside, stage.Root.Focus.Current);
        Assert.True(stage.Root.Focus.RingVisible);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Keys_stay_inside_a_modal_panel_or_screen(bool isPanel)
    {
        Button under = new("Under"),
            inner = new("Inner");
        var stage = new Stage(under.Pin(Anchor.Top));
        (isPanel ? stage.Root.Panels : stage.Root.Screen).Content.Add(new Element { IsModal = true }.Holding(inner.Pin(Anchor.Center)));
        stage.Run(0.1f);
        foreach (var key in new[] { UiKey.Next, UiKey.Next, UiKey.Up })
        {
            stage.Key(key);
            Assert.Same(inner, stage.Root.Focus.Current);
        }
    }

    [Fact]
    public void Popups_wait_their_turn_and_leave_nothing_behind()
    {
        var stage = new Stage(new Element());
        var order = new List<string>();
        foreach (var name in new[] { "gift", "news" })
        {
            var popup = new Popup(new Label(name).Pin(Anchor.Center));
            popup.Closed += () => order.Add(name);
            stage.Root.Popups.Show(popup);
        }
        stage.Key(UiKey.Back);
        stage.Key(UiKey.Back);
        Assert.Equal(["gift", "news"], order);
        Assert.Null(stage.Root.HitTest(default));
        stage.Run(0.3f);
        Assert.Empty(stage.Root.PopupLayer.Content.Children);
    }

    [Fact]
    public void Values_can_be_set_without_telling_anyone()
    {
        var heard = 0;
        var (toggle, slider, choice) = (new Toggle(), new Slider(0, 10, 0), new Choice(ChoiceLook.Segments, "A", "B"));
        toggle.Changed += _ => heard++;
        slider.Changed += _ => heard++;
        choice.Changed += _ => heard++;
        foreach (var notify in new[] { false, true })
        {
            toggle.Set(!toggle.IsOn, notify);
            slider.Set(slider.Value + 1, notify);
            choice.Select(1 - choice.Selected, notify);
            Assert.Equal(notify ? 3 : 0, heard);
        }
    }
}
