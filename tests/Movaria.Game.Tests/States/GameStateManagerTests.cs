/*
 * Checks how GameStateManager changes states, above all when a guard has to be asked first. A
 * state is made pending, then committed, and a guarded one is entered only after its guard says
 * yes. Each test begins in the garage of its own game. Probe writes down when it is entered and
 * left; Guarded adds a guard that the test answers by hand, followed by a step of the host that
 * lets the manager react. Between question and answer the tests place other choices of the player,
 * which must win over a late answer.
 */
using Movaria.Game.Cars;
using Movaria.Game.FreeRide;
using Movaria.Game.Menus;
using Movaria.Game.Menus.Screens;
using Movaria.Game.States;
using Movaria.Game.Tests.Menus;

namespace Movaria.Game.Tests.States;

public sealed class GameStateManagerTests : IDisposable
{
    private readonly StartedGame _game = StartedGame.InGarage();
    private readonly List<string> _calls = [];

    private static GameStateManager States => GameStateManager.Instance;

    public void Dispose() => _game.Dispose();

    [Fact]
    public void OnlyTheLastKnownNameIsPending()
    {
        Assert.True(States.IsGarageState);
        Assert.Null(States.PreviousState);

        States.SetNextState("MissionGameState");
        States.SetNextState("PhotoStudioState");
        Assert.Equal(GameStateID.PhotoStudio, States.NextState?.ID);

        // This name is not a known one, and it does not leave PhotoStudio standing either: the
        // commit that follows has nothing to enter.
        States.SetNextState("PhotoStudioGameState");
        States.CommitNextStateChange();
        Assert.Null(States.NextState);
        Assert.True(States.IsGarageState);
    }

    [Fact]
    public void TheCurrentStateCanBeEnteredAgain()
    {
        var race = new Probe(_calls, GameStateID.Race);
        States.ChangeState(race);
        // Changing to the state that is already current still leaves and enters it, so the
        // previous state is then the race itself and not the garage.
        States.ChangeState(race);

        Assert.Equal(["enter Race", "exit Race", "enter Race"], _calls);
        Assert.Same(race, States.PreviousState);
    }

    [Fact]
    public void AResultWithoutALessonLeadsToTheGarage()
    {
        States.SetNextState("MissionCompleteGameState");
        States.CommitNextStateChange();
        Assert.True(States.IsGarageState);
        Assert.Equal("MissionCompleteScreen is null", Assert.Single(_game.Complaints).Message);
    }

    /// <summary>
    /// Null stands for a guard whose task fails. That counts as a no, but is also logged. After a
    /// no the state stays pending, so the player can try again; after a yes nothing is pending.
    /// </summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    [InlineData(null)]
    public void AGuardDecides_AndOneThatFailsSaysNo(bool? answer)
    {
        var guarded = Commit();
        if (answer is { } given)
            guarded.Answer.SetResult(given);
        else
            guarded.Answer.SetException(new IOException());
        _game.Host.Step();

        Assert.Equal(answer == true, States.CurrentState == guarded);
        Assert.Equal(answer != true, States.NextState == guarded);
        Assert.Equal(answer is null ? 1 : 0, _game.Complaints.Count);
    }

    [Fact]
    public void ALateAnswerChangesNothingThatThePlayerHasChosenSince()
    {
        // The second Commit overtakes the first while both questions are open. The choice of free
        // ride then overtakes both, so neither the yes nor the no may touch it.
        var (overtaken, refused) = (Commit(), Commit());
        States.SetNextState("FreeRoamGameState");
        overtaken.Answer.SetResult(true);
        refused.Answer.SetResult(false);
        _game.Host.Step();
        Assert.True(States.IsGarageState);
        Assert.Equal(GameStateID.FreeRide, States.NextState?.ID);

        var left = Commit();
        // Here the state itself changes while the guard is asked. The late yes must not replace
        // the race, so the only call noted is its entry.
        States.ChangeState(new Probe(_calls, GameStateID.Race));
        left.Answer.SetResult(true);
        _game.Host.Step();
        Assert.Equal(["enter Race"], _calls);
    }

    [Fact]
    public void WhoGoesBackToTheMenuWhileAGuardIsAskedStaysThere()
    {
        UIManager.ExecuteTransition(MainMenuScreen.Action.Garage);
        var guarded = Commit();
        // Going back counts as a newer choice, so the yes that follows leads nowhere.
        UIMainFlow.GoBackGarage();
        guarded.Answer.SetResult(true);
        _game.Host.Step();
        Assert.True(States.IsGarageState);
    }

    [Fact]
    public void WhoIsRefusedOnHisWayToTheRoadHasHisChoiceBack()
    {
        var (level, guarded, isTold) = (LevelManager.Instance, new Guarded(_calls), false);
        // The mode selection, the forced category and the pending state are what a refused
        // departure has to leave as it found them.
        States.Plan = States.Plan with { IsInModeSelection = true };
        level.SetForceCarCategory(true, CarCategory.Van);
        States.NextState = guarded;

        Departure.DriveOff(onRefused: () => isTold = true);
        guarded.Answer.SetResult(false);
        _game.Host.Step();

        Assert.True(isTold && States.Plan.IsInModeSelection);
        Assert.Equal(CarCategory.Van, level.GetForceCarCategory()?.CarCategory);
        Assert.Same(guarded, States.NextState);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void WhoStepsBackWhileAGuardIsAskedDrivesWhereHeChoosesNext(bool answer)
    {
        var (guarded, isFree) = (new Guarded(_calls), false);
        UIManager.ExecuteTransition(MainMenuScreen.Action.Singleplayer);
        UIManager.ExecuteTransition(MainMenuScreen.Action.Garage);
        States.SetNextState("FreeRoamGameState");
        States.SetOff(guarded, States.Plan with { SceneName = PhotoStudioMaps.PHOTO_STUDIO_1 }, onRefused: () => isFree = true);
        // Stepping back ends the question at once: the callback has run and the token is cancelled
        // before the guard has answered.
        UIMainFlow.GoBack();
        Assert.True(isFree && guarded.IsGivenUp);

        LevelManager.Instance.SetMap("Chicago");
        guarded.Answer.SetResult(answer);
        _game.Host.Step();
        Assert.True(States.IsGarageState);
        // The abandoned trip had PHOTO_STUDIO_1 as its scene. Neither answer may bring that back,
        // so the scene has to be that of the map chosen since.
        Assert.Equal((GameStateID.FreeRide, "Chicago", "Chicago"), (States.NextState?.ID, States.Plan.MapName, States.Plan.SceneName));
    }

    [Fact]
    public void WhileAGuardIsAskedTheChosenMapStays()
    {
        var (menu, guarded) = (new MenuGame(_game), new Guarded(_calls));
        menu.Go("Singleplayer", "FreeRide");
        States.NextState = guarded;
        // Drive opens the guard's question, so the press on Chicago that comes after it is
        // ignored. Once the guard has refused, the same press works.
        menu.Go("Drive", "Chicago");
        Assert.Equal(SceneNames.WASHINGTON_DC, States.Plan.MapName);

        guarded.Answer.SetResult(false);
        menu.AssertOnly<MapSelectionScreen>();
        menu.Go("Chicago");
        Assert.Equal(SceneNames.CHICAGO, States.Plan.MapName);
    }

    [Theory]
    [InlineData("Chicago")]
    [InlineData("Rain")]
    public void TheConfirmKeyChoosesACardAndDrivesOffFromAChosenOne(string card)
    {
        var (menu, guarded) = (new MenuGame(_game), new Guarded(_calls));
        menu.Go("Singleplayer", "FreeRide");
        States.NextState = guarded;
        menu.Root.Focus.Set(menu.Find<Element>(card));
        // The first Accept only chooses the focused card, so there is no question to give up and
        // IsGivenUp stays false. The second one drives off and asks the guard, and giving up then
        // cancels its token.
        foreach (bool isChosen in (bool[])[false, true])
        {
            menu.Press(UiKey.Accept);
            States.GiveUpStateChange();
            Assert.Equal(isChosen, guarded.IsGivenUp);
        }
    }

    [Fact]
    public void ADriveWithoutAModeIsRefused()
    {
        bool isTold = false;
        // No mode has been chosen. The refusal comes within the call, without a step of the host.
        Departure.DriveOff(onRefused: () => isTold = true);
        Assert.True(isTold && States.IsGarageState);
    }

    /// <summary>
    /// Leaves the guard's question open: the state is entered or refused only after the caller has
    /// completed Answer and stepped the host.
    /// </summary>
    private Guarded Commit()
    {
        var guarded = new Guarded(_calls);
        States.NextState = guarded;
        States.CommitNextStateChange();
        return guarded;
    }

    private class Probe(List<string> calls, GameStateID id) : BaseGameState(id)
    {
        public override void OnEnterState() => calls.Add($"enter {Configuration.GameStateID}");

        public override void OnExitState() => calls.Add($"exit {ID}");
    }

    private sealed class Guarded(List<string> calls) : Probe(calls, GameStateID.PhotoStudio), IStateEnterGuard
    {
        public TaskCompletionSource<bool> Answer { get; } = new();

        public bool IsGivenUp { get; private set; }

        public Task<bool> CanEnterStateAsync(CancellationToken givenUp)
        {
            // Only notes that the question was given up and leaves the task open, so a test can
            // still send a late answer.
            givenUp.Register(() => IsGivenUp = true);
            return Answer.Task;
        }
    }
}
