using Movaria.Game.Online;

namespace Movaria.Game.Races.Results;

/// <summary>
/// The lap times alone, without a reward. Each race of the game pays and ends with <see cref="UIRaceComplete"/>; this is for
/// a mere practice.
/// </summary>
public sealed class RaceCompletePanel : RacePanel
{
    private const float Delay = 4;

    public void ShowDelayed() => Invoke(Open, Delay);

    protected override void OnOpen()
    {
        base.OnOpen();
        AnalyticsEventsHandler.LogLevelEndEvent("0", AnalyticsKeywords.Progression.EndType.FINISHED);
    }

    protected override Element Build()
    {
        var buttons = new Row(Space.M)
        {
            new Button(Text("GARAGE"), ButtonKind.Quiet, Symbol.GarageVariant).Named("MainMenu").OnClick(LoadMainMenu),
            new Button(Text("RESULT_AGAIN"), icon: Symbol.Restart).Named("RestartMission").OnClick(RestartMission),
            Focused(new Button(Text("RACE_NEXT"), ButtonKind.Primary, Symbol.ArrowRightBold).Named("NextMission").OnClick(NextMission)),
        };
        var laps = new Column(Space.S).Holding([.. LapRows()]);
        return new Element
        {
            Frost(),
            Headline(TrackName, Text("RACE_FINISH"), Palette.Signal),
            laps.Pin(Anchor.Left, left: Space.Page),
            buttons.Pin(Anchor.BottomRight, right: Space.Page, bottom: 40),
        };
    }
}
