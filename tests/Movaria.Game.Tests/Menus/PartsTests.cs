using Movaria.Game.Economy;
using Movaria.Game.Menus.Maps;
using Movaria.Game.Menus.Parts;
using Movaria.Game.Menus.Screens;
using Movaria.Game.Menus.Sequences;
using Movaria.Game.Online;
using Movaria.Game.States;
using Movaria.Game.Texts;

namespace Movaria.Game.Tests.Menus;

public sealed class PartsTests
{
    [Theory]
    [InlineData(0, "0")]
    [InlineData(999, "999")]
    [InlineData(1_234_567, "1 234 567")]
    [InlineData(-2500, "-2500")]
    public void Thousands_stand_apart(int number, string text) => Assert.Equal(text, NumberFormatter.Format(number));

    [Theory]
    [InlineData(12, "12")]
    [InlineData(0, "0")]
    [InlineData(12.5f, "12.50")]
    [InlineData(1_200_000.5f, "1 200 000")]
    public void Amounts_have_two_decimals_or_none(float value, string text) => Assert.Equal(text, NumberFormatter.PrettyFormatValue(value));

    [Fact]
    public void Times_are_written_in_one_way()
    {
        Assert.Equal(["0:00", "3:45", "1:02:03", "30:00:00"], new double[] { 0.9, 225, 3723.5, 108_000 }.Select(TimeFormatter.Duration));
        Assert.Equal(
            ["0:09.07", "3:55.00", "75:00.99"],
            new[] { 9.0799, 235, 4500.999 }.Select(time => TimeFormatter.Race(TimeSpan.FromSeconds(time)))
        );
        Assert.Equal("0:12.34", TimeFormatter.Race(12.34f));
    }

    [Fact]
    public void The_wallet_waits_counts_and_then_follows_what_changed_meanwhile()
    {
        using var game = new MenuGame();
        var counter = game.Find<Counter>("Money")!;
        int start = counter.Shown;
        GameEconomyManager.Instance.AddMoney(3000);
        game.Host.StepFor(0.4f);
        Assert.Equal(start, counter.Shown);
        game.Host.StepFor(0.85f);
        Assert.InRange(counter.Shown - start, 1300, 1700);
        GameEconomyManager.Instance.RemoveMoney(5000);
        game.Host.StepFor(1);
        Assert.Equal(start + 3000, counter.Shown);
        game.Host.StepFor(2);
        Assert.Equal(start - 2000, counter.Shown);
    }

    [Fact]
    public void A_state_button_looks_and_acts_as_its_state_says()
    {
        using var game = new GameHost();
        var pressed = new List<string>();
        var button = new MultiStateButton<DayTime>(new(DayTime.Day, ButtonKind.Primary), new(DayTime.Night, ButtonKind.Quiet, Symbol.Lock));
        button.SetStateLocalizedString(DayTime.Day, "BUY");
        button.SetStateLocalizedString(DayTime.Night, "BUY");
        button.SetStateText(DayTime.Night, () => "Locked");
        button.AddCallback(DayTime.Day, () => pressed.Add("day"));

        button.State = DayTime.Night;
        button.Click();
        Assert.True(button is { Text: "Locked", Kind: ButtonKind.Quiet, Symbol: Symbol.Lock });
        button.State = DayTime.Day;
        button.Click();
        Assert.True(button is { Text: "Buy", Kind: ButtonKind.Primary, Symbol: null });
        Assert.Equal(["day"], pressed);

        button.AddCallback(DayTime.Day, Again);
        button.RemoveCallback(DayTime.Day, Again);
        button.Click();
        Assert.Equal(["day", "day"], pressed);
        button.RemoveAllCallbacks(DayTime.Day);
        button.Click();
        Assert.Equal(2, pressed.Count);

        void Again() => pressed.Add("again");
    }

    [Fact]
    public void A_button_that_sells_for_money_or_coins_does_only_what_it_was_told_last()
    {
        using var game = new GameHost();
        var bought = new List<string>();
        var button = new MultipleStateButton(game.Get<Strings>());
        button.SetForSoft(() => bought.Add("money"), 1500);
        Assert.Equal(("Buy 1 500", CurrencyLook.Money.Symbol, ButtonKind.Primary), (button.Text, button.Symbol, button.Kind));
        button.SetForHard(() => bought.Add("coins"), 20);
        button.Click();
        Assert.Equal(("Buy 20", CurrencyLook.Coins.Symbol, ButtonKind.Secondary), (button.Text, button.Symbol, button.Kind));
        Assert.Equal(["coins"], bought);
    }

    [Theory]
    [InlineData(1, 0, 0, 1, 0, DayTime.Day)]
    [InlineData(0, 1, 0, 1, 0, DayTime.Sunset)]
    [InlineData(0, 0, 1, 1, 0, DayTime.Night)]
    [InlineData(1, 1, 1, 0, 1, DayTime.Rain)]
    public void Chance_chooses_the_time_of_day_and_the_weather_by_their_weights(
        float day,
        float sunset,
        float night,
        float sun,
        float rain,
        DayTime chosen
    )
    {
        using var game = StartedGame.InGarage();
        var map = MapsListsContainer.From(game.Host.Get<Assets>()).Maps[0];
        var selector = new DayTimeSelector(map, DayTime.Day, game.Host.Get<Strings>());
        selector.UpdateTogglesWithRandom(day, sunset, night, sun, rain);
        Assert.Equal(chosen, selector.SelectedDayTime);
        selector.DisableToggleInteractions();
        Assert.True(selector.Inert);
    }

    [Fact]
    public void Maps_that_are_locked_or_still_to_come_are_passed_over()
    {
        using var game = new MenuGame();
        var maps = ((string[])["soon", "a", "locked", "b"]).Select(name => new UIMapCardData
        {
            MapName = name,
            LocalizedStringMapName = "GARAGE",
            Available = name != "soon",
        });
        var selector = new MapSelector(GameStateID.FreeRide, maps, name => new MapLimits(MissingTier: name == "locked" ? 3 : 0));
        var chosen = new List<string>();
        selector.OnSelectedMapChanged += _ => chosen.Add(GameStateManager.Instance.Plan.MapName);

        selector.Select("locked");
        selector.SelectNext();
        selector.SelectNext();
        selector.SelectPrevious();
        selector.SelectPrevious();
        Assert.Equal(["a", "b", "a"], chosen);
    }

    [Fact]
    public void Every_map_has_its_texts_and_a_picture_for_each_time_of_day()
    {
        using var game = new GameHost();
        foreach (var map in MapsListsContainer.From(game.Get<Assets>()).Maps)
        {
            Assert.True(game.Get<Strings>().Has(map.LocalizedStringMapName) && game.Get<Strings>().Has(map.LocalizedStringMapName + "_NOTE"));
            foreach (var time in Enum.GetValues<DayTime>().Where(time => time != DayTime.Random))
                Assert.True(File.Exists(Path.Combine(game.Get<GameOptions>().ContentFolder, map.PictureAt(time) + ".jpg")), map.PictureAt(time));
        }
    }

    [Theory]
    [InlineData(false, 0.3f, new[] { 1, 0.2f, 0 })]
    [InlineData(false, 0.9f, new[] { 1, 1, 0.5f })]
    [InlineData(true, 0.7f, new[] { 1, 0.8f, 0 })]
    public void Groups_follow_one_another_while_the_game_is_paused(bool reversed, float seconds, float[] expected)
    {
        using var game = new GameHost();
        using var pause = game.Time.Pause(CancellationToken.None);
        var shown = new float[3];
        bool isFinished = false;
        AnimationGroup[] groups = [new(Move(0, 0.3f), Move(1, 0.5f, delay: 0.2f)), new(Move(2, 0.4f))];
        game.World.Create("Result").Add(new UICompleteAnimatorBase()).PlayAnimationGroup(groups, reversed, () => isFinished = true);

        Run(seconds);
        Assert.Equal(expected, shown, (a, b) => MathF.Abs(a - b) < 0.06f);
        Assert.False(isFinished);
        Run(1.2f - seconds);
        Assert.All(shown, progress => Assert.Equal(reversed ? 0 : 1, progress));
        Assert.True(isFinished);

        SequencedAnimation Move(int index, float duration, float delay = 0) =>
            new(progress => shown[index] = progress, new Motion(duration, Ease.Linear), delay);

        void Run(float time)
        {
            for (int frame = 0; frame < time * 200; frame++)
                game.Step(0.005f);
        }
    }

    [Theory]
    [InlineData(false, 0.35f, new[] { 0.35f, 1, 0.5f }, 0.5f)]
    [InlineData(true, 0.35f, new[] { 0.95f, 0.75f, 0 }, 1.3f)]
    public void A_chained_group_starts_when_one_move_of_the_last_ends_and_the_longer_ones_run_on(
        bool reversed,
        float seconds,
        float[] expected,
        float end
    )
    {
        using var game = new GameHost();
        float[] shown = reversed ? [1, 1, 1] : [0, 0, 0];
        float now = 0,
            finishedAt = 0;
        var chain = game.World.Create("Chain").Add(new PaneloAnimationSequencer());
        chain.PlayForward();
        chain.AnimationGroups = [new(Move(0, 1), Move(1, 0.2f)), new(Move(2, 0.3f))];
        chain.OnFinishCallback += () => finishedAt = now;
        chain.OnFinishReversedCallback += () => finishedAt = now;
        if (reversed)
            chain.PlayReverse();
        else
            chain.PlayForward();

        Run(seconds);
        Assert.Equal(expected, shown, (a, b) => MathF.Abs(a - b) < 0.03f);
        Run(1.4f - seconds);
        Assert.All(shown, progress => Assert.Equal(reversed ? 0 : 1, progress));
        Assert.Equal(end, finishedAt, 0.03f);

        SequencedAnimation Move(int index, float duration) => new(progress => shown[index] = progress, new Motion(duration, Ease.Linear));

        void Run(float time)
        {
            for (float until = now + time; now < until; now += 0.005f)
                game.Step(0.005f);
        }
    }

    [Fact]
    public void A_chain_of_a_single_move_without_length_shows_its_end_state()
    {
        using var game = new GameHost();
        float shown = 0.5f;
        var chain = game.World.Create("Chain").Add(new PaneloAnimationSequencer());
        chain.AnimationGroups = [new(new SequencedAnimation(progress => shown = progress, new Motion(0, Ease.Linear)))];
        chain.PlayForward();
        game.Step(0.005f);
        Assert.Equal(1, shown);
        chain.PlayReverse();
        game.Step(0.005f);
        Assert.Equal(0, shown);
    }

    [Fact]
    public void Each_act_of_a_result_runs_forwards_and_back_between_those_before_and_after_it()
    {
        using var game = new GameHost();
        float[] shown = new float[4];
        var acts = game
            .World.Create("Result")
            .Add(
                new MissionCompleteAnimator
                {
                    FirstSequence = Act(0),
                    DoubleRewardSequence = Act(1),
                    MissionSelectSequence = Act(2),
                    ButtonsSequence = Act(3),
                }
            );
        (Action<Action?, bool> Play, float[] Others)[] table =
        [
            (acts.PlayInitialSequence, [0, 0, 0, 0]),
            (acts.PlayDoubleRewardSequence, [1, 0, 0, 0]),
            (acts.PlaySelectMissionSequence, [1, 0, 0, 0]),
            ((onComplete, reversed) => acts.PlayButtonsSequence(onComplete, reversed), [1, 0, 1, 0]),
        ];
        for (int act = 0; act < table.Length; act++)
        {
            foreach (bool reversed in (bool[])[false, true])
            {
                var (play, expected) = table[act];
                int ends = 0;
                play(() => ends++, reversed);
                expected[act] = reversed ? 1 : 0;
                Assert.Equal(expected, shown);
                game.StepFor(0.5f);
                expected[act] = reversed ? 0 : 1;
                Assert.Equal(expected, shown);
                Assert.Equal(1, ends);
            }
        }

        acts.ScrollUpAnimations = [SequencedAnimation.Pause(0.1f)];
        foreach (var (scrolls, moves) in ((bool, int)[])[(true, 2), (true, 2), (false, 1)])
        {
            acts.PlayButtonsSequence(null, shouldScrollUp: scrolls);
            Assert.Equal(moves, acts.ButtonsSequence[0].Animations.Count);
        }

        AnimationGroup[] Act(int index) => [new(new SequencedAnimation(progress => shown[index] = progress, new Motion(0.3f, Ease.Linear)))];
    }

    [Theory]
    [InlineData(-1, 0, 0, 0)]
    [InlineData(0.5f, 1, 1, 0)]
    [InlineData(0.75f, 1, 1, 0.5f)]
    [InlineData(2, 1, 1, 1)]
    public void A_line_of_three_stretches_fills_as_one(float amount, float first, float second, float third)
    {
        var line = new ImagesSequenceFill(new(default, new(1, 0)), new(new(1, 0), new(1, 1)), new(new(1, 1), new(0, 1), 2));
        line.SetFillPercentage(amount);
        Assert.Equal([first, second, third], [line.FillOf(0), line.FillOf(1), line.FillOf(2)]);
    }

    [Fact]
    public void A_link_in_a_message_opens_by_mouse_and_by_key_and_the_words_beside_it_open_nothing()
    {
        using var game = new MenuGame();
        var opened = new List<string>();
        game.Host.Log.Written += entry => opened.Add(entry.Message);
        var label = new Label("Read [https://example.org/a]this[/] or [https://example.org/b]that[/]").Marked().Named("Words");
        var handler = new LinkClickHandler(label);
        game.Root.Overlay.Content.Add(new Element { handler.Size(600, 30).Pin(Anchor.TopLeft, left: 100, top: 200) });
        game.Host.Step();

        float end = label.TextBounds.Right - 4;
        foreach (float x in (float[])[3, end])
            ClickAt(100 + x, 215);
        handler.Click();

        Assert.Equal(["https://example.org/b", "https://example.org/a"], opened.Select(line => line.Split(' ')[^1].TrimEnd('.')));

        void ClickAt(float x, float y)
        {
            var input = game.Host.Get<InputModule>();
            input.MouseMoved(new Vector2(x, y) * game.Root.Scale);
            input.MouseDown(PointerButton.Primary);
            input.MouseUp(PointerButton.Primary);
            game.Host.Step();
        }
    }

    [Fact]
    public void What_is_pointed_at_takes_presses_alone_until_the_pointing_ends()
    {
        using var game = new MenuGame();
        var highlighter = new UIHighlighter(game.Find<Button>("TopSettings")) { OverlayAlpha = 0 };
        game.Root.Overlay.Content.Add(highlighter);
        Assert.Equal([true, false], TakePresses());
        highlighter.Reset(keepOtherElements: true);
        Assert.Equal([false, false], TakePresses());
        highlighter.Reset(keepOtherElements: false);
        Assert.Equal([true, true], TakePresses());

        IEnumerable<bool> TakePresses()
        {
            game.Host.StepFor(0.1f);
            return ((string[])["TopSettings", "TopExit"]).Select(name =>
            {
                var button = game.Find<Button>(name)!;
                var area = button.ToLayer(button.LocalBounds);
                return game.Root.HitTest(new(area.MidX, area.MidY)) == button;
            });
        }
    }

    [Fact]
    public void The_bar_keeps_its_exit_turns_its_coin_and_leads_to_the_community()
    {
        using var game = new MenuGame();
        var opened = new List<string>();
        game.Host.Log.Written += entry => opened.Add(entry.Message);
        Assert.False(game.Find<Button>("TopCommunity")!.Visible);
        game.Host.Get<RemoteLinks>().CommunityLink = "https://example.org/community";
        game.Host.Get<LocalizationSelector>().ChangeLocale("de");
        game.Settle();
        game.Go("TopCommunity", "Singleplayer");
        Assert.Contains("https://example.org/community", Assert.Single(opened, line => line.Contains("https", StringComparison.Ordinal)));

        var coin = game.Find<Counter>("Coins")!.Find<SimpleUIImageAnimator>(nameof(SimpleUIImageAnimator))!;
        int frame = coin.CurrentFrame;
        game.Host.StepFor(0.5f);
        Assert.InRange((coin.CurrentFrame - frame + 16) % 16, 7, 9);

        game.Go("TopExit");
        game.AssertOnly<ExitScreen>();
        game.Go("Stay");
        game.AssertOnly<GameModeSelectScreen>();
    }
}
