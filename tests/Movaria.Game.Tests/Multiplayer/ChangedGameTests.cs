using Movaria.Game.Multiplayer.Chat;
using Movaria.Game.Multiplayer.Players;
using Movaria.Game.Multiplayer.Vehicles;
using Movaria.Session;
using Movaria.Session.Links;
using Movaria.Session.Objects;
using Movaria.Session.Rooms;
using Movaria.Session.Wire;
using Player = Movaria.Engine.Playing.Player;

namespace Movaria.Game.Tests.Multiplayer;

/// <summary>Another player has changed his game. Here nothing of it is seen but his car.</summary>
public sealed class ChangedGameTests
{
    [Fact]
    public void AnotherPlayerShowsTwoCarsAndWritesALineASecondWithoutBadWords()
    {
        using var games = new SessionGames(new());
        var game = games.StartInside("Anna");
        var session = games.BringBen(game).Avatar!.Session;
        for (int i = 0; i < 10; i++)
            session.Spawn(new NetworkCar { Variation = { Value = "pip" } });
        SessionGames.In(game, game.World.Find<MultiplayerChat>()!.Open);
        for (int i = 0; i < 150; i++)
        {
            session.Send(To.Others, new Line("what an aborto, "));
            games.Run(0.05);
        }

        var (lines, filter) = (game.Get<TextChatManager>().Entries, game.Get<BadWordsFilter>());
        Assert.InRange(lines.Count, 5, 20);
        Assert.DoesNotContain(lines, line => filter.ContainsBadWords(line.Message));
        var shown = new Player(game, new PlayReport(TextWriter.Null), "", null).Shown().OfType<Label>();
        Assert.Equal(lines.Count, shown.Count(label => label.Text.StartsWith("what an")));
        Assert.Equal(2, game.World.FindAll<RemoteCar>().Count);
    }

    [Fact]
    public void OnAServerPlayersHaveTheNamesOfTheirAccounts()
    {
        double now = 0;
        using var rooms = new RoomHost("1");
        rooms.Open(new RoomOptions { Name = "town", CheckTicket = name => new Identity(name, $"account of {name}") });
        NetSession[] sessions = [Enter("Anna"), Enter("Ben")];
        Run();
        var ben = sessions[1].Spawn(new NetworkPlayer { Nickname = "Anna" });
        Run();
        var seen = sessions[0].Find<NetworkPlayer>(ben.Id)!;
        Assert.Equal("Ben", seen.Nickname);
        ben.Nickname = "Police";
        sessions[1].Dispose();
        Run();
        // Others are told that he has left.
        Assert.Equal(("Ben", false), (seen.Nickname, seen.IsAlive));

        NetSession Enter(string name)
        {
            var (player, room) = LocalLink.Pair();
            rooms.Accept(room);
            return new NetSession(
                player,
                new SessionOptions
                {
                    PlayerName = "Police",
                    GameVersion = "1",
                    Room = "town",
                    Ticket = name,
                    Kinds = new ReplicaKinds().Add<NetworkPlayer>(1),
                }
            );
        }

        void Run()
        {
            for (double end = now + 0.5; now < end; now += 0.02)
            {
                rooms.Step(now);
                Array.ForEach(sessions, session => session.Update(now));
            }
        }
    }

    /// <summary>As <see cref="TextChatManager"/> sends it, but unmasked.</summary>
    private readonly record struct Line(string Text) : ICall<Line>
    {
        public static ushort Number => 2;

        public static Line Read(ref WireReader reader) => new(reader.Text(400));

        public void Write(WireWriter writer) => writer.Text(Text);
    }
}
