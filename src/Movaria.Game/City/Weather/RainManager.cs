using Movaria.Game.Audio;
using Movaria.Game.City.Lighting;
using Movaria.Game.Options;
using Movaria.Game.States;
using Movaria.Rendering;

namespace Movaria.Game.City.Weather;

/// <summary>The rain of a level: its drops, its sound, and the wet road under the player's tyres.</summary>
public sealed class RainManager : Manager<RainManager>
{
    public const string RAIN_MANAGER = "RainManager";

    private const float SecondsToChange = .6f,
        SecondsHiddenAfterSkip = 1;

    /// <summary>Whether drops fall on the player; comes when that changes.</summary>
    public static readonly Topic<bool> OnRainStateChanged = new("rainStateChanged");

    /// <summary>Whether something keeps the rain off; comes with every block and release.</summary>
    public static readonly Topic<bool> OnPauseRain = new("pauseRain");

    [Inject]
    private Assets _assets;

    [Inject]
    private Renderer _renderer;
    private RainSceneData _rainData = null!;
    private Guid _sound;
    private int _externalRainBlockCount,
        _drops;
    private bool _cinematicStopped,
        _stopRipple;
    private float _mostRipples = 1;
    private double _hiddenUntil;

    public static bool IsExternallyRainBlocked => InstanceOrNull?._externalRainBlockCount > 0;

    public bool IsFalling { get; private set; }

    /// <summary>The share of the drops that are in the air, 0 to 1.</summary>
    public float Density { get; private set; }

    /// <summary>A rain that is there already goes on.</summary>
    public static void MakeItRain() => (InstanceOrNull ?? Create()).Initialize();

    /// <summary>Blocks are counted: it rains again when each has been released.</summary>
    public static void SetExternalRainBlocked(bool blocked)
    {
        if (InstanceOrNull is not { } rain)
            return;

        rain._externalRainBlockCount = Math.Max(0, rain._externalRainBlockCount + (blocked ? 1 : -1));
        rain.Publish(OnPauseRain, rain._externalRainBlockCount > 0);
    }

    public void DestroyRain() => Object.DestroyNow();

    /// <summary>Lets the puddles come to rest, or has the drops ruffle them again, until the rain itself begins or ends.</summary>
    public void StopRipple(bool shouldStop) => _stopRipple = shouldStop;

    /// <summary>Changes to the first of these skies that bears the map's name. Without one, all stays as it is.</summary>
    public void ChangeSkybox(IReadOnlyList<BakedLightingScenarioData>? skies)
    {
        string map = LevelManager.Instance.GameStateConfiguration.MapName;
        if (skies?.FirstOrDefault(sky => sky.Id.Contains(map, StringComparison.Ordinal)) is { } own)
            LightingScenarioSwitcher.LoadScenario(own, _renderer.Environment);
    }

    protected override void OnCreated()
    {
        _rainData = _assets.Get<RainSceneData>(RainSceneData.Address);
        Listen(Topics.Level.CINEMATIC_STOPPED, OnCinematicStopped);
        Listen(Topics.Level.CINEMATIC_SKIPPED, OnCinematicSkipped);
    }

    protected override void OnFrame()
    {
        bool falls = _cinematicStopped && Time.Now >= _hiddenUntil && _externalRainBlockCount == 0;
        if (falls != IsFalling)
        {
            StopRipple(!falls);
            Publish(OnRainStateChanged, IsFalling = falls);
        }

        var sky = _renderer.Environment;
        Density = Math.Clamp(Density + (falls ? 1 : -1) * Time.Delta / SecondsToChange, 0, 1);
        sky.RainDrops = (int)(_drops * Density);
        sky.Ripples = Math.Clamp(sky.Ripples + (_stopRipple ? -1 : 1) * Time.Delta / SecondsToChange, 0, _mostRipples);
        WetTheTyres(_renderer.Environment.Wetness);
    }

    protected override void OnDestroyed()
    {
        (_renderer.Environment.RainDrops, _renderer.Environment.Ripples) = (0, 1);
        WetTheTyres(0);
        AudioManager.InstanceOrNull?.Stop(_sound);
        if (IsFalling)
            Publish(OnRainStateChanged, IsFalling = false);
        if (_externalRainBlockCount > 0)
            Publish(OnPauseRain, false);
    }

    private static RainManager Create()
    {
        var home = GameHost.Current.World.Create(RAIN_MANAGER);
        GameHost.Current.Log.Info("Make it rain!");
        home.Add(new RainCover());
        home.Add(new ThunderSound());
        return home.Add(new RainManager());
    }

    private static void WetTheTyres(float wetness) => LevelManager.InstanceOrNull?.PlayerCar.Alive?.Wetness = wetness;

    private void Initialize()
    {
        (_drops, _mostRipples) = (LevelDetail.Current.RainDrops, LevelDetail.Current.Ripples);
        // A lesson that has begun already won't announce the end of its opening shot again.
        _cinematicStopped = GameStateManager.Mode is not { AwaitsOpeningShot: true };
        Density = _cinematicStopped ? 1 : 0;
        _renderer.Environment.Ripples = Density * _mostRipples;
        _stopRipple = !_cinematicStopped;
        if (
            AudioManager.InstanceOrNull is not { } audio
            || audio.IsPlaying(_sound)
            || _rainData.RainSounds.Count == 0
            || LevelManager.InstanceOrNull?.GameStateConfiguration.MapName == SceneNames.MONTREAL
        )
            return;

        var element = _rainData.RainSounds[Chance.Of("rain").Next(_rainData.RainSounds.Count)];
        _sound = audio.Play(element, manner: new() { Loop = true });
        Publish(Topics.Audio.PLAY_RAIN, (_sound, element));
    }

    private void OnCinematicStopped() => _cinematicStopped = true;

    private void OnCinematicSkipped() => (_cinematicStopped, _hiddenUntil, Density) = (true, Time.Now + SecondsHiddenAfterSkip, 0);
}
