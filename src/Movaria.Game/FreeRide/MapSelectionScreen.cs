using Movaria.Game.City.Lighting;
using Movaria.Game.Menus;
using Movaria.Game.Menus.Maps;
using Movaria.Game.Menus.Parts;
using Movaria.Game.States;

namespace Movaria.Game.FreeRide;

/// <summary>Where and when to drive, over a picture of just that.</summary>
public sealed class MapSelectionScreen : BaseScreen
{
    [Inject]
    private Assets _assets;

    [Inject]
    private NewItemsHolder _newItems;

    private string? _mapName;
    private DayTime _dayTime;

    public override Enum[] OpenedBy => [GameStateID.FreeRide];

    protected override bool RemembersFocus => false;

    // Reading a kind of file for the first time takes longer than a frame should: better now than at the opening.
    protected override void OnStarted() => _ = (MapsListsContainer.From(_assets), _newItems.NewCarsIds);

    protected override void OnOpen() => _dayTime = LightingResolver.LastDayTime;

    protected override Element Build()
    {
        var maps = new MapSelector(GameStateID.FreeRide, MapsListsContainer.From(_assets).GetMapsList(GameStateID.FreeRide));
        maps.Select(_mapName);
        var map = maps.SelectedMap ?? throw new InvalidOperationException("No map is open to free rides.");
        var (view, choices, waysOn) = (new Element(), new Element(), new Element());
        var dayTimes = Show(map);
        maps.OnSelectedMapChanged += other => dayTimes = Show(other);

        var page = Page(
            "FREE_RIDE",
            Plates
                .Ground(Palette.Ink)
                .With(ground => ground.Solid = true)
                .Holding(
                    view,
                    new Shade(ShadeSide.Top, 0.3f, 245),
                    new Shade(ShadeSide.Bottom, 0.62f, 245),
                    maps.Pin(Anchor.TopEdge, left: Space.Page - 10, top: 100, right: Space.Page),
                    choices.Wide(720).Pin(Anchor.BottomLeft, left: Space.Page, bottom: 80).EnterFrom(-40, 0),
                    waysOn.Wide(280).Pin(Anchor.BottomRight, right: Space.Page + 6, bottom: 80).EnterFrom(40, 0)
                )
        );
        page.TurnsWith(KeyHint.Page with { TextKey = "DAY_TIME_TITLE" }, by => dayTimes.Step(by));
        return page;

        DayTimeSelector Show(UIMapCardData chosen)
        {
            _mapName = chosen.MapName;
            var times = new DayTimeSelector(chosen, _dayTime, Strings);
            _dayTime = times.SelectedDayTime;
            FadeTo(view, chosen.PictureAt(_dayTime));
            times.Changed += time => FadeTo(view, chosen.PictureAt(_dayTime = time));
            // Not every car may drive on every map.
            waysOn.Clear();
            waysOn.Add(WaysOn());
            choices.Clear();
            choices.Add(
                new Column(Space.S)
                {
                    new Label(Text(chosen.LocalizedStringMapName), TypeScale.Hero).Shrinking(),
                    new Label(Text(chosen.LocalizedStringMapName + "_NOTE"), TypeScale.Body).Wraps(),
                    new Label(Text("DAY_TIME_TITLE"), TypeScale.Label, Palette.Signal).Gap(top: Space.M),
                    times,
                }
            );
            return times;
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
        var toGarage = RegisterAction(
            Departure.Action.ChooseCar,
            new Button(Text("CHANGE_CAR"), icon: Symbol.GarageVariant).Named("Select"),
            SetModeConfiguration
        );
        if (!Departure.SelectedCarWillDo())
            return new Column { Focused(toGarage) };

        var drive = new Button(Text("DRIVE"), ButtonKind.Primary, Symbol.Steering)
            .Named("Drive")
            .OnClick(SetModeConfiguration)
            .OnClick(Departure.DriveOff);
        return new Column(Space.M) { toGarage, Focused(drive).High(60) };
    }

    private void SetModeConfiguration()
    {
        LevelManager.Instance.SetTimeOfDay(_dayTime);
        LevelManager.Instance.GameStateConfiguration.IsInModeSelection = true;
    }
}
