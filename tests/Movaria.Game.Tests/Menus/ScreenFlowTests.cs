/*
 * Drives the menus with simulated clicks and keys and checks which screen, popup and focused
 * control come of it. A test builds its own MenuGame and disposes of it at the end: Go, Click and
 * Press give the input, Settle or Host.Step lets the game react, and AssertOnly, Find and
 * Root.Focus read the outcome. The managers are reached through static Instance properties, so the
 * game has to be built before they are used. A new visit to the garage takes two steps in this
 * order: LoadMainMenu, then finishing a new GarageOpening. What the game logs as wrong gathers in
 * Complaints, which several tests compare with the messages they expect.
 */
using Movaria.Game.Cars.Ownership;
using Movaria.Game.Core;
using Movaria.Game.Economy;
using Movaria.Game.FreeRide;
using Movaria.Game.Garage;
using Movaria.Game.Menus;
using Movaria.Game.Menus.Maps;
using Movaria.Game.Menus.Parts;
using Movaria.Game.Menus.Popups;
using Movaria.Game.Menus.Screens;
using Movaria.Game.Menus.SettingsScreens;
using Movaria.Game.Progress;
using Movaria.Game.Saving;
using Movaria.Game.Startup;
using Movaria.Game.States;
using SkiaSharp;

namespace Movaria.Game.Tests.Menus;

public sealed class ScreenFlowTests
{
    /// <summary>
    /// The double click on Singleplayer has to act as one. Just 0.1 s later the click on FreeRide
    /// comes while the screen is still changing, and GameModeSelectScreen is expected to stay, so
    /// that click must be swallowed rather than open the map screen.
    /// </summary>
    [Fact]
    public void Hasty_presses_never_end_in_a_dead_or_a_double_screen()
    {
        using var game = new MenuGame();
        game.Click("Singleplayer", times: 2);
        game.Host.StepFor(0.1f);
        game.Click("FreeRide");
        game.AssertOnly<GameModeSelectScreen>();

        game.Go("FreeRide");
        // A second Back that got through would leave GameModeSelectScreen as well and end in the
        // main menu.
        game.Click("Back", times: 2);
        game.AssertOnly<GameModeSelectScreen>();

        game.Press(UiKey.Back);
        game.Settle();
        // Its middle is free ground, where the car is turned.
        game.Go("MainMenuScreen");
        game.AssertOnly<MainMenuScreen>();
        // Two Accepts with no step between them, then Back after a single step: whatever the first
        // press began to open has to be undone, leaving the main menu alone and nothing logged.
        game.Press(UiKey.Accept);
        game.Press(UiKey.Accept);
        game.Host.Step();
        game.Press(UiKey.Back);
        game.AssertOnly<MainMenuScreen>();
        Assert.Empty(game.Complaints);
    }

    [Fact]
    public void A_key_that_was_down_before_a_screen_came_does_not_run_through_it()
    {
        using var game = new MenuGame();
        var input = game.Host.Get<InputModule>();
        game.Click("Singleplayer");
        // The key goes down before Settle, while the new screen is still coming. The second
        // KeyDown has no KeyUp before it, so it counts as the same press being held and the focus
        // stays on Missions. After a KeyUp the next KeyDown is a fresh press and moves the focus
        // to FreeRide.
        input.KeyDown(Key.D);
        game.Settle();
        input.KeyDown(Key.D);
        Assert.Equal("Missions", game.Root.Focus.Current?.Name);

        input.KeyUp(Key.D);
        input.KeyDown(Key.D);
        Assert.Equal("FreeRide", game.Root.Focus.Current?.Name);
    }

    [Fact]
    public void Whatever_opens_closes_the_current_screen_and_frees_the_input()
    {
        using var game = new MenuGame();
        game.Go("Singleplayer", "FreeRide");
        // The second pass asks for Exit while ExitScreen is already showing and must not stack
        // another. Raycasts are disabled before each request, yet the Back press after the loop
        // has to get through.
        for (int press = 0; press < 2; press++)
        {
            RaycastHandler.Instance.DisableGlobalRaycastInstant();
            UIManager.ExecuteTransition(TopMasterElement.Action.Exit);
            game.AssertOnly<ExitScreen>();
        }

        // One Back is enough to reach the map screen, so the repeated request for Exit must not
        // have added a second step to the history.
        game.Press(UiKey.Back);
        game.AssertOnly<MapSelectionScreen>();
        Assert.True(UIManager.Instance.ViewLocked.Any);

        // Opening the main menu directly, without Back, has to drop both the history that led to
        // the map screen and the lock on the view that this screen held.
        UIManager.Instance.OpenScreen<MainMenuScreen>();
        game.AssertOnly<MainMenuScreen>();
        Assert.False(UIMainFlow.Instance.CanGoBack);
        Assert.False(UIManager.Instance.ViewLocked.Any);

        game.Go("Singleplayer");
        Assert.True(UIMainFlow.Instance.CanGoBack);
        // Clearing the history takes away the way back but leaves the current screen standing.
        UIMainFlow.ClearNavigationHistory();
        Assert.False(UIMainFlow.Instance.CanGoBack);
        game.AssertOnly<GameModeSelectScreen>();
    }

    /// <summary>
    /// The mode and map leave a drive half chosen before the shop is entered. A car selected there
    /// must not be taken as the car for that drive: the garage state has to last, and GarageMain
    /// has to lead to the main menu.
    /// </summary>
    [Theory]
    [InlineData("Missions", SceneNames.WASHINGTON_DC)]
    [InlineData("FreeRide", SceneNames.HIGHWAY_USA)]
    public void A_car_from_the_shop_is_only_looked_at_whatever_was_being_chosen(string mode, string map)
    {
        using var game = new MenuGame();
        const string weak = "pip";
        InventoryManager.Instance.AddCarToInventory(weak);
        game.Go("Singleplayer", mode);
        LevelManager.Instance.SetMap(map);
        GoToCarCarousel.GoToCar("rusk");
        game.AssertOnly<UIGarage>();
        // The selection names the car added to the inventory above, not the one the garage was
        // opened to show, and is published directly instead of by a click.
        game.Host.Get<Messenger>().Publish(Topics.UI.CAROUSEL_CAR_SELECTED, weak);
        game.Settle();

        game.Go("GarageMain");
        game.AssertOnly<MainMenuScreen>();
        Assert.True(GameStateManager.Instance.IsGarageState);
        Assert.Empty(game.Complaints);
    }

    [Fact]
    public void An_action_that_leads_nowhere_is_logged_and_changes_nothing()
    {
        using var game = new MenuGame();
        UIManager.ExecuteTransition(TopMasterElement.Action.BACK);
        UIManager.ShowPopup("NoSuchPopup", null);
        game.AssertOnly<MainMenuScreen>();
        // Collection demands exactly two complaints in this order, one for the action and one for
        // the popup.
        Assert.Collection(game.Complaints, first => Assert.Contains("BACK", first), second => Assert.Contains("NoSuchPopup", second));
    }

    [Fact]
    public void A_popup_takes_finished_texts_but_a_key_without_a_text_is_logged()
    {
        using var game = new MenuGame();
        UIManager.ShowPopup(PopupNames.OneButton, null, "EXIT", "Already worded", "NO_SUCH_TEXT");
        game.Settle();
        Assert.Equal("Already worded", game.Find<Label>("PopupMessage")?.Text);
        // Single also shows that neither "EXIT" nor the finished sentence was reported.
        Assert.Contains("NO_SUCH_TEXT", Assert.Single(game.Complaints));
    }

    [Theory]
    [InlineData("Garage")]
    [InlineData("TopFriends")]
    [InlineData("TopProfile")]
    public void Back_in_the_main_menu_the_focus_is_on_what_led_away_from_it(string name)
    {
        using var game = new MenuGame();
        // Singleplayer is visited first so that another control has already been remembered. The
        // focus must then return to the one used last, not to the first.
        game.Go("Singleplayer", "Back", name);
        game.Press(UiKey.Back);
        game.Settle();
        Assert.IsType<MainMenuScreen>(UIManager.Instance.CurrentScreen);
        Assert.Equal(name, game.Root.Focus.Current?.Name);
    }

    [Fact]
    public void Back_in_the_garage_the_focus_is_on_what_led_away_but_a_new_visit_starts_on_the_main_button()
    {
        using var game = new MenuGame();
        // Back from an inner screen continues the same visit, so the focus returns to
        // CustomizeCharacter. Leaving the garage itself ends the visit, and the next one begins on
        // GarageMain.
        game.Go("Garage", "CustomizeCharacter", "Back");
        game.AssertOnly<UIGarage>();
        Assert.Equal("CustomizeCharacter", game.Root.Focus.Current?.Name);
        game.Go("Back", "Garage");
        Assert.Equal("GarageMain", game.Root.Focus.Current?.Name);

        // An invitation leads straight out of the garage's inner screens.
        game.Go("CustomizeCharacter");
        // This way out skips the garage's own Back, so the remembered CustomizeCharacter has to be
        // forgotten on this path too.
        UIMainFlow.GoBackGarage();
        game.Settle();
        game.Go("Garage");
        Assert.Equal("GarageMain", game.Root.Focus.Current?.Name);
    }

    [Fact]
    public void Keys_lead_along_all_maps_and_show_the_locked_ones_but_cannot_choose_them()
    {
        using var game = new MenuGame();
        var maps = MapsListsContainer.From(game.Host.Get<Assets>()).GetMapsList(GameStateID.FreeRide);
        // Choosing the first map also puts the focus on its card. The loop can then follow the
        // order of the list, with one press of Right leading to the next card.
        game.Go("Singleplayer", "FreeRide", maps[0].MapName);
        foreach (var map in maps)
        {
            var card = game.Find<UIMapCard>(map.MapName)!;
            Assert.Same(card, game.Root.Focus.Current);
            // The focused card has to lie wholly between the two arrow buttons, so the row must
            // move along with the focus. The bounds are turned into layer coordinates because
            // local ones of different elements can't be compared.
            Assert.InRange(Area(card).Right, Area(game.Find<Button>("PreviousMap")!).Right, Area(game.Find<Button>("NextMap")!).Left);
            if (!card.IsOpen)
                game.Press(UiKey.Accept);
            game.Press(UiKey.Right);
            game.Settle();
        }

        // The last map has to be locked; otherwise the loop might have pressed Accept on no locked
        // card, and the unchanged plan below would prove nothing.
        Assert.False(game.Find<UIMapCard>(maps[^1].MapName)!.IsOpen);
        Assert.Equal(maps[0].MapName, GameStateManager.Instance.Plan.MapName);

        static SKRect Area(Element element) => element.ToLayer(element.LocalBounds);
    }

    [Fact]
    public void Down_leads_from_the_top_bar_to_the_menu_not_to_the_commercial()
    {
        using var game = new MenuGame();
        // Going to the profile and back leaves the focus in the top bar, which is where Down has
        // to start.
        game.Go("TopProfile");
        game.Press(UiKey.Back);
        game.Settle();
        game.Press(UiKey.Down);
        Assert.Equal("Singleplayer", game.Root.Focus.Current?.Name);
    }

    [Fact]
    public void A_change_of_language_keeps_screen_choices_and_focus()
    {
        using var game = new MenuGame();
        game.Go("Singleplayer", "FreeRide", "Rain");
        game.Host.Get<Strings>().SetLocale("de");
        game.AssertOnly<MapSelectionScreen>();
        // The card is looked up after the change of language, so the test holds whether or not the
        // screen builds its cards anew. The name "Rain" stays the same while the label turns into
        // "Regen".
        var rain = game.Find<PhotoCard>("Rain")!;
        Assert.True(rain.IsChosen);
        Assert.Same(rain, game.Root.Focus.Current);
        Assert.Equal("Regen", Texts(rain).Single());

        UIManager.Instance.OpenScreen<SettingsScreen>();
        game.Host.Get<Strings>().SetLocale("ja");
        game.AssertOnly<SettingsScreen>();

        // Walks the element tree and stops at labels; Single above then demands exactly one label
        // on the card.
        static IEnumerable<string> Texts(Element element) => element is Label label ? [label.Text] : element.Children.SelectMany(Texts);
    }

    [Fact]
    public void The_map_screen_keeps_map_laps_and_rain_of_the_last_drive()
    {
        using var game = new MenuGame();
        game.Go("Singleplayer", "Race", "RaceTrack_03", "LAP_X5", "Rain");
        // The visit to the garage is renewed here, so the choices can't simply survive in the old
        // map screen.
        GameStateManager.Instance.LoadMainMenu();
        game.Host.Finish(new GarageOpening().Open(game.Host));
        game.Settle();

        // Nothing but the mode is chosen this time. The plan must already hold the track, the 5
        // laps from LAP_X5 and the rain.
        game.Go("Singleplayer", "Race");
        var plan = GameStateManager.Instance.Plan;
        Assert.Equal(("RaceTrack_03", 5, DayTime.Rain), (plan.MapName, plan.RaceTrackConfiguration.Laps, plan.DayTime));
    }

    [Fact]
    public void Popups_come_one_after_another_and_give_the_focus_back()
    {
        using var game = new MenuGame();
        var answers = new List<string>();
        using var owner = new CancellationTokenSource();
        // Three popups are asked for at once, so the later ones wait. Cancelling the owner's token
        // before the second has its turn takes it out of the queue: it is not shown and gives no
        // answer.
        UIManager.Ask("EXIT", "First", "OK_BUTTON", "No", () => answers.Add("first"), CancellationToken.None);
        UIManager.Ask("EXIT", "Gone", "OK_BUTTON", "No", () => answers.Add("gone"), owner.Token);
        UIManager.ShowPopup(PopupNames.TwoButtons, popup => popup.Declined += () => answers.Add("declined"), "EXIT", "Last", "Yes", "No");
        owner.Cancel();
        game.Settle();

        // The second click must not fall through to the next popup, which has a button in the same
        // place; if it did, "Last" would be gone before the check.
        game.Click("PopupYes", times: 2);
        game.Settle();
        Assert.Equal("Last", game.Find<Label>("PopupMessage")?.Text);
        // Back on a popup with two buttons counts as a refusal and raises Declined.
        game.Press(UiKey.Back);

        Assert.Equal(["first", "declined"], answers);
        game.AssertOnly<MainMenuScreen>();
    }

    [Fact]
    public void A_dialog_that_names_its_first_control_keeps_the_focus_there()
    {
        using var game = new MenuGame();
        var panel = game.Host.World.Create("Name").Add(new NamePanel());
        panel.Open();
        game.Settle();
        Assert.Same(panel.Field, game.Host.Get<UiRoot>().Focus.Current);
    }

    [Fact]
    public void Each_visit_to_the_garage_has_fresh_menus()
    {
        using var game = new MenuGame();
        game.Go("Settings");
        // Leaves a popup open above the settings, so that a screen, a panel and a history are
        // there to be cleared by the new visit.
        game.Host.Get<Messenger>().Publish(Topics.UI.SHOW_NOT_ENOUGH_MONEY_POPUP, CurrencyType.Hard);
        GameStateManager.Instance.LoadMainMenu();
        game.Host.Finish(new GarageOpening().Open(game.Host));

        game.AssertOnly<MainMenuScreen>();
        Assert.Null(UIManager.Instance.CurrentPanel);
        Assert.False(UIMainFlow.Instance.CanGoBack);
        Assert.Empty(game.Complaints);
    }

    [Fact]
    public void News_that_waits_behind_another_popup_is_not_yet_told()
    {
        using var game = new MenuGame();
        PersistentDataManager.Instance.GetData<ProgressData>().playerStats.FavoriteCarStats["tumble"] = new();
        UIManager.ShowPopup(PopupNames.OneButton, null, "EXIT", "First", "OK_BUTTON");
        // The news is queued behind "First". It may be marked as told once its page is really
        // showing; marking it on queuing would lose it for a player who quits before that.
        game.Host.World.Find<MainMenuScreen>()!.EnqueuePopupsForDisplay(onlyNews: true);
        game.Settle();
        Assert.False(IsTold());

        game.Press(UiKey.Back);
        game.Settle();
        Assert.NotNull(game.Find<Label>("WhatsNewPage"));
        Assert.True(IsTold());

        // A missing entry reads as 0, so the news counts as told when the stored number equals the
        // present APP_VERSION.
        bool IsTold() => game.Host.Get<Preferences>().Get("Whats_New_Shown", 0) == MainMenuScreen.APP_VERSION;
    }

    private sealed class NamePanel : BasePanel
    {
        public TextField Field { get; } = new("", "", 10);

        /// <summary>
        /// The OK button could take the focus as well, but FirstFocus names the field. The field is
        /// made with the panel, not in here, so the test can compare the very same instance.
        /// </summary>
        protected override Element Build()
        {
            var dialog = new Dialog(Symbol.Account, "Name", "", new Button("OK")) { FirstFocus = Field };
            dialog.Body.Add(Field);
            return Overlay(dialog);
        }
    }
}
