using System.Runtime.CompilerServices;
using Movaria.Game.Multiplayer.Characters;
using Movaria.Game.Multiplayer.Vehicles;
using Movaria.Session.Wire;

namespace Movaria.Game.Multiplayer.Players;

/// <summary>
/// Writes down who comes, what becomes of him and who leaves: two games that disagree are understood by comparing their
/// logs. Nothing is written while nothing changes.
/// </summary>
internal sealed class PlayersLog : Component
{
    private const float SummaryInterval = 5,
        LongestSetup = 60;

    [Inject]
    private NetworkPlayerSpawner _players;

    private readonly List<Known> _known = [];
    private int _totalSpawned,
        _totalDespawned,
        _summedUp;
    private double _nextSummary;

    protected override void OnCreated()
    {
        foreach (var player in _players.Players)
            OnSpawned(player);
        _players.OnPlayerSpawned += OnSpawned;
        _players.OnPlayerDespawned += OnDespawned;
    }

    protected override void OnFrame()
    {
        foreach (var known in _known)
        {
            TellChanges(known);
            if (!known.Player.IsMine)
                Resolve(known);
        }

        if (_summedUp != _totalSpawned + _totalDespawned && Time.RealNow >= _nextSummary)
            SumUp();
    }

    protected override void OnDestroyed()
    {
        _players.OnPlayerSpawned -= OnSpawned;
        _players.OnPlayerDespawned -= OnDespawned;
    }

    private void OnSpawned(NetworkPlayer player)
    {
        _known.Add(new Known(player, Time.RealNow));
        Log.Info($"TVX - Player spawned #{++_totalSpawned}: {Describe(player)} stateAuth={player.Owner} frame={Time.Frame}");
        Log.Info($"TVX - Player Start: {player.Nickname} HasStateAuthority: {player.IsMine}");
    }

    private void OnDespawned(NetworkPlayer player)
    {
        _known.RemoveAll(known => known.Player == player);
        Log.Info($"TVX - Player DESPAWNED #{++_totalDespawned}: {Describe(player)} frame={Time.Frame}");
    }

    private void TellChanges(Known known)
    {
        var player = known.Player;
        if (known.Nickname != player.Nickname)
        {
            known.Nickname = player.Nickname;
            Log.Info($"[NETWORK-PLAYER] Nickname changed for player {player.Nickname}");
        }

        if (known.State == player.State)
            return;
        known.State = player.State;
        Log.Info(
            player.IsMine
                ? $"[NETWORK-PLAYER] Local player state changed to {player.State}"
                : $"[NETWORK-PLAYER] Player state changed for player {player.Nickname} to {player.State}"
        );
    }

    /// <summary>What the player names may arrive after him. His character comes when he gets out for the first time.</summary>
    private void Resolve(Known known)
    {
        var player = known.Player;
        if (!known.HasCharacter && player.Session.FindOf<NetworkCharacter>(player.Owner) is not null)
        {
            known.HasCharacter = true;
            Log.Info($"[NETWORK-PLAYER] Character resolved for player {player.Nickname}");
        }

        if (known.Car != player.Car.Value && player.Session.Find<NetworkCar>(player.Car.Value) is not null)
        {
            known.Car = player.Car.Value;
            Log.Info($"[NETWORK-PLAYER] Car resolved for player {player.Nickname}");
        }

        double elapsed = Time.RealNow - known.Since;
        bool hasCar = known.Car != ObjectId.None;
        if (known.IsSetUp || !hasCar && elapsed < LongestSetup)
            return;
        known.IsSetUp = true;
        if (hasCar)
            Log.Info($"TVX - Player Setup After Values Synced: {player.Nickname} HasStateAuthority: False, Elapsed: {elapsed:F1}s");
        else
            Log.Info(
                $"SetupAfterValuesAreSynced: timed out after {LongestSetup}s waiting for Character/Car on remote player {player.Nickname} "
                    + $"(car={hasCar}, char={known.HasCharacter})"
            );
        LogReferences(player);
    }

    private void LogReferences(NetworkPlayer player) =>
        Log.Info(
            $"Character: {player.Session.FindOf<NetworkCharacter>(player.Owner)?.Id}, Car: {player.Car}, State: {player.State}, "
                + $"Nickname: {player.Nickname}, SocialUID: {player.SocialUID}"
        );

    private void SumUp()
    {
        (_summedUp, _nextSummary) = (_totalSpawned + _totalDespawned, Time.RealNow + SummaryInterval);
        int orphans = _known.Count(known => known.Player.Session.Find(known.Player.Owner) is null);
        Log.Info(
            $"[SPAWN-SUMMARY] totalSpawned={_totalSpawned} totalDespawned={_totalDespawned} netAlive={_totalSpawned - _totalDespawned} "
                + $"orphans={orphans} frame={Time.Frame}"
        );
    }

    private static string Describe(NetworkPlayer player) =>
        $"{player.Nickname} instanceId={RuntimeHelpers.GetHashCode(player)} objectId={player.Id} inputAuth={player.Owner}";

    private sealed class Known(NetworkPlayer player, double since)
    {
        public NetworkPlayer Player => player;

        public double Since => since;

        public string Nickname { get; set; } = "";

        public MPPlayerState State { get; set; }

        public ObjectId Car { get; set; }

        public bool HasCharacter { get; set; }

        public bool IsSetUp { get; set; }
    }
}
