using Movaria.Game.City.Respawn;
using Movaria.Game.Loading;
using Movaria.Game.Loading.Steps.PlayerCar;
using Movaria.Game.Multiplayer.Joining;
using Movaria.Game.States;

namespace Movaria.Game.Multiplayer.Players;

/// <summary>Puts the player's car where no other player's stands, and shows it to them.</summary>
internal sealed class SpawnNetworkPlayerStep : ILoadSceneStep
{
    private readonly LoadCarStep _car = new();

    public void BeginAhead(LoadRun load) => _car.BeginAhead(load);

    public async Task Run(LoadRun load)
    {
        var session = load.Get<NetworkSessionManager>().RequireRunner();
        SpawningSystem.Instance.SetSpawnPoint(SessionStarts.Find(SpawningSystem.Instance.Places, session));
        await _car.Run(load);
        load.Get<NetworkPlayerSpawner>().SpawnPlayer(LevelManager.Instance.PlayerCar!);
    }
}

/// <summary>The player can see the city: others who come from now on don't hear of him as new.</summary>
internal sealed class AnnouncePlayerStep : ILoadSceneStep
{
    public Task Run(LoadRun load)
    {
        load.Get<NetworkSessionManager>().RequireRunner();
        load.Get<NetworkPlayerSpawner>().LocalPlayer!.AlreadyAnnounced.Value = true;
        // Who follows an invitation has chosen nothing.
        var (wanted, level) = (GameStateManager.Instance.Plan.DayTime, load.Configuration);
        if (string.IsNullOrEmpty(level.Multiplayer.RoomName) && wanted != DayTime.Random && wanted != level.DayTime)
            LevelManager.Instance.UI.Alive?.Notification.Show(load.Get<Strings>().Get("SESSION_LIGHT"), isPositive: true, seconds: 5);
        return Task.CompletedTask;
    }
}
