using Movaria.City.Circuits;
using Movaria.Game.Audio;
using Movaria.Game.City;
using Movaria.Game.Hud;
using Movaria.Rendering.Scene;
using SkiaSharp;

namespace Movaria.Game.Races.Readouts;

/// <summary>
/// Red lamps that come on one after another, on the screen and over the start line; when they turn green, the race has started.
/// </summary>
public sealed class StartLights : Component
{
    private const float SecondsEach = 0.5f,
        GreenSeconds = 1.2f;

    private static readonly AudioElement LampSound = new(AudioCategoryID.Gameplay, "car/start-light"),
        StartSound = new(AudioCategoryID.Gameplay, "car/start-lights-out");

    private static readonly Vector3 Red = new Vector3(1, 0.05f, 0.025f) * 4,
        Green = new Vector3(0.03f, 0.85f, 0.3f) * 4;

    private readonly LampRow _row = new();
    private DrawnObject? _gantry;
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
        PutOut();
    }

    private void Show(int lit, bool hasStarted)
    {
        _row.Show(lit, hasStarted);
        for (int lamp = 0; lamp < StartLamps.Slots.Count; lamp++)
            _gantry?.Glow(
                StartLamps.Slots[lamp],
                lamp >= lit ? Vector3.Zero
                    : hasStarted ? Green
                    : Red
            );
    }

    private void PutOut()
    {
        Show(0, hasStarted: false);
        _row.Visible = false;
    }

    private IEnumerator<Wait> CountDown()
    {
        _gantry = CityMap.Instance.Scene.Props.FirstOrDefault(prop => prop.Model == StartLamps.Model)?.Shown;
        for (int lit = 1; lit <= StartLamps.Slots.Count; lit++)
        {
            Show(lit, hasStarted: false);
            AudioManager.InstanceOrNull?.Play(LampSound);
            yield return Wait.Seconds(SecondsEach);
        }
    }

    private IEnumerator<Wait> ShowStart()
    {
        Show(StartLamps.Slots.Count, hasStarted: true);
        AudioManager.InstanceOrNull?.Play(StartSound);
        yield return Wait.Seconds(GreenSeconds);
        PutOut();
    }

    private sealed class LampRow : Element
    {
        private const float Pitch = 62,
            Radius = 24;

        private int _lit;
        private bool _hasStarted;

        public LampRow()
        {
            (Name, Width, Height, Visible) = ("StartLights", StartLamps.Slots.Count * Pitch + 16, Pitch + 12, false);
        }

        public void Show(int lit, bool hasStarted)
        {
            (_lit, _hasStarted, Visible) = (lit, hasStarted, true);
            Invalidate();
        }

        protected override void Paint(Painter painter)
        {
            painter.Fill(LocalBounds, HudPlate.Ground, Corner.Large);
            for (int lamp = 0; lamp < StartLamps.Slots.Count; lamp++)
            {
                var middle = new SKPoint(8 + (lamp + 0.5f) * Pitch, Height / 2);
                var colour = _hasStarted ? Palette.Go : Palette.Brake;
                painter.Circle(middle, Radius, lamp < _lit ? colour : Palette.Slate);
                painter.Ring(middle, Radius + 3, Palette.Hairline, 2);
            }
        }
    }
}
