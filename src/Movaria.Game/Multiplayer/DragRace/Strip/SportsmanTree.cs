using Movaria.Rendering;
using Movaria.Session;
using Movaria.Session.Timing;

namespace Movaria.Game.Multiplayer.DragRace.Strip;

/// <summary>
/// The tree of lamps at the start of a strip. It goes by the room's clock, so both racers see the same lamp at the same
/// moment. Lamps only come on; they go out together.
/// </summary>
internal sealed class SportsmanTree : Component
{
    private const double STAGE_DELAY = 1,
        LIGHTS_DELAY = 0.5;

    [Inject]
    private Renderer _renderer;

    private MeshView _view = null!;
    private NetSession? _session;
    private double _redAt;

    public enum Stage : byte
    {
        Idle,
        PreStageLeft,
        PreStageRight,
        StageLeft,
        StageRight,
        Yellow01,
        Yellow02,
        Yellow03,
        GreenLight,
        RedLight,
    }

    /// <summary>The lamps of this stage are lit, and those of all before it.</summary>
    public Stage CachedStageLevel { get; private set; }

    /// <param name="left">Seconds until the last lamp comes on, half a second after green.</param>
    public static Stage StageAt(double left)
    {
        // Each lamp stays the last one for as long as the next stage lasts.
        double sum = 0;
        for (var stage = Stage.RedLight; left > 0 && stage > Stage.Idle; stage--)
        {
            sum += stage >= Stage.Yellow01 ? LIGHTS_DELAY : STAGE_DELAY;
            if (sum > left)
                return stage - 1;
        }

        return left > 0 ? Stage.Idle : Stage.RedLight;
    }

    /// <param name="green">When the race begins.</param>
    public void StartLights(NetSession session, TickTimer green)
    {
        StopLights();
        (_session, _redAt) = (session, green.Target * TickTimer.TickSeconds + LIGHTS_DELAY);
    }

    public void StopLights()
    {
        _session = null;
        Show(Stage.Idle);
    }

    protected override void OnCreated()
    {
        TreeModel.Define(_renderer);
        _view = Object.Add(new MeshView { Mesh = TreeModel.Build() });
    }

    protected override void OnFrame()
    {
        if (_session is not null && StageAt(_redAt - _session.StepTime) is var stage && stage != CachedStageLevel)
            Show(stage);
    }

    private void Show(Stage stage)
    {
        CachedStageLevel = stage;
        for (var lamp = Stage.PreStageLeft; lamp <= Stage.RedLight; lamp++)
            _view.Drawn.Glow(TreeModel.SlotOf(lamp), lamp <= stage ? TreeModel.ColourOf(lamp) : Vector3.Zero);
    }
}
