using Movaria.Session.Objects;
using Movaria.Session.Wire;

namespace Movaria.Game.Multiplayer.Missions;

/// <summary>What every mission of several players has to know.</summary>
internal class BaseMissionData
{
    public IReadOnlyList<PlayerId> Players { get; init; } = [];

    /// <summary>Money, in the order of the places.</summary>
    public IReadOnlyList<int> Rewards { get; init; } = [];
}

/// <summary>
/// The base for something that several players of a session do together. Drag races have a referee of their own; the next
/// kind of mission begins here.
/// </summary>
internal abstract class BaseMultiplayerMission<T> : Replica
    where T : BaseMissionData
{
    /// <summary>Null before <see cref="Init"/>.</summary>
    protected T? MissionData { get; private set; }

    public virtual void Init(T data) => MissionData = data;

    protected virtual void StartMission() { }
}
