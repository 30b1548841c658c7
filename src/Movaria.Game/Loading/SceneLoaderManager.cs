using System.Runtime.ExceptionServices;
using Movaria.Game.Audio;
using Movaria.Game.Menus.Maps;
using Movaria.Game.Menus.Parts;
using Movaria.Game.States;

namespace Movaria.Game.Loading;

/// <summary>
/// Carries out every change of level. Its tasks end when the run does, well or badly: a failed load has by then
/// been logged and the way to the garage taken.
/// </summary>
public static class SceneLoaderManager
{
    /// <summary>A level is being built. Restarts in place don't count.</summary>
    public static bool IsLoading => Runner.IsLoading;

    /// <summary>A load or a restart is under way.</summary>
    public static bool IsRunning => Runner.IsRunning;

    private static StepRunner Runner => GameHost.Current.Get<StepRunner>();

    private static LevelState State => (LevelState)GameStateManager.Instance.CurrentState!;

    private static GameStateConfiguration Configuration => LevelManager.Instance.GameStateConfiguration;

    /// <summary>Builds a scene with the steps of the current game state.</summary>
    /// <param name="onComplete">Called only if the level has really been built.</param>
    public static Task LoadScene(string sceneName, bool stopAllAudio, Action? onComplete = null)
    {
        StopSounds(stopAllAudio);
        MarkAsPlayed(sceneName);
        return Runner.Load(State.LoadSteps(sceneName), onComplete);
    }

    /// <summary>Starts the running level again with a new car; map and traffic stay.</summary>
    public static Task HotReloadMission()
    {
        if (IsRunning)
            return Task.CompletedTask;

        GameStateManager.Instance.BeginJourney();
        return Runner.Restart(State.RestartSteps());
    }

    /// <summary>After the map's last mission it leads to the garage.</summary>
    public static Task HotReloadNextMission()
    {
        if (IsRunning)
            return Task.CompletedTask;

        var plan = GameStateManager.Instance.Plan;
        if (plan.Mission >= plan.NumberOfMissions)
        {
            GameStateManager.Instance.LoadMainMenu();
            return Task.CompletedTask;
        }

        LevelManager.Instance.SetMission(plan.Mission + 1);
        return State.Restart();
    }

    /// <summary>Waits until no run is under way; it needs no limit, because every step has one.</summary>
    public static async Task Settled()
    {
        await Wait.Until(static () => !IsRunning && GameStateManager.InstanceOrNull is { CurrentState: not null }, Wait.Forever);
        if (GameHost.Current.Failure is { } failure)
            ExceptionDispatchInfo.Throw(failure);
    }

    private static void MarkAsPlayed(string sceneName)
    {
        if (GameStateManager.Instance.IsGarageState)
            return;

        var newItems = GameHost.Current.Get<NewItemsHolder>();
        newItems.SetMapPlayed(Configuration.GameStateID, Configuration.VehicleType, sceneName);
        newItems.SetVehicleCategoryPlayed(Configuration.GameStateID, Configuration.VehicleType);
    }

    private static void StopSounds(bool stopAllAudio)
    {
        if (AudioManager.InstanceOrNull is not { } audio)
            return;

        const float fade = Cover.FadeSeconds;
        if (stopAllAudio)
        {
            audio.StopAll(fade);
            return;
        }

        audio.StopAll(AudioCategoryID.MenuMusic, fade);
        audio.StopAll(AudioCategoryID.RadioMusic, fade);
        audio.StopAll(AudioCategoryID.Gameplay, fade);
    }
}
