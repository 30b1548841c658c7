using Movaria.Game.Hud;
using Movaria.Game.Texts;

namespace Movaria.Game.Races.Readouts;

/// <summary>Shows the time of each lap in the middle of the picture for a moment.</summary>
public sealed class UIInGameRacing : Component
{
    private const float ShownSeconds = 2;

    private readonly Label _lapTime = new Label("", TypeScale.FigureLarge).Named("LapTime");
    private Element _popup = null!;
    private Routine? _deactivate;

    public void OnLapCompleted(TimeSpan lap)
    {
        _lapTime.Text = TimeFormatter.Race(lap);
        _popup.Visible = true;
        _popup.Zoom = 1.4f;
        _popup.ZoomTo(1, Tempo.Panel);
        // A new lap must not be hidden by the one before it.
        _deactivate?.Stop();
        _deactivate = StartRoutine(Deactivate());
    }

    protected override void OnCreated()
    {
        var words = new Column(0) { Localized.Label("RACE_LAP", TypeScale.Label, Palette.Mist), _lapTime }.Packs(Align.Center);
        _popup = new HudPlate { words }
            .Pad(Space.L, 10)
            .Named("LapPopup");
        _popup.Visible = false;
        Object.GetRequired<UIInGameBase>().Layout.Upper.Add(_popup.Pin(Anchor.Top, top: 110));
        Listen(Topics.Racing.LAP_COMPLETED, OnLapCompleted);
    }

    private IEnumerator<Wait> Deactivate()
    {
        yield return Wait.Seconds(ShownSeconds);
        _popup.Visible = false;
    }
}
