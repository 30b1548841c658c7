using Movaria.Cars.Design;
using Movaria.Game.Cars.Ownership;
using Movaria.Game.Looks;
using Movaria.Game.Multiplayer.Chat;
using Movaria.Game.Multiplayer.Players;
using Movaria.Game.Multiplayer.Vehicles;
using Movaria.Session;
using Movaria.Session.Links;
using Movaria.Session.Objects;
using Movaria.Session.Rooms;
using Movaria.Session.Wire;
using SkiaSharp;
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

    /// <summary>A buyer gets what he has seen, so that must be known.</summary>
    [Fact]
    public void OfSeveralPartsAndPaintsForOnePlace_TheOnesThatAreSeenCount()
    {
        using var games = new SessionGames(new());
        var game = games.StartInside("Anna");
        var session = games.BringBen(game).Avatar!.Session;
        var look = game.Get<VehicleTuningController>().GetFactoryTuningData("veyle");
        look.CarPartCollection.Clear();
        foreach (string part in (string[])["Spoiler_gt", "Spoiler_deck"])
            look.CarPartCollection.AddPart(new CarPartDefinition { Id = part });
        var body = look.PaintData.CarPartsColors.Find(surface => surface.AnchorName == AnchorNames.PAINT_BODY_ANCHOR);
        body.ColorProperties.Insert(0, new SerializedColorProperty { PropertyName = "_None", Value = StoredColor.Of(SKColors.Red) });
        byte[] message = new CarAppearance(look.CarPartCollection, look.PaintData, look.PlateData, Livery: null).Write();
        var car = new NetworkCar { Variation = { Value = "veyle" } };
        car.On<LookExchange<CarAppearance>.LookRequest>(
            (asking, _) => session.Transfers.Send(asking, new DataKey(1, 1, session.LocalPlayer.Number, car.Id.Number), message)
        );
        session.Spawn(car);
        Assert.True(games.Run(10, () => Seen() is not null));
        Assert.Equal("gt", Seen()!.Parts.Spoiler);
        Assert.NotEqual(StoredColor.Of(SKColors.Red).ToHex(), Seen()!.Colours[0].Hex);

        CarDesign? Seen() => game.World.FindAll<RemoteCar>().FirstOrDefault(other => other.Shared.Id == car.Id)?.Shared.Look;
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
