using Movaria.Game.Menus.Parts;
using Movaria.Game.States;

namespace Movaria.Game.Menus.Maps;

/// <summary>Where and when to drive, over a picture of just that. Each mode that lets the player choose a map derives its own.</summary>
public abstract class MapScreen(GameStateID mode, string titleKey) : BaseScreen
{
    [Inject]
    private Assets _assets;

    [Inject]
    private NewItemsHolder _newItems;

    [Inject]
    private Preferences _preferences;

    private MenuPage _page = null!;
    private Button _wayOn = null!;

    public sealed override Enum[] OpenedBy => [mode];

    protected sealed override bool RemembersFocus => false;

    private static GameStateManager States => GameStateManager.Instance;

    protected MapSelector Maps { get; private set; } = null!;

    /// <summary>The screen goes with each drive, but the next one offers the map that the player chose last.</summary>
    private string LastMapKey => $"LastMap{mode}";

    // Reading a kind of file for the first time takes longer than a frame should: better now than at the opening.
    protected override void OnStarted() => _ = (MapsListsContainer.From(_assets), _newItems.NewCarsIds);

    // Only lessons are for one kind of vehicle. What was chosen there last would hide which maps are new here.
    protected override void OnOpen() => States.Plan = States.Plan with { VehicleType = VehicleType.Car };

    /// <summary>What else the mode lets the player choose, over the times of day.</summary>
    protected virtual Element? Choices() => null;

    /// <summary>What the mode shows over the ways on, once for all maps.</summary>
    protected virtual Element? Aside() => null;

    /// <summary>On the way to the road or to the garage: writes into the plan what the mode lets the player choose besides map and time.</summary>
    protected virtual void SetModeConfiguration() => States.Plan = States.Plan with { IsInModeSelection = true };

    protected sealed override Element Build()
    {
        Maps = new MapSelector(mode, MapsListsContainer.From(_assets).GetMapsList(mode));
        Maps.Select(_preferences.Get(LastMapKey, ""));
        var map = Maps.SelectedMap ?? throw new InvalidOperationException($"No map is open to {mode}.");
        var (view, choices, waysOn) = (new Element(), new Element(), new Element());
        var dayTimes = Show(map);
        Maps.OnSelectedMapChanged += other => dayTimes = Show(other);

        _page = Page(
            titleKey,
            Plates
                .Ground(Palette.Ink)
                .With(ground => ground.Solid = true)
                .Holding(
                    view,
                    new Shade(ShadeSide.Top, 0.3f, 245),
                    new Shade(ShadeSide.Bottom, 0.62f, 245),
                    Maps.Pin(Anchor.TopEdge, left: Space.Page - 10, top: 100, right: Space.Page),
                    Aside()?.Wide(320).Pin(Anchor.TopRight, top: 244, right: Space.Page + 6).EnterFrom(40, 0),
                    choices.Wide(720).Pin(Anchor.BottomLeft, left: Space.Page, bottom: 80).EnterFrom(-40, 0),
                    waysOn.Wide(280).Pin(Anchor.BottomRight, right: Space.Page + 6, bottom: 80).EnterFrom(40, 0)
                )
        );
        _page.GoesOnWith(() => _wayOn.Click());
        _page.TurnsWith(KeyHint.Page with { TextKey = "DAY_TIME_TITLE" }, by => dayTimes.Step(by));
        return _page;

        DayTimeSelector Show(UIMapCardData chosen)
        {
            _preferences.Set(LastMapKey, chosen.MapName);
            var times = new DayTimeSelector(chosen, States.Plan.DayTime, Strings);
            times.Changed += SetTime;
            SetTime(times.SelectedDayTime);
            // Not every car may drive on every map.
            waysOn.Clear();
            waysOn.Add(WaysOn());
            choices.Clear();
            choices.Add(
                new Column(Space.S)
                {
                    new Label(Text(chosen.LocalizedStringMapName), TypeScale.Hero).Shrinking(),
                    new Label(Text(chosen.LocalizedStringMapName + "_NOTE"), TypeScale.Body).Wraps(),
                    Choices(),
                    new Label(Text("DAY_TIME_TITLE"), TypeScale.Label, Palette.Signal).Gap(top: Space.M),
                    times,
                }
            );
            return times;

            void SetTime(DayTime time)
            {
                LevelManager.Instance.SetTimeOfDay(time);
                FadeTo(view, chosen.PictureAt(time));
            }
        }
    }

    private static void FadeTo(Element view, string picture)
    {
        var next = new Photograph(picture);
        view.Add(next.After(Tempo.Slow.Seconds, _ =>
            {
                while (view.Children[0] != next)
                    view.Remove(view.Children[0]);
            }));
    }

    private Column WaysOn()
    {
        _wayOn = RegisterAction(
            Departure.Action.ChooseCar,
            new Button(Text("CHANGE_CAR"), icon: Symbol.GarageVariant).Named("Select"),
            SetModeConfiguration
        );
        var ways = new Column(Space.M) { _wayOn };
        if (Departure.SelectedCarLacks(States.Plan.MapName) is null)
            ways.Add(_wayOn = new Button(Text("DRIVE"), ButtonKind.Primary, Symbol.Steering).Named("Drive").High(60).OnClick(DriveOff));
        Focused(_wayOn);
        return ways;
    }

    // The mode may have to ask first. Until it has an answer, all choices stay as they were when the player pressed "Drive".
    private void DriveOff()
    {
        SetModeConfiguration();
        _page.Inert = true;
        Departure.DriveOff(onRefused: () =>
        {
            _page.Inert = false;
            TakeFocus();
        });
    }
}
