using Movaria.Game.Multiplayer.DragRace.Lobby;
using Movaria.Session.Objects;
using static Movaria.Game.Multiplayer.DragRace.Lobby.DragRaceMissionManager;

namespace Movaria.Game.Tests.Multiplayer.DragRace;

public sealed class LobbyRefereeTests
{
    /// <summary>The winner gets both stakes, so there is a race only if both have put in the same.</summary>
    [Fact]
    public void WithoutBothStakesTheRaceIsOff()
    {
        (string Case, int BensStake, bool[] Answers, bool IsRacing)[] cases =
        [
            ("he pays", 1000, [true], true),
            ("he takes it out again", 1000, [true, false], true),
            ("he hasn't the money", 1000, [false], false),
            ("he says nothing", 1000, [], false),
            ("he came for less", 500, [true], false),
        ];
        foreach (var (name, bensStake, answers, isRacing) in cases)
        {
            using var day = new RaceDay();
            var (anna, ben) = (day.Join("Anna"), day.Join("Ben"));
            var hers = anna.Session.AddSceneObject(2, new DragRaceMissionManager());
            var his = ben.Session.AddSceneObject(2, new DragRaceMissionManager());
            day.Until(() => hers.IsAlive && his.IsAlive);
            hers.Send(To.Owner, new SetPlayerReady("pip", 1000));
            his.Send(To.Owner, new SetPlayerReady("pip", bensStake));
            Referee(() => hers.Phase != RacePhase.Waiting);
            hers.Send(To.Owner, new TellStake(IsPaid: true));
            foreach (bool isPaid in answers)
                his.Send(To.Owner, new TellStake(isPaid));
            double green = day.Now + 7;
            Referee(() => day.Now > green);

            Assert.Equal((name, isRacing ? RacePhase.Running : RacePhase.Off), (name, his.Phase));
            Assert.Equal((name, isRacing ? RacePhase.Running : RacePhase.Off), (name, hers.Phase));

            void Referee(Func<bool> isDone) =>
                day.Until(() =>
                {
                    hers.Update();
                    his.Update();
                    return isDone();
                });
        }
    }
}
