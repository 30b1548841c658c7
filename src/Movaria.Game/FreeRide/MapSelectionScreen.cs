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
        maps.OnSelectedMapChanged += other =>
        {
            _mapName = other.MapName;
            Rebuild();
        };

        var dayTimes = new DayTimeSelector(map, _dayTime, Strings);
        _dayTime = dayTimes.SelectedDayTime;
        var view = new Element { new Photograph(map.PictureAt(_dayTime)) };
        dayTimes.Changed += time => FadeTo(view, map.PictureAt(_dayTime = time));

        var words = new Column(Space.S)
        {
            new Label(Text(map.LocalizedStringMapName), TypeScale.Hero).Shrinking(),
            new Label(Text(map.LocalizedStringMapName + "_NOTE"), TypeScale.Body).Wraps(),
            new Label(Text("DAY_TIME_TITLE"), TypeScale.Label, Palette.Signal).Gap(top: Space.M),
            dayTimes,
        };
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
                    words.Wide(720).Pin(Anchor.BottomLeft, left: Space.Page, bottom: 80).EnterFrom(-40, 0),
                    WaysOn().Wide(280).Pin(Anchor.BottomRight, right: Space.Page + 6, bottom: 80).EnterFrom(40, 0)
                )
        );
        page.TurnsWith(KeyHint.Page with { TextKey = "DAY_TIME_TITLE" }, dayTimes.Step);
        return page;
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
