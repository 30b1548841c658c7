using Movaria.Game.Core;
using Movaria.Game.Menus.Parts;
using Movaria.Game.Options;
using Movaria.Game.States;

namespace Movaria.Game.Menus.Maps;

/// <summary>Day, sunset, night or rain for the next drive, each shown by a picture of the map. The lowest quality has no night.</summary>
public sealed class DayTimeSelector : Element
{
    private static readonly (DayTime Time, Symbol Symbol, string Key)[] Choices =
    [
        (DayTime.Day, Symbol.WeatherSunny, "DAY_TIME_DAY"),
        (DayTime.Sunset, Symbol.WeatherSunset, "DAY_TIME_SUNSET"),
        (DayTime.Night, Symbol.WeatherNight, "DAY_TIME_NIGHT"),
        (DayTime.Rain, Symbol.WeatherPouring, "DAY_TIME_RAIN"),
    ];

    private readonly Dictionary<DayTime, PhotoCard> _cards = [];

    /// <summary>The cards share the width that it is given.</summary>
    public DayTimeSelector(UIMapCardData map, DayTime currentDayTime, Strings strings)
    {
        bool hasNight = LevelDetail.Current.HasAllLamps;
        var row = new Row(14);
        foreach (var (time, symbol, key) in Choices.Where(choice => hasNight || choice.Time != DayTime.Night))
        {
            var caption = new Row(6) { symbol.Icon(20), new Label(strings.Get(key), TypeScale.Subheading).Shrinking().Grows() };
            _cards[time] = new PhotoCard(map.PictureAt(time), caption.Packs(Align.Center).Pad(10, 0, 6, 11)).Named(time.ToString());
            row.Add(_cards[time].Grows().OnClick(() => SetDayTime(time)));
        }

        if (!hasNight)
            row.Add(new WhyNoNight(strings).Grows());
        Height = 100;
        Add(row);
        SetDayTime(_cards.ContainsKey(currentDayTime) ? currentDayTime : DayTime.Day);
    }

    public event Action<DayTime>? Changed;

    public DayTime SelectedDayTime { get; private set; }

    /// <summary>A time that isn't on offer changes nothing.</summary>
    public void SetDayTime(DayTime dayTime)
    {
        if (!_cards.ContainsKey(dayTime) || dayTime == SelectedDayTime)
            return;

        SelectedDayTime = dayTime;
        foreach (var (time, card) in _cards)
            card.IsChosen = time == dayTime;
        Changed?.Invoke(dayTime);
    }

    /// <summary>Draws the weather first; if it is dry, the time of day.</summary>
    public void UpdateTogglesWithRandom(float dayWeight = 1, float sunsetWeight = 1, float nightWeight = 1, float sunWeight = 1, float rainWeight = 1)
    {
        var weather = new WeightedList<bool>(Chance.Of("time of day"));
        weather.AddEntry(false, sunWeight);
        weather.AddEntry(true, rainWeight);
        var times = new WeightedList<DayTime>(Chance.Of("time of day"));
        times.AddEntry(DayTime.Day, dayWeight);
        times.AddEntry(DayTime.Sunset, sunsetWeight);
        if (_cards.ContainsKey(DayTime.Night))
            times.AddEntry(DayTime.Night, nightWeight);
        SetDayTime(weather.GetRandom() ? DayTime.Rain : times.GetRandom());
    }

    /// <summary>To the next or the previous card, and round at the ends.</summary>
    public void Step(int by)
    {
        var times = _cards.Keys.ToList();
        SetDayTime(times[(times.IndexOf(SelectedDayTime) + by + times.Count) % times.Count]);
    }

    public void DisableToggleInteractions() => Inert = true;

    /// <summary>It takes the focus like a card. Otherwise keys and gamepad would go from the last card to another row.</summary>
    private sealed class WhyNoNight : ClickControl
    {
        public WhyNoNight(Strings strings)
        {
            Name = nameof(WhyNoNight);
            var title = new Row(6)
            {
                Symbol.WeatherNight.Icon(18, Palette.Mist),
                new Label(strings.Get("DAY_TIME_NIGHT"), TypeScale.Label, Palette.Mist),
            };
            Add(
                new Panel(PanelLook.Solid) { Tint = Palette.GlassDeep, Radius = Corner.Small }.Holding(
                    new Column(4)
                    {
                        title.Packs(Align.Center),
                        new Label(strings.Get("DAY_TIME_NO_NIGHT"), TypeScale.Small, Palette.Mist).Wraps(),
                    }.Pin(Anchor.TopEdge, left: 10, top: 12, right: 10)
                )
            );
        }

        protected override void OnClick() => Root?.Play(UiCue.Denied);

        protected override void PaintOver(Painter painter) => PaintRing(painter, Corner.Small);
    }
}
