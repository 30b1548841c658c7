using System.Diagnostics;
using Movaria.Game.Driving;
using Movaria.Game.Loading;
using Movaria.Game.Multiplayer;
using Movaria.Game.Multiplayer.Joining;
using Movaria.Game.Multiplayer.Vehicles;
using Movaria.Game.States;
using Movaria.Session;
using Movaria.Session.Wire;
using Player = Movaria.Engine.Playing.Player;

namespace Movaria.Plays.Multiplayer;

/// <summary>What two games that play with each other have to agree upon.</summary>
internal static class Meeting
{
    public const string Guest = "Ben";

    /// <summary>How often the guest says where he is.</summary>
    public const int Fixes = 8;

    /// <summary>
    /// Rooms by real sockets, though a script plays; no other machine is asked. Frames go on while a city loads: a room
    /// gives up a game that stands still.
    /// </summary>
    public static NetworkSessionManager Prepare(Player player)
    {
        var (game, sessions) = (player.Game, player.Game.Get<NetworkSessionManager>());
        game.Dispatcher.IsInLockstep = false;
        sessions.Neighbours = new LanDoor(game.Dispatcher, game.Log) { OnlyThisMachine = true };
        return sessions;
    }

    /// <summary>Whichever part of the game calls it just then says so.</summary>
    public static void ExpectDeadServer(Player player)
    {
        foreach (string who in (string[])["[Online]", "[MultiplayerModule]", "[CloudSaveKeeper]"])
            player.ExpectInLog(who);
    }

    /// <summary>Into a room of their own: several such pairs may play at once.</summary>
    public static void SetOff(Player player)
    {
        var level = LevelManager.Instance;
        level.SetMap(SceneNames.WASHINGTON_DC);
        level.SetTimeOfDay(DayTime.Day);
        bool isHost = player.Game.Get<GameOptions>().Seed == 0;
        string password = $"{(isHost ? Environment.ProcessId : player.Game.Get<GameOptions>().Seed)}";
        var states = GameStateManager.Instance;
        states.Plan = states.Plan with
        {
            Multiplayer = new MultiplayerConfiguration { Private = true, Password = password },
        };
        states.SetNextState(nameof(MultiplayerGameState));
        states.CommitNextStateChange();
    }

    /// <summary>A game of its own, which plays the other half. It ends with this one, or it would play on beside the next after a failure.</summary>
    public static Process StartGuest(string play, params string[] more)
    {
        var guest = Process.Start(
            new ProcessStartInfo(Environment.ProcessPath!, ["--play", play, "--offscreen", "--seed", $"{Environment.ProcessId}", .. more])
            {
                RedirectStandardOutput = true,
            }
        )!;
        AppDomain.CurrentDomain.ProcessExit += (_, _) => guest.Kill(entireProcessTree: true);
        return guest;
    }

    public static async Task JudgeGuest(Player player, Process guest)
    {
        var output = guest.StandardOutput.ReadToEndAsync();
        await player.Until("the guest's game ends", () => output.IsCompleted && guest.HasExited, 60);
        if (!guest.HasExited)
            guest.Kill(entireProcessTree: true);
        string[] lines = (await output).Split('\n', StringSplitOptions.RemoveEmptyEntries);
        player.Check("the guest has nothing to complain about", guest.ExitCode == 0);
        foreach (string line in lines.Where(line => !line.StartsWith("ok", StringComparison.Ordinal)))
            player.Note($"guest: {line}");
    }

    public static bool IsInCity(NetworkSessionManager sessions) =>
        sessions.Runner is not null && !SceneLoaderManager.IsLoading && GameStateManager.Instance.CurrentState is MultiplayerGameState;

    /// <summary>In another room than before, where others would see him.</summary>
    public static bool HasGoneOn(NetworkSessionManager sessions, NetSession first) =>
        sessions.Runner is { } now && now != first && now.Objects.OfType<NetworkCar>().Any(car => car.IsMine);

    public static GuidedCar? OtherCar(Player player) => player.Game.World.Find<RemoteCar>()?.Car;
}

/// <param name="Time">Of the room.</param>
/// <param name="Lag">Seconds by which the speaker's game is behind the clock.</param>
internal readonly record struct Where(double Time, Vector3 Place, double Lag) : ICall<Where>
{
    public static ushort Number => 900;

    public static Where Read(ref WireReader reader) =>
        new(reader.Long() / 1000.0, new Vector3(reader.Float(), reader.Float(), reader.Float()), reader.Float());

    public void Write(WireWriter writer)
    {
        writer.Long((long)(Time * 1000));
        writer.Float(Place.X);
        writer.Float(Place.Y);
        writer.Float(Place.Z);
        writer.Float((float)Lag);
    }
}
