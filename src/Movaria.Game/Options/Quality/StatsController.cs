using Movaria.Game.Texts;
using Movaria.Rendering;

namespace Movaria.Game.Options.Quality;

/// <summary>F3, or four fingers on the screen, show what the frames cost.</summary>
public sealed class StatsController : Manager<StatsController>
{
    public const Key ToggleKey = Key.F3;

    private const float SecondsAveraged = 0.5f;

    [Inject]
    private Devices _devices;

    [Inject]
    private GameHost _game;

    [Inject]
    private Strings _strings;

    private readonly Label _figures = new("", TypeScale.Small);
    private Screen _screen = null!;
    private float _seconds,
        _longest;
    private int _frames;
    private bool _touchReleased = true;

    public void ToggleStats()
    {
        _screen.Enabled = !_screen.Enabled;
        (_seconds, _longest, _frames) = (0, 0, 0);
    }

    protected override void OnCreated()
    {
        var plate = new Panel(PanelLook.Solid) { Tint = Palette.GlassDeep }
            .Holding(_figures)
            .Pad(12, 3)
            .Pin(Anchor.Top)
            .Named("Statistics");
        _screen = Object.Add(
            new Screen
            {
                Content = plate,
                Depth = ScreenDepth.Effect,
                Enabled = false,
            }
        );
    }

    protected override void OnFrame()
    {
        if (_devices.WasPressed(ToggleKey) || HaveFourFingersCome())
            ToggleStats();
        if (!_screen.Enabled)
            return;

        _frames++;
        _seconds += Time.RealDelta;
        _longest = Math.Max(_longest, Time.RealDelta);
        if (_seconds < SecondsAveraged && _figures.Text.Length > 0)
            return;

        var drawn = _game.Get<Renderer>().Statistics;
        _figures.Text = _strings.Get(
            "STATISTICS_LINE",
            MathF.Round(_frames / _seconds),
            NumberFormatter.Format(_longest * 1000, "0.0"),
            drawn.DrawCalls,
            NumberFormatter.Format(drawn.Triangles),
            Environment.WorkingSet >> 20
        );
        (_seconds, _longest, _frames) = (0, 0, 0);
    }

    /// <summary>Once until all fingers have left the screen.</summary>
    private bool HaveFourFingersCome()
    {
        int fingers = _devices.Fingers.Count;
        bool haveCome = fingers == 4 && _touchReleased;
        _touchReleased = fingers == 0 || (_touchReleased && !haveCome);
        return haveCome;
    }
}
