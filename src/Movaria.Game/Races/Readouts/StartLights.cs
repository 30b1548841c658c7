using Movaria.Game.Audio;
using Movaria.Game.Hud;
using Movaria.Roads.Network;
using SkiaSharp;

namespace Movaria.Game.Races.Readouts;

/// <summary>Red lamps that come on one after another; when they turn green, the race has started.</summary>
public sealed class StartLights : Component
{
    private const float SecondsEach = 0.5f,
        GreenSeconds = 1.2f;

    private static readonly AudioElement LampSound = new(AudioCategoryID.Gameplay, "car/start-light"),
        StartSound = new(AudioCategoryID.Gameplay, "car/start-lights-out");

    private readonly LampRow _row = new();
    private Routine? _running;

    protected override void OnCreated()
    {
        Object.GetRequired<UIInGameBase>().Layout.Upper.Add(_row.Pin(Anchor.Top, top: 110));
        Listen(Topics.Level.HOT_RELOAD_RESET_UI, Hide);
        Listen(Topics.Racing.START_COUNTDOWN, () => Run(CountDown()));
        Listen(Topics.Racing.START_RACE, () => Run(ShowStart()));
    }

    private void Run(IEnumerator<Wait> lights)
    {
        _running?.Stop();
        _running = StartRoutine(lights);
    }

    private void Hide()
    {
        _running?.Stop();
        _row.Visible = false;
    }

    private IEnumerator<Wait> CountDown()
    {
        for (int lit = 1; lit <= Circuit.StartLamps; lit++)
        {
            _row.Show(lit, hasStarted: false);
            AudioManager.InstanceOrNull?.Play(LampSound);
            yield return Wait.Seconds(SecondsEach);
        }
    }

    private IEnumerator<Wait> ShowStart()
    {
        _row.Show(Circuit.StartLamps, hasStarted: true);
        AudioManager.InstanceOrNull?.Play(StartSound);
        yield return Wait.Seconds(GreenSeconds);
        _row.Visible = false;
    }

    private sealed class LampRow : Element
    {
        private const float Pitch = 62,
            Radius = 24;

        private int _lit;
        private bool _hasStarted;

        public LampRow()
        {
            (Name, Width, Height, Visible) = ("StartLights", Circuit.StartLamps * Pitch + 16, Pitch + 12, false);
        }

        public void Show(int lit, bool hasStarted)
        {
            (_lit, _hasStarted, Visible) = (lit, hasStarted, true);
            Invalidate();
        }

        protected override void Paint(Painter painter)
        {
            painter.Fill(LocalBounds, HudPlate.Ground, Corner.Large);
            for (int lamp = 0; lamp < Circuit.StartLamps; lamp++)
            {
                var middle = new SKPoint(8 + (lamp + 0.5f) * Pitch, Height / 2);
                var colour = _hasStarted ? Palette.Go : Palette.Brake;
                painter.Circle(middle, Radius, lamp < _lit ? colour : Palette.Slate);
                painter.Ring(middle, Radius + 3, Palette.Hairline, 2);
            }
        }
    }
}
