using Movaria.Game.Loading;
using Movaria.Game.Multiplayer.Joining;
using Movaria.Game.States;

namespace Movaria.Game.Multiplayer.DragRace.Lobby;

/// <summary>
/// Two players race on an airfield, in a private room with the name that both were given. Whoever enters it has written
/// stake, room and strip into the <see cref="DragRaceConfiguration"/>.
/// </summary>
public sealed class DragRaceGameState() : SessionGameState(GameStateID.DragRace)
{
    public override string TitleKey => "DRAG_STRIP";

    public override bool LetsPlayerWalk => false;

    public override bool StartsInSportsMode => true;

    /// <summary>Takes the player there.</summary>
    internal static void Enter(DragRaceConfiguration race)
    {
        var states = GameStateManager.Instance;
        states.Plan = states.Plan with { DragRaceConfiguration = race };
        states.Enter<DragRaceGameState>();
    }

    /// <summary>Keeps the room in which the player is now, because he comes back to it after the race.</summary>
    public override Journey Decide(Journey plan) =>
        plan with
        {
            MapName = SceneNames.DRAG_RACE,
            SceneName = SceneNames.DRAG_RACE,
            DragRaceConfiguration = plan.DragRaceConfiguration with { InitialRoomConfiguration = plan.Multiplayer },
        };

    internal override Task Join(LoadRun load)
    {
        if (!SceneNames.GetSceneIndex(SceneNames.DRAG_RACE, out int scene))
            throw new LoadException($"Failed to get scene index for scene {SceneNames.DRAG_RACE}");

        var room = new SessionConfiguration
        {
            SceneIndex = scene,
            Private = true,
            SessionName = load.Configuration.DragRaceConfiguration.DragRoomId ?? "",
        };
        return Enter(load, room);
    }
}
