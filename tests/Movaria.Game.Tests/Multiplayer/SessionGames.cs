using Movaria.Game.Loading;
using Movaria.Game.Multiplayer;
using Movaria.Game.Multiplayer.Joining;
using Movaria.Game.Multiplayer.Players;
using Movaria.Game.States;
using Movaria.Plays.Driving;
using Movaria.Plays.Multiplayer;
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
    private readonly Dictionary<GameHost, double> _silentUntil = [];
    private readonly List<StartedGame> _games = [];
    private GameHost? _asleep;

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
        // The game that holds the room needs no network.
        DoorOf(game).Wire = () => GameHost.Current == game ? LocalLink.Pair() : Connect();
        _links[game] = [];
        _games.Add(started);
        return game;
    }

    /// <summary>Starts a game whose player drives in the session.</summary>
    public GameHost StartInside(string name)
    {
        var game = Start(name);
        Enter(game);
        Assert.True(Run(60, () => IsInside(game)));
        return game;
    }

    /// <summary>Brings Ben into that game's room, who has no game of his own.</summary>
    public ScriptedPlayer BringBen(GameHost game, string name = "Ben", Pose? place = null, bool keepsLook = false, bool wasHere = false)
    {
        ScriptedPlayer ben = null!;
        In(game, () => ben = game
                .World.Create("Ben", thing => thing.Transform.Pose = place ?? Pose.Origin)
                .Add(
                    new ScriptedPlayer
                    {
                        PlayerName = name,
                        Variation = "pip",
                        Password = Password,
                        KeepsLook = keepsLook,
                        WasHere = wasHere,
                    }
                ));
        Assert.True(Run(20, () => game.Get<NetworkPlayerSpawner>().Players.Count == 2));
        return ben;
    }

    /// <summary>Whether he drives in the session, and the others can see him.</summary>
    public static bool IsInside(GameHost game) =>
        game.Get<NetworkSessionManager>().Runner is not null
        && !game.Get<StepRunner>().IsRunning
        && game.Get<NetworkPlayerSpawner>().LocalPlayer is not null;

    public static bool IsInGarage(GameHost game)
    {
        bool isThere = false;
        In(game, () => isThere = GameStateManager.Instance.IsGarageState && !game.Get<StepRunner>().IsRunning);
        return isThere;
    }

    /// <summary>Sets off for the one room that all mean.</summary>
    public void Enter(GameHost game, DayTime time = DayTime.Day)
    {
        In(game, () =>
        {
            var states = GameStateManager.Instance;
            LevelManager.Instance.SetMap(Map);
            LevelManager.Instance.SetTimeOfDay(time);
            states.Plan = states.Plan with
            {
                Multiplayer = new MultiplayerConfiguration { Private = true, Password = Password },
            };
            states.Enter<MultiplayerGameState>();
        });
    }

    /// <summary>As somebody does who has bought one in the middle of a session.</summary>
    public static async Task ChangeCar(GameHost game, string variation)
    {
        var replacement = game.Get<ActiveCarReplacement>();
        using var prepared = await replacement.Prepare(variation);
        if (!IsInside(game) || LevelManager.Instance.PlayerCar.Alive is not { } car)
            return;
        var place = car.Transform.Pose;
        car.Object.Destroy();
        replacement.TryReplaceActiveCarFromCurrentSelectionAt(prepared, place);
    }

    /// <summary>This machine has no network for so many seconds.</summary>
    public void Cut(GameHost game, double seconds)
    {
        _silentUntil[game] = Now + seconds;
        var cut = DoorOf(game).HoldsRoom ? _links.Values.SelectMany(links => links) : _links[game];
        foreach (var link in cut)
            link.SilentUntil = Now + seconds;
    }

    /// <summary>This machine sleeps for so many seconds. Its next frame is that long.</summary>
    public void Suspend(GameHost game, double seconds)
    {
        _asleep = game;
        Run(seconds);
        _asleep = null;
        game.Step((float)seconds);
    }

    /// <returns>Whether it has come true in time.</returns>
    public bool Run(double seconds, Func<bool>? until = null)
    {
        for (double end = Now + seconds; Now < end; Now += FrameSeconds)
        {
            if (until?.Invoke() == true)
                return true;
            _network.Step(Now);
            MakeNeighbours();
            foreach (var game in Games.Where(game => game != _asleep))
                game.Step(FrameSeconds);
        }

        return until?.Invoke() ?? true;
    }

    public static bool Sees(GameHost game, string text) => LabelsOf(game).Any(label => label.Text == text);

    /// <summary>All that is written on its screen.</summary>
    public static IEnumerable<Label> LabelsOf(GameHost game)
    {
        return game.Get<UiRoot>().Layers.SelectMany(layer => Within(layer.Content)).OfType<Label>();

        static IEnumerable<Element> Within(Element element) => element.Children.SelectMany(Within).Prepend(element);
    }

    /// <summary>Lets that game be the current one meanwhile.</summary>
    public static void In(GameHost game, Action act)
    {
        game.Step(0);
        act();
    }

    public void Dispose() => _games.ForEach(game => game.Dispose());

    private (Link Player, Link Room) Connect()
    {
        var (player, room) = _network.Connect();
        player.SilentUntil = _silentUntil.GetValueOrDefault(GameHost.Current);
        _links[GameHost.Current].Add(player);
        return (player, room);
    }

    /// <summary>Who has no network finds no room, and nobody finds his.</summary>
    private void MakeNeighbours()
    {
        var reached = Games.Where(game => _silentUntil.GetValueOrDefault(game) <= Now).Select(DoorOf).ToList();
        foreach (var door in Games.Select(DoorOf))
        {
            door.Neighbours.Clear();
            if (reached.Contains(door))
                door.Neighbours.AddRange(reached.Where(other => other != door));
        }
    }

    private static ScriptedDoor DoorOf(GameHost game) => (ScriptedDoor)game.Get<RoomDoor>();
}
