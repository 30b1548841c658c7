using Movaria.Game.Cars;
using Movaria.Game.Core;
using Movaria.Game.Multiplayer.DragRace.Strip;
using Movaria.Game.Multiplayer.Players;
using Movaria.Game.Multiplayer.Vehicles;
using Movaria.Session;
using Movaria.Session.Timing;
using Movaria.Session.Wire;

namespace Movaria.Game.Multiplayer.DragRace;

/// <summary>How one player's race stands: his opponent, the stake, the clocks, both results and the way back.</summary>
internal sealed class DragRaceContext(NetSession session, Messenger messenger, IDragRacer racer)
{
    /// <summary>So long the first at the line waits for the other. Who comes later has not finished.</summary>
    public const float FINISH_TIMER_SECONDS = 5;

    private const int BeforeFirstDigit = 5;

    private bool _waitingToStart,
        _simulatingCountdown;
    private int _lastDigit = BeforeFirstDigit;

    /// <summary>This player has got the strip, and starts at its first place.</summary>
    public bool IsOrganizer { get; set; }

    /// <summary>None in a run alone. His messenger may be gone before he is.</summary>
    public PlayerId OpponentPlayerRef { get; private set; }

    public DragRaceMessenger? Opponent { get; private set; }

    public bool IsSolo => Opponent is null;

    public bool PublishedStatsAlready { get; private set; }

    public bool OpponentWantsRematch { get; set; }

    public bool WantRematch { get; set; }

    public DragRacePlayerResults PlayerResults { get; set; }

    public DragRacePlayerResults OpponentResults { get; set; }

    /// <summary>He has told how it went for him.</summary>
    public bool OpponentFinishedRace { get; set; }

    public bool LocalFinishedRace { get; set; }

    /// <summary>He has been seen in this race, so he has put in his stake.</summary>
    public bool OpponentHasStarted { get; set; }

    /// <summary>Money that each racer puts in; 0 in a run alone and for those who met at the strip.</summary>
    public int Stake { get; set; }

    /// <summary>What this player has put in for the present race. Nobody gets back more.</summary>
    public int StakeTaken { get; private set; }

    /// <summary>What he has put in, and the opponent's stake.</summary>
    public int Prize => StakeTaken + Stake;

    /// <summary>Taken for this race.</summary>
    public DragRaceSetup? RaceSetup { get; set; }

    /// <summary>There has been a start since the player came to the strip.</summary>
    public bool HasRaceStarted { get; private set; }

    /// <summary>Where the car goes after the race.</summary>
    public Pose? InitialPlace { get; set; }

    /// <summary>The moment of green, of which there is one for both racers.</summary>
    public TickTimer Green { get; private set; }

    /// <summary>Seconds since green; negative before, and without end as long as no race is set.</summary>
    public double SinceGreen => Green.IsRunning ? session.StepTime - Green.Target * TickTimer.TickSeconds : double.NegativeInfinity;

    public static string ResolveNickname(NetSession session, PlayerId player) => PlayerOf(session, player)?.Nickname ?? "";

    /// <returns>The catalogue's id of the car that he drives, whatever body kit it wears; empty as long as it isn't known.</returns>
    public static string ResolveVehicleId(NetSession session, PlayerId player) =>
        PlayerOf(session, player) is { } found && session.Find<NetworkCar>(found.Car.Value) is { } car
            ? CarsManager.GetCarIdFromBodyKit(car.Variation.Value)
            : "";

    /// <summary>Whether the first of the two has won, if there is a winner. Both sides work it out from the same two times.</summary>
    public static bool IsWon(float own, float opponents) => own > 0 && (opponents <= 0 || own < opponents);

    public void Bind(DragRaceMessenger opponent)
    {
        (Opponent, OpponentPlayerRef) = (opponent, opponent.Owner);
        OpponentResults = LineOf(OpponentPlayerRef);
    }

    public void ResetContext()
    {
        (Opponent, OpponentPlayerRef, RaceSetup, InitialPlace) = (null, PlayerId.None, null, null);
        (IsOrganizer, HasRaceStarted, Stake, StakeTaken) = (false, false, 0, 0);
        ResetRace();
    }

    public void StartCountdown(TickTimer green)
    {
        ResetRace();
        (Green, HasRaceStarted, _waitingToStart, _simulatingCountdown, _lastDigit) = (green, true, true, true, BeforeFirstDigit);
        RaceSetup?.SportsmanTreeLights.Alive?.StartLights(session, green);
    }

    /// <summary>The race is over before it has begun.</summary>
    public void StopCountdown()
    {
        _waitingToStart = _simulatingCountdown = false;
        RaceSetup?.SportsmanTreeLights.Alive?.StopLights();
    }

    /// <summary>One digit a step at most, and none is left out: after a hold-up they follow each other quickly.</summary>
    public void SimulateCountdown()
    {
        if (!_simulatingCountdown)
            return;

        double left = -SinceGreen;
        int? digit =
            left <= 1.5 && _lastDigit > 3 ? 3
            : left <= 1 && _lastDigit > 2 ? 2
            : left <= 0.5 && _lastDigit > 1 ? 1
            : left <= 0 ? 0
            : null;
        if (digit is not { } next)
            return;

        (_lastDigit, _simulatingCountdown) = (next, next > 0);
        messenger.Publish(Topics.DragRace.COUNTDOWN, next);
    }

    /// <summary>True once, when the race begins.</summary>
    public bool ShouldStartRace()
    {
        if (!_waitingToStart || SinceGreen < 0)
            return false;

        _waitingToStart = false;
        return true;
    }

    public void TakePrizeMoney() => StakeTaken = Stake > 0 ? racer.TakeStake(Stake) : 0;

    public void AddPrizeMoney()
    {
        if (Stake > 0)
            racer.PayPrize(Prize);
    }

    public void GiveBackBetMoney() => racer.GiveBack(StakeTaken);

    /// <summary>Once for each race.</summary>
    /// <returns>Whether this player has won.</returns>
    public bool PublishRaceStats(bool opponentHasLeft)
    {
        PublishedStatsAlready = true;
        PlayerResults = LineOf(session.LocalPlayer) with
        {
            Time = PlayerResults.Time,
            MaxSpeedKmh = PlayerResults.MaxSpeedKmh,
            ZeroToOneHundred = PlayerResults.ZeroToOneHundred,
        };
        bool won = opponentHasLeft || IsWon(PlayerResults.Time, OpponentResults.Time);
        messenger.Publish(Topics.DragRace.DRAG_RACE_DONE, new DragRaceResults(won, IsSolo, opponentHasLeft, PlayerResults, OpponentResults));
        return won;
    }

    private static NetworkPlayer? PlayerOf(NetSession session, PlayerId player) =>
        session.Objects.OfType<NetworkPlayer>().FirstOrDefault(known => known.Owner == player);

    private void ResetRace()
    {
        (PublishedStatsAlready, OpponentWantsRematch, WantRematch) = (false, false, false);
        (OpponentHasStarted, OpponentFinishedRace, LocalFinishedRace) = (false, false, false);
        (_waitingToStart, _simulatingCountdown) = (false, false);
        // He may leave in mid-race, and is named in the result all the same.
        (PlayerResults, OpponentResults) = (default, LineOf(OpponentPlayerRef));
        Green = TickTimer.None;
    }

    private DragRacePlayerResults LineOf(PlayerId player) =>
        new(ResolveNickname(session, player), ResolveVehicleId(session, player), Time: 0, MaxSpeedKmh: 0, ZeroToOneHundred: 0);
}
