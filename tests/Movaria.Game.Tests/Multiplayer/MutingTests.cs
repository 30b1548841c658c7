using System.Collections.Concurrent;
using Movaria.Game.Multiplayer.Joining;
using Movaria.Game.Multiplayer.Players;
using Movaria.Game.Multiplayer.Voice;
using Movaria.Game.States;
using Movaria.Session;

namespace Movaria.Game.Tests.Multiplayer;

public sealed class MutingTests
{
    [Fact]
    public void WhoIsMutedStaysSo_WhenTheHostLeavesAndTheOthersMeetInANewRoom()
    {
        using var games = new SessionGames(new());
        foreach (string name in (string[])["Anna", "Ben", "Carla"])
        {
            var game = games.Start(name);
            games.Enter(game);
            Assert.True(games.Run(60, () => SessionGames.IsInside(game)));
        }

        var (anna, ben) = (games.Games.First(), games.Games.ElementAt(1));
        Assert.True(games.Run(10, () => Carla() is not null));
        ben.Get<VoiceChat>().SetMuted(Carla()!.Owner, true);
        NetSession? first = ben.Get<NetworkSessionManager>().Runner;
        var said = new ConcurrentQueue<string>();
        ben.Log.Written += entry => said.Enqueue(entry.Message);

        SessionGames.In(anna, GameStateManager.Instance.LoadMainMenu);
        Assert.True(games.Run(30, () => ben.Get<NetworkSessionManager>().Runner is { } next && next != first && Carla() is not null));

        Assert.Contains($"VoiceClient: {ben.Get<NetworkSessionManager>().Runner!.LocalPlayer}", said);
        Assert.True(ben.Get<VoiceChat>().IsMuted(Carla()!.Owner));
        ben.Get<VoiceChat>().SetMuted(Carla()!.Owner, false);
        Assert.False(ben.Get<VoiceChat>().IsMuted(Carla()!.Owner));

        NetworkPlayer? Carla() => ben.Get<NetworkPlayerSpawner>().Players.FirstOrDefault(player => player.Nickname == "Carla");
    }

    [Fact]
    public void WhoIsMutedStaysSo_WhenHeLeavesAndComesBack()
    {
        using var games = new SessionGames(new());
        var anna = games.StartInside("Anna");
        var carla = games.StartInside("Carla");
        var (voices, players) = (anna.Get<VoiceChat>(), anna.Get<NetworkPlayerSpawner>());
        Assert.True(games.Run(10, () => players.Players.Count == 2));
        voices.SetMuted(players.Players[^1].Owner, true);

        SessionGames.In(carla, GameStateManager.Instance.LoadMainMenu);
        Assert.True(games.Run(30, () => players.Players.Count == 1 && SessionGames.IsInGarage(carla)));
        games.Enter(carla);
        Assert.True(games.Run(60, () => players.Players.Count == 2));
        Assert.True(voices.IsMuted(players.Players[^1].Owner));
    }
}
