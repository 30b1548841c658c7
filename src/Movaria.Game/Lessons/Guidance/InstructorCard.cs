using Movaria.Game.Driving.Keys;
using Movaria.Game.Hud;
using Movaria.Game.Navigation;
using Movaria.Game.Texts;
using SkiaSharp;

namespace Movaria.Game.Lessons.Guidance;

/// <summary>The instructor's corner of the HUD: the lesson's name, how far it has come, the way, what to mind, and a tip.</summary>
internal sealed class InstructorCard : HudPlate
{
    private const float InnerWidth = 330,
        ProgressSteps = 110;

    private readonly DrivingKeys _keys;
    private readonly Column _way = new(),
        _care = new(),
        _tip = new();
    private readonly Panel _done = Bar(Palette.Signal).Wide(0);
    private readonly Label _distance = new("", TypeScale.Figure, Palette.Signal) { Visible = false };
    private int _shownDistance = -1;
    private (Advice? Way, Advice? Care, Advice? Tip, bool IsForPad) _shown;

    public InstructorCard(DrivingKeys keys)
    {
        (_keys, Name, Tint) = (keys, "Instructor", Palette.GlassDeep);
        var title = Localized.Label(MissionUtils.GetMissionConfigFromCurrentGameState()!.TitleKey, TypeScale.Label, Palette.Mist);
        var heading = new Row { title.Grows(), _distance }
            .Packs(Align.Center)
            .High(22);
        var progress = new Element { Bar(Palette.Hairline), _done.Pin(Anchor.TopLeft) }
            .High(3)
            .Gap(top: 4);
        Add(new Column { heading, progress, _way, _care, _tip }.Wide(InnerWidth));
        this.Pad(Space.M, 8, Space.M, 12);
    }

    /// <param name="share">Of the route, behind the car.</param>
    public void Show(Advice? way, Advice? care, Advice? tip, float share)
    {
        _done.Width = MathF.Round(Math.Clamp(share, 0, 1) * ProgressSteps) * InnerWidth / ProgressSteps;
        bool hasOtherKeys = _shown.IsForPad != _keys.UsesPad;
        if (way != _shown.Way || hasOtherKeys)
            Say(_way, way, Palette.Signal, TypeScale.BodyStrong);
        if (care != _shown.Care || hasOtherKeys)
            Say(_care, care, Palette.Amber, TypeScale.BodyStrong);
        if (tip != _shown.Tip)
            Say(_tip, tip, Palette.Mist, TypeScale.Body);
        _shown = (way, care, tip, _keys.UsesPad);
    }

    /// <summary>To a place to stop at, if there is one.</summary>
    public void ShowDistance(float? metres)
    {
        int distance = metres is { } left ? (int)MathF.Round(TripFormat.InShortUnit(left)) : -1;
        if (distance == _shownDistance)
            return;

        _shownDistance = distance;
        _distance.Visible = distance >= 0;
        _distance.Text = TripFormat.ShortDistance(distance);
    }

    private static Panel Bar(SKColor colour) =>
        new Panel(PanelLook.Solid)
        {
            Tint = colour,
            Edge = false,
            Radius = 1,
        }.High(3);

    private void Say(Column place, Advice? advice, SKColor colour, TextStyle style)
    {
        place.Clear();
        if (advice is null)
            return;

        var caps = advice.Actions.Select(_keys.NameOf).Where(name => name.Length > 0).Select(name => new KeyCap(name));
        var line = new Row(10).Holding([new Icon(advice.Symbol, 24, colour), Localized.Label(advice.TextKey, style).Wraps().Grows(), .. caps]);
        place.Add(line.Packs(Align.Center).Named(advice.TextKey).Gap(top: 10).EnterFrom(-14, 0));
    }
}
