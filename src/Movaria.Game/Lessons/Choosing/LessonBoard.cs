using Movaria.Game.Lessons.Career;
using Movaria.Game.Menus.Maps;
using Movaria.Game.Menus.Parts;
using Movaria.Game.States;

namespace Movaria.Game.Lessons.Choosing;

/// <summary>What the player has picked so far; it outlives the controls.</summary>
public sealed class LessonChoice
{
    /// <summary>From 1; 0 until one is picked.</summary>
    public int Mission { get; set; }

    public DayTime DayTime { get; set; } = DayTime.Day;
}

/// <summary>The list of lessons, the chosen route on the map, the time of day and the play button: in the menus, and after a lesson.</summary>
public sealed class LessonBoard : Element
{
    private const float ListWidth = 346,
        InfoWidth = 324,
        Left = Space.Page + ListWidth + Space.S,
        Right = Space.Page + InfoWidth + Space.M;

    private readonly LessonChoice _choice;
    private readonly MissionInfoBase _info;
    private readonly DayTimeSelector _dayTimes;
    private readonly Element _ground = new();
    private readonly Strings _strings;
    private readonly string _stars;
    private AtlasPage? _atlas;
    private RouteMap? _routeMap;

    public LessonBoard(UIMapCardData map, VehicleType vehicleType, LessonChoice choice, MissionInfoBase info, Strings strings)
    {
        (_choice, _info, _strings) = (choice, info, strings);
        _stars = ProgressionMissionManager.Instance.GetStarsText(vehicleType, map.MapName);
        Selector = new MissionSelector(UIMissionInfoData.AllOf(vehicleType, map.MapName), choice.Mission, strings);
        Selector.MissionSelected += Show;
        Selector.Confirmed += info.PlayButton.Click;
        _dayTimes = new DayTimeSelector(map, choice.DayTime, strings);
        _dayTimes.Changed += time => choice.DayTime = time;
        choice.DayTime = _dayTimes.SelectedDayTime;

        var (top, bottom) = (MenuPage.ContentMargin.Top, MenuPage.ContentMargin.Bottom);
        this.Holding(
            Plates.Ground(Palette.Asphalt).With(ground => ground.Solid = true),
            _ground,
            new Shade(ShadeSide.Left, 0.36f, 250),
            new Shade(ShadeSide.Top, 0.2f, 235),
            new Shade(ShadeSide.Bottom, 0.2f, 220),
            Selector.Wide(ListWidth + Space.S).Pin(Anchor.LeftEdge, left: Space.Page - Space.S, top: top - Space.S, bottom: bottom - Space.S),
            _dayTimes.High(84).Pin(Anchor.BottomEdge, left: Left, right: Right, bottom: bottom).EnterFrom(0, 30),
            info.Wide(InfoWidth).Pin(Anchor.RightEdge, right: Space.Page, top: top, bottom: bottom).EnterFrom(40, 0)
        );
        Show(Selector.Selected);
        ShowMap(GameHost.Current.Get<LessonAtlas>().Get(vehicleType, map.MapName), map.Thumbnail).Forget();
    }

    public MissionSelector Selector { get; }

    /// <summary>Puts the board under a heading with the map's stars; the page keys change the time of day.</summary>
    public MenuPage InPage()
    {
        var page = new MenuPage(_strings, _strings.Get("MISSIONS"), this);
        page.Heading.Add(new Row(6) { CurrencyLook.Stars.Icon(24), new Label(_stars, TypeScale.Figure).Named("MapStars") }.Packs(Align.Center));
        page.Heading.Holding(NextVehicle());
        page.TurnsWith(KeyHint.Page with { TextKey = "DAY_TIME_TITLE" }, by =>
        {
            if (_dayTimes.Visible)
                _dayTimes.Step(by);
        });
        return page;
    }

    private Row? NextVehicle() =>
        VehicleUnlocks.NextToOpen(ProgressionMissionManager.Instance.GetTotalStars()) is var (type, stars)
            ? new Row(6)
            {
                Symbol.Lock.Icon(16, Palette.Mist),
                new Label(_strings.Get("RESULT_VEHICLE_NEXT", _strings.Get(VehicleUnlocks.NameKeyOf(type))), TypeScale.Small).Gap(right: Space.Xs),
                CurrencyLook.Stars.Icon(16),
                new Label($"{stars}", TypeScale.BodyStrong),
            }
                .Packs(Align.Center)
                .Named("NextVehicle")
            : null;

    private async Task ShowMap(Task<AtlasPage> making, string photograph)
    {
        // Making the city takes seconds: its photograph stands in until then.
        var standIn = making.IsCompleted ? null : new Photograph(photograph) { Opacity = 0.55f };
        _ground.Holding(standIn);
        _atlas = await making;
        standIn?.FadeTo(0, Tempo.Slow);
        _routeMap = new RouteMap(_atlas.Map, new Edges(Left + 40, 170, Right + 44, 190));
        _ground.Add(_routeMap.Named("RouteMap").EnterFrom(0, 0));
        Show(Selector.Selected);
    }

    private void Show(UIMissionInfoData data)
    {
        var route = _atlas?.Routes.GetValueOrDefault(data.Mission.Id);
        _choice.Mission = data.Mission.Id;
        _dayTimes.Visible = data.Mission.DayTime is null;
        _info.UpdateMissionInfo(data, route?.Length);
        if (route is not null)
            _routeMap?.Show(route, data.Mission.Id);
    }
}
