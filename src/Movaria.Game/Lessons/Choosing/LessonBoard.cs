using System.Diagnostics.CodeAnalysis;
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

    /// <summary>No map is made for who goes on to the next one at once.</summary>
    private const float LeafingPause = 0.4f;

    private readonly float _roomForMaps;
    private readonly VehicleType _vehicleType;
    private readonly LessonChoice _choice;
    private readonly MissionInfoBase _info;
    private readonly Element _ground = new(),
        _choices = new();
    private readonly Strings _strings;
    private readonly Label _stars = new("", TypeScale.Figure) { Name = "MapStars" };
    private DayTimeSelector _dayTimes;
    private Element? _dayTimesHint;
    private AtlasPage? _atlas;
    private RouteMap? _routeMap;

    /// <param name="roomForMaps">The height of what chooses the map, above the route.</param>
    public LessonBoard(UIMapCardData map, VehicleType vehicleType, LessonChoice choice, MissionInfoBase info, Strings strings, float roomForMaps = 0)
    {
        (_vehicleType, _choice, _info, _strings, _roomForMaps) = (vehicleType, choice, info, strings, roomForMaps);
        this.Holding(
            Plates.Ground(Palette.Asphalt).With(ground => ground.Solid = true),
            _ground,
            new Shade(ShadeSide.Left, 0.36f, 250),
            new Shade(ShadeSide.Top, 0.2f, 235),
            new Shade(ShadeSide.Bottom, 0.2f, 220),
            _choices,
            info.Wide(InfoWidth)
                .Pin(Anchor.RightEdge, right: Space.Page, top: MenuPage.ContentMargin.Top, bottom: MenuPage.ContentMargin.Bottom)
                .EnterFrom(40, 0)
        );
        SetMap(map);
    }

    public MissionSelector Selector { get; private set; }

    [MemberNotNull(nameof(Selector), nameof(_dayTimes))]
    public void SetMap(UIMapCardData map)
    {
        _stars.Text = ProgressionMissionManager.Instance.GetStarsText(_vehicleType, map.MapName);
        Selector = new MissionSelector(UIMissionInfoData.AllOf(_vehicleType, map.MapName), _choice.Mission, _strings);
        Selector.MissionSelected += Show;
        _dayTimes = new DayTimeSelector(map, _choice.DayTime, _strings);
        _dayTimes.Changed += time =>
        {
            _choice.DayTime = time;
            _info.ShowPay(Selector.Selected, time);
        };
        _choice.DayTime = _dayTimes.SelectedDayTime;

        var (top, bottom) = (MenuPage.ContentMargin.Top, MenuPage.ContentMargin.Bottom);
        _choices.Clear();
        _choices.Holding(
            Selector.Wide(ListWidth + Space.S).Pin(Anchor.LeftEdge, left: Space.Page - Space.S, top: top - Space.S, bottom: bottom - Space.S),
            _dayTimes.High(84).Pin(Anchor.BottomEdge, left: Left, right: Right, bottom: bottom).EnterFrom(0, 30)
        );
        bool isLeafing = _atlas is not null;
        (_atlas, _routeMap) = (null, null);
        Show(Selector.Selected);
        ShowRoutes(map, isLeafing).Forget();
    }

    /// <summary>Puts the board under a heading with the map's stars; the page keys change the time of day.</summary>
    public MenuPage InPage()
    {
        var page = new MenuPage(_strings, _strings.Get("MISSIONS"), this);
        page.Heading.Add(new Row(6) { CurrencyLook.Stars.Icon(24), _stars }.Packs(Align.Center));
        page.Heading.Holding(NextVehicle());
        page.GoesOnWith(_info.PlayButton.Click);
        _dayTimesHint = page.TurnsWith(KeyHint.Page with { TextKey = "DAY_TIME_TITLE" }, by =>
        {
            if (_dayTimes.Visible)
                _dayTimes.Step(by);
        });
        _dayTimesHint.Visible = _dayTimes.Visible;
        return page;
    }

    protected override void OnKey(ref KeyEvent e)
    {
        var focus = Root!.Focus;
        // From the maps to the times of day below them, though the list of lessons is nearer.
        if (e.Key == UiKey.Down && Children[^1] is MapSelector maps && focus.Current!.IsInside(maps))
            e.Handled = focus.TryStepWithin(_dayTimes, e.Key);
        // From the first of these to the chosen lesson, however far up in its list that is: else the way back would be next.
        else if (e.Key == UiKey.Left && focus.Current == focus.FirstIn(_dayTimes) && focus.FirstIn(Selector) is { } lesson)
        {
            e.Handled = true;
            focus.StepTo(lesson);
        }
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

    private async Task ShowRoutes(UIMapCardData map, bool isLeafing)
    {
        // Making the map takes seconds: its photograph stands in until then.
        var standIn = new Photograph(map.Thumbnail) { Opacity = 0.55f };
        _ground.Clear();
        _ground.Add(standIn);
        if (isLeafing)
            await Wait.RealSeconds(LeafingPause);
        if (standIn.Parent != _ground)
            return;
        var atlas = await GameHost.Current.Get<LessonAtlas>().Get(_vehicleType, map.MapName);
        // The player may have chosen another map meanwhile.
        if (standIn.Parent != _ground)
            return;

        standIn.FadeTo(0, Tempo.Slow);
        _atlas = atlas;
        _routeMap = new RouteMap(_atlas.Map, new Edges(Left + 40, MenuPage.ContentMargin.Top + _roomForMaps, Right + 44, 190));
        _ground.Add(_routeMap.Named("RouteMap").EnterFrom(0, 0));
        Show(Selector.Selected);
    }

    private void Show(UIMissionInfoData data)
    {
        var route = _atlas?.Routes.GetValueOrDefault(data.Mission.Place);
        _choice.Mission = data.Mission.Place;
        bool hasChoiceOfTime = data.Mission.DayTime is null;
        _dayTimes.Visible = hasChoiceOfTime;
        _dayTimesHint?.Visible = hasChoiceOfTime;
        _info.UpdateMissionInfo(data, route?.Length);
        _info.ShowPay(data, _choice.DayTime);
        if (route is not null)
            _routeMap?.Show(route, data.Mission.Place);
    }
}
