using System.Diagnostics;
using Movaria.Game.Loading.Steps.Frontend;
using Movaria.Game.Menus;
using Movaria.Game.Menus.Popups;
using Movaria.Game.Online;
using Movaria.Game.States;

namespace Movaria.Game.Loading;

/// <summary>Runs lists of load steps, one list at a time, and finds a way back when one fails.</summary>
internal sealed class StepRunner(GameHost game, Messenger messenger)
{
    /// <summary>Real seconds after which a step counts as stuck. The slowest, a map that is made on two cores, takes five.</summary>
    public const float StepLimit = 120;

    private const string LOADING_START = "loading_start";
    private const string LOADING_COMPLETE = "loading_complete";

    private CancellationTokenSource? _current;
    private Task _latest = Task.CompletedTask;
    private string? _apology;

    public bool IsLoading { get; private set; }

    public bool IsRunning => _current is not null;

    /// <summary>Builds a level. A run that is under way ends first, quietly.</summary>
    public Task Load(IReadOnlyList<ILoadSceneStep> steps, Action? onComplete = null)
    {
        IsLoading = true;
        return Start(steps, onComplete);
    }

    /// <summary>Rebuilds a part of the running level; ignored during another run.</summary>
    public Task Restart(IReadOnlyList<ILoadSceneStep> steps) => IsRunning ? Task.CompletedTask : Start(steps, null);

    private Task Start(IReadOnlyList<ILoadSceneStep> steps, Action? onComplete)
    {
        var older = _current;
        _current = new CancellationTokenSource();
        older?.Cancel();
        return _latest = Run(steps, onComplete, _latest, _current);
    }

    private async Task Run(IReadOnlyList<ILoadSceneStep> steps, Action? onComplete, Task older, CancellationTokenSource run)
    {
        using var busy = game.Busy.Take();
        try
        {
            // Also without an older run: the state that asks for a load is entered completely before its first step.
            await Wait.For(older);
            await RunLoadSceneSteps(steps, new LoadRun(game, run.Token));
        }
        catch (Exception) when (run.IsCancellationRequested)
        {
            return;
        }
        catch (Exception failure)
        {
            run.Cancel();
            (_current, IsLoading) = (null, false);
            Recover(failure);
            return;
        }

        FaultlogBreadcrumbs.SetLoadingStep(LOADING_COMPLETE);
        messenger.Publish(Topics.Loading.LOADING_COMPLETE);
        // A listener may have started the next load already.
        if (_current != run)
            return;

        (_current, IsLoading) = (null, false);
        onComplete?.Invoke();
        if (_apology is not null)
            Apologise(_apology);
    }

    private async Task RunLoadSceneSteps(IReadOnlyList<ILoadSceneStep> steps, LoadRun load)
    {
        var watch = Stopwatch.StartNew();
        bool isHandedOver = false;
        FaultlogBreadcrumbs.SetLoadingStep(LOADING_START);
        foreach (var step in steps)
            step.BeginAhead(load);
        for (int i = 0; i < steps.Count; i++)
        {
            load.Cancel.ThrowIfCancellationRequested();
            string name = steps[i].GetType().Name;
            LoadingScreenController.InstanceOrNull?.UpdateLoadingBar((i + 1f) / steps.Count);
            game.Log.Info($"LOADING-TIME Started step {name} at {watch.Elapsed}");
            FaultlogBreadcrumbs.SetLoadingStep(name);

            // The frame between two steps lets the bar move, and what the step has made start. Once the player has the level,
            // it would only keep him waiting.
            var work = steps[i].Run(load);
            bool isOver = isHandedOver && work.IsCompleted;
            if (!isOver && !await Wait.Until(() => work.IsCompleted, steps[i].WaitsForPlayer ? Wait.Forever : StepLimit))
                throw new LoadException($"{name} did not end within {StepLimit} s");
            await work;
            isHandedOver |= steps[i] is HideLoadingScreenStep;
            game.Log.Info($"LOADING-TIME Ended step {name} at {watch.Elapsed}");
        }

        load.Cancel.ThrowIfCancellationRequested();
    }

    private void Recover(Exception failure)
    {
        if (GameStateManager.InstanceOrNull is not { IsGarageState: false } states)
        {
            game.Fail(failure);
            return;
        }

        game.Log.Error(failure, "The level could not be loaded");
        _apology = (failure as LoadException)?.TextKey ?? "LOAD_FAILED";
        states.LoadMainMenu();
    }

    private void Apologise(string text)
    {
        _apology = null;
        UIManager.ShowPopup(PopupNames.OneButton, null, "LOAD_FAILED_TITLE", text, "OK_BUTTON");
    }
}
