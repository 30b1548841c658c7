using Movaria.Game.Core;
using Movaria.Game.Loading;
using Movaria.Game.Multiplayer;
using Movaria.Game.Multiplayer.Joining;
using Movaria.Game.Multiplayer.Players;
using Movaria.Game.Online;
using Movaria.Game.States;
using Movaria.Plays.Driving;
using Movaria.Session.Links;

namespace Movaria.Game.Tests.Multiplayer;

/// <summary>Whole games that meet in one session, on a small map and over a simulated network.</summary>
internal sealed class SessionGames(Roughness roughness, int seed = 1) : IDisposable
{
    public const string Password = "sesame";

    private const string Map = SceneNames.RACE_TRACK_01;
    private const float FrameSeconds = 1 / 30f;

    private readonly RoughNetwork _network = new(roughness, seed);
    private readonly Dictionary<GameHost, List<RoughLink>> _links = [];
    private readonly List<StartedGame> _games = [];

    public IEnumerable<GameHost> Games => _games.Select(game => game.Host);

    /// <summary>What the games have logged, with the time and the player's name.</summary>
    public List<string> Log { get; } = [];

    public IEnumerable<LogEntry> Complaints => _games.SelectMany(game => game.Complaints);

    public double Now { get; private set; }

    /// <summary>Starts a game, in its garage.</summary>
    public GameHost Start(string name)
    {
        var started = StartedGame.InGarage();
        var game = started.Host;
        ProvingGround.Replace(game, Map);
        game.Get<Preferences>().Set(NetworkSessionManager.PLAYER_NICKNAME, name);
        game.Log.Written += entry => Log.Add($"{Now:0.00} {name}: {entry.Message}");
        var door = DoorOf(game);
        foreach (var other in Games.Select(DoorOf))
        {
            other.Neighbours.Add(door);
            door.Neighbours.Add(other);
        }

        _links[game] = [];
        _games.Add(started);
        return game;
    }

    /// <summary>Whether he drives in the session, and the others can see him.</summary>
    public static bool IsInside(GameHost game) =>
        game.Get<NetworkSessionManager>().Runner is not null
        && !game.Get<StepRunner>().IsRunning
        && game.Get<NetworkPlayerSpawner>().LocalPlayer is not null;

    /// <summary>Sets off for the one room that all mean.</summary>
    public void Enter(GameHost game)
    {
        // Whoever asks for a way in gets it from the game that holds the room.
        foreach (var door in Games.Select(DoorOf))
        {
            door.Wire = () =>
            {
                var (player, room) = _network.Connect();
                _links[GameHost.Current].Add(player);
                return (player, room);
            };
        }

        In(game, () =>
        {
            var level = LevelManager.Instance;
            level.SetMap(Map);
            level.GameStateConfiguration.Multiplayer = new MultiplayerConfiguration { Private = true, Password = Password };
            GameStateManager.Instance.Enter<MultiplayerGameState>();
        });
    }

    /// <summary>Nothing comes or goes any more for so many seconds.</summary>
    public void Cut(GameHost game, double seconds) => _links[game].ForEach(link => link.SilentUntil = Now + seconds);

    /// <returns>Whether it has come true in time.</returns>
    public bool Run(double seconds, Func<bool>? until = null)
    {
        for (double end = Now + seconds; Now < end; Now += FrameSeconds)
        {
            if (until?.Invoke() == true)
                return true;
            _network.Step(Now);
            foreach (var game in Games)
                game.Step(FrameSeconds);
        }

        return until?.Invoke() ?? true;
    }

    /// <summary>Lets that game be the current one meanwhile.</summary>
    public static void In(GameHost game, Action act)
    {
        game.Step(0);
        act();
    }

    public void Dispose() => _games.ForEach(game => game.Dispose());

    private static ScriptedDoor DoorOf(GameHost game) => (ScriptedDoor)game.Get<RoomDoor>();
}
