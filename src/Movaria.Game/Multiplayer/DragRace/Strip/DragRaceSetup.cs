using Movaria.Session;
using Movaria.Session.Objects;
using Movaria.Session.Timing;
using Movaria.Session.Wire;

namespace Movaria.Game.Multiplayer.DragRace.Strip;

/// <summary>
/// A drag strip of the map: who races on it, and who waits for his turn. One player's game decides about that; when he
/// leaves, another's goes on.
/// <para>
/// Its fields are the answer to all requests. Whoever has asked looks at them, and asks again until they tell: so it
/// doesn't matter what has got lost on the way, or who has left meanwhile.
/// </para>
/// </summary>
internal sealed class DragRaceSetup : Replica
{
    /// <summary>Seconds without a start. The longest race and its result take less, so honest racers are gone by then.</summary>
    private const double LongestUse = 5 * 60;

    private (NetSession? Room, PlayerId Racer, TickTimer Race) _use;
    private double _usedUntil;

    public DragRaceSetup()
    {
        AllocatedBy = Player();
        CoAllocatedBy = Player();
        AreaQueueHost = Player();
        AreaQueueGuest = Player();
        On<RequestReservation>((sender, request) => Decide(sender, () => Reserve(sender, request.CoReserver)));
        On<ReleaseFullReservation>((sender, _) => Decide(sender, () => Release(sender)));
        On<RequestAreaQueueJoin>((sender, _) => Decide(sender, () => Join(sender)));
        On<RequestAreaQueueLeave>((sender, _) => Decide(sender, () => ReleaseQueueSlot(sender)));
        On<RequestAreaQueueRaceAbort>((sender, request) => Decide(sender, () => AbortQueueRace(sender, request)));
        On<RequestAreaQueueSoloStart>((sender, _) => Decide(sender, () => StartSolo(sender)));
    }

    /// <summary>Who organises the race, and starts at <see cref="PositionA"/>. None while the strip is free.</summary>
    public Field<PlayerId> AllocatedBy { get; }

    /// <summary>The second racer; none if the first drives alone.</summary>
    public Field<PlayerId> CoAllocatedBy { get; }

    /// <summary>The first who waits at the strip. He may drive alone.</summary>
    public Field<PlayerId> AreaQueueHost { get; }

    /// <summary>The second one: as soon as he is there, the two race.</summary>
    public Field<PlayerId> AreaQueueGuest { get; }

    public Pose PositionA { get; init; }

    public Pose PositionB { get; init; }

    public Pose FlagGirlPosition { get; init; }

    /// <summary>None where nothing is shown, as in tests.</summary>
    public SportsmanTree? SportsmanTreeLights { get; init; }

    /// <summary>Stands there only for the racers, while they race.</summary>
    public SceneObject? GraphicProps { get; init; }

    /// <summary>Tells why a strip is taken or free. Only the deciding player's game writes it.</summary>
    public Log? Log { get; init; }

    public static IEnumerable<DragRaceSetup> AllIn(NetSession session) => session.Objects.OfType<DragRaceSetup>().Where(setup => setup.IsAlive);

    public static bool IsThereAnyDragRaceSetup(NetSession session) => AllIn(session).Any();

    public static int GetReservedSetupCount(NetSession session) => AllIn(session).Count(setup => setup.IsReserved());

    public static int GetAvailableSetupCount(NetSession session) => AllIn(session).Count() - GetReservedSetupCount(session);

    public static bool HasAvailableLobbySlot(NetSession session) => HasLobbyCapacity(AllIn(session).Count(), GetReservedSetupCount(session));

    public static bool HasLobbyCapacity(int totalSetups, int reservedSetups) => totalSetups > 0 && reservedSetups < totalSetups;

    public static DragRaceSetup? DEBUG_GetFirstDragRaceSetup(NetSession session) => AllIn(session).FirstOrDefault();

    /// <returns>One that nobody waits at, if there is such a strip; null if all are taken.</returns>
    public static DragRaceSetup? GetRandomAvailableDragRaceSetup(NetSession session)
    {
        DragRaceSetup[] free = [.. AllIn(session).Where(setup => !setup.IsReserved())];
        if (free.Any(setup => setup.GetQueuePlayerCount() == 0))
            free = [.. free.Where(setup => setup.GetQueuePlayerCount() == 0)];
        DEBUG_GetFirstDragRaceSetup(session)?.Note($"returning RandomAvailableDragRaceSetup - {(free.Length == 0 ? "return null" : free.Length)}");
        return free.Length == 0 ? null : free[Chance.Of("drag strips").Next(free.Length)];
    }

    public bool IsReserved() => AllocatedBy.Value.IsSomebody || CoAllocatedBy.Value.IsSomebody;

    public bool IsParticipant(PlayerId player) => player.IsSomebody && (player == AllocatedBy.Value || player == CoAllocatedBy.Value);

    /// <summary>Taken for exactly these two; nobody is the second in a run alone. It may still be taken for a race that came to nothing.</summary>
    public bool IsReservedFor(PlayerId organizer, PlayerId second) => AllocatedBy.Value == organizer && CoAllocatedBy.Value == second;

    public bool IsPlayerQueued(PlayerId player) => player.IsSomebody && (player == AreaQueueHost.Value || player == AreaQueueGuest.Value);

    public bool HasQueueCapacity() => GetQueuePlayerCount() < 2;

    public int GetQueuePlayerCount() => (AreaQueueHost.Value.IsSomebody ? 1 : 0) + (AreaQueueGuest.Value.IsSomebody ? 1 : 0);

    /// <summary>Call it before the strip comes into a session: what was decided in another one is over.</summary>
    public void Forget()
    {
        ResetQueue();
        ClearReservation();
    }

    /// <summary>
    /// Frees strips and places in the queue of players who have left or don't race. Every game does this now and then,
    /// because any of them may become the owner of the strip, and may have missed who left while another game was the owner.
    /// </summary>
    public void SanitizeDisconnectedPlayers()
    {
        var use = (Session, AllocatedBy.Value, Session.FindOf<DragRaceMessenger>(AllocatedBy.Value)?.Race ?? TickTimer.None);
        if (use != _use)
            (_use, _usedUntil) = (use, Session.Now + LongestUse);
        if (!IsMine)
            return;

        if (!IsConnectedPlayer(AreaQueueGuest.Value))
            AreaQueueGuest.Value = PlayerId.None;
        if (!IsConnectedPlayer(AreaQueueHost.Value))
            (AreaQueueHost.Value, AreaQueueGuest.Value) = (AreaQueueGuest.Value, PlayerId.None);
        if (!IsGone(AllocatedBy.Value) && !IsGone(CoAllocatedBy.Value) && (!IsReserved() || Session.Now < _usedUntil))
            return;

        Note("Reservation participant became invalid, clearing reservation.");
        ClearReservation();
    }

    protected override void OnSpawned()
    {
        Note("Adding to availableDragRaceSetups");
        Session.PlayerLeft += (player, _) => OnPlayerLeft(player.Id);
    }

    protected override void OnDespawned() => Note("Removing from availableDragRaceSetups");

    private void OnPlayerLeft(PlayerId player)
    {
        if (!IsMine)
            return;

        ReleaseQueueSlot(player);
        if (!IsParticipant(player))
            return;

        Note($"Participant disconnected, force-cancelling reservation for playerref {player.Number}");
        ClearReservation();
    }

    private bool IsConnectedPlayer(PlayerId player) => player.IsSomebody && Session.Find(player) is not null;

    private bool IsGone(PlayerId player) => player.IsSomebody && !IsConnectedPlayer(player);

    // Only the deciding player gets requests, but he may have changed while one was on its way.
    private void Decide(PlayerId sender, Action decide)
    {
        if (!IsMine || !IsConnectedPlayer(sender))
            return;

        SanitizeDisconnectedPlayers();
        decide();
    }

    private void Reserve(PlayerId organizer, PlayerId second)
    {
        Note($"RPC_RequestReservation {organizer}");
        if (IsReserved() || !IsConnectedPlayer(second) || second == organizer || HasAnother(organizer))
            return;

        Note($"Reservation accepted for playerref {organizer.Number}");
        ResetQueue();
        SetReservation(organizer, second);
    }

    private void Release(PlayerId racer)
    {
        Note($"RPC_ReleaseFullReservation {racer}");
        if (IsParticipant(racer))
            ClearReservation();
    }

    private void Join(PlayerId player)
    {
        if (IsReserved() || IsPlayerQueued(player))
            return;

        if (!AreaQueueHost.Value.IsSomebody)
            AreaQueueHost.Value = player;
        else if (!AreaQueueGuest.Value.IsSomebody)
            AreaQueueGuest.Value = player;
    }

    private void ReleaseQueueSlot(PlayerId player)
    {
        if (player == AreaQueueHost.Value)
            (AreaQueueHost.Value, AreaQueueGuest.Value) = (AreaQueueGuest.Value, PlayerId.None);
        else if (player == AreaQueueGuest.Value)
            AreaQueueGuest.Value = PlayerId.None;
    }

    private void AbortQueueRace(PlayerId sender, RequestAreaQueueRaceAbort race)
    {
        bool isAboutThem = race.Host.IsSomebody && race.Guest.IsSomebody && race.Host == AreaQueueHost.Value && race.Guest == AreaQueueGuest.Value;
        if (isAboutThem && IsPlayerQueued(sender))
            ResetQueue();
    }

    private void StartSolo(PlayerId host)
    {
        if (IsReserved() || host != AreaQueueHost.Value || AreaQueueGuest.Value.IsSomebody || HasAnother(host))
            return;

        ResetQueue();
        SetReservation(host, PlayerId.None);
    }

    /// <summary>One player could else keep all strips from the others. Only his own requests count: anybody can name him as the second.</summary>
    private bool HasAnother(PlayerId organizer) => AllIn(Session).Any(setup => setup != this && setup.AllocatedBy.Value == organizer);

    private void ResetQueue() => AreaQueueHost.Value = AreaQueueGuest.Value = PlayerId.None;

    private void SetReservation(PlayerId allocator, PlayerId coAllocator) => (AllocatedBy.Value, CoAllocatedBy.Value) = (allocator, coAllocator);

    private void ClearReservation() => SetReservation(PlayerId.None, PlayerId.None);

    private void Note(string line) => Log?.NoteRace(line);
}
