using Movaria.Game.Multiplayer.DragRace;
using Movaria.Game.Multiplayer.DragRace.Lobby;
using Movaria.Session.Objects;
using static Movaria.Game.Multiplayer.DragRace.Lobby.DragRaceMissionManager;

namespace Movaria.Game.Tests.Multiplayer.DragRace;

public sealed class LobbyRefereeTests : IDisposable
{
    private readonly RaceDay _day = new();
    private readonly DragRaceMissionManager _hers,
        _his;

    public LobbyRefereeTests()
    {
        var (anna, ben) = (_day.Join("Anna"), _day.Join("Ben"));
        (_hers, _his) = (anna.Session.AddSceneObject(2, new DragRaceMissionManager()), ben.Session.AddSceneObject(2, new DragRaceMissionManager()));
        _day.Until(() => _hers.IsAlive && _his.IsAlive);
    }

    public void Dispose() => _day.Dispose();

    /// <summary>The winner gets both stakes, so there is a race only if both have put in the same.</summary>
    [Theory]
    [InlineData(1000, true, true)]
    [InlineData(1000, true, true, false)] // He takes it out again.
    [InlineData(1000, false, false)] // He hasn't the money.
    [InlineData(1000, false)] // He says nothing.
    [InlineData(500, false, true)]
    public void WithoutBothStakesTheRaceIsOff(int bensStake, bool isRacing, params bool[] bensAnswers)
    {
        Start(bensStake, bensAnswers);
        var expected = isRacing ? RaceState.Racing : RaceState.Off;
        Assert.Equal((expected, expected), (_hers.State, _his.State));
    }

    [Fact]
    public void AnImpossibleTimeIsNoFinish()
    {
        Start(1000, true);
        _his.Send(To.Owner, new FinishedRace(0.01f, 900, 0.01f));
        Referee(8);
        _hers.Send(To.Owner, new FinishedRace(8, 200, 4));
        Referee(8);

        Assert.Equal(RaceState.Finished, _his.State);
        Assert.Equal((8, 0), (_his.ResultOf(0).Time, _his.ResultOf(1).Time));
    }

    /// <summary>Up to a second after green. Anna has put in 1000.</summary>
    private void Start(int bensStake, params bool[] bensAnswers)
    {
        _hers.Send(To.Owner, new SetPlayerReady("pip", 1000));
        _his.Send(To.Owner, new SetPlayerReady("pip", bensStake));
        Referee(0.5);
        _hers.Send(To.Owner, new TellStake(IsPaid: true));
        foreach (bool isPaid in bensAnswers)
            _his.Send(To.Owner, new TellStake(isPaid));
        Referee(6.5);
    }

    private void Referee(double seconds)
    {
        for (double end = _day.Now + seconds; _day.Now < end; _day.Run(0.02))
        {
            _hers.Update();
            _his.Update();
        }
    }
}
