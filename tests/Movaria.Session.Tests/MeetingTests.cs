/*
 * Plays whole meetings between sessions in a simulated town and compares what the players see of
 * one another. Sessions come in by Join or Enter, and nothing travels between them until town.Run
 * moves the simulated clock on, so checks on another player's view follow a Run. The tests cover
 * shared objects and seats, order and loss of chat lines, admission by password and version,
 * addressing of calls, and agreement after a long random crowd of arrivals and departures.
 */
using Movaria.Session.Links;
using Movaria.Session.Objects;
using Movaria.Session.Rooms;
using Movaria.Session.Tests.Street;
using Movaria.Session.Wire;

namespace Movaria.Session.Tests;

public class MeetingTests
{
    [Fact]
    public void Players_see_each_others_cars_until_they_leave()
    {
        using var town = new Town();
        NetSession anna = town.Join("Anna");
        var car = new StreetCar();
        car.Model.Value = "compact";
        // Spawned before Ben joins, so his copy must come from what a newcomer is told, not from a
        // live announcement.
        anna.Spawn(car);
        NetSession ben = town.Join("Ben");

        StreetCar copy = ben.Find<StreetCar>(car.Id)!;
        Assert.Equal(("compact", anna.LocalPlayer), (copy.Model.Value, copy.Owner));
        Assert.Equal(["Anna", "Ben"], ben.Players.Select(player => player.Name));

        var changes = new ChangeDetector(copy);
        car.Price.Value = 5000;
        car.Busy.Value = true;
        town.Run(0.1);
        // Model was not touched after the detector was made, yet the first pass must report it
        // too. Price was set before Busy but comes last, so the order is not that of the
        // assignments.
        Assert.Equal([copy.Model, copy.Busy, copy.Price], Changed());
        car.Price.Value = 6000;
        town.Run(0.1);
        Assert.Equal([copy.Price], Changed());
        // Only the owner may write a field; on Ben's copy the assignment itself throws.
        Assert.Throws<InvalidOperationException>(() => copy.Price.Value = 1);

        anna.Dispose();
        town.Run(0.1);
        Assert.False(copy.IsAlive);
        Assert.Equal("Ben", Assert.Single(ben.Players).Name);

        NetSession again = town.Join("Anna");
        // The car went with its owner, and coming back under the same name does not bring it back.
        Assert.Empty(again.Objects);
        Assert.Equal(2, town.Room.Players);
        // Nobody shares a seat, and those that were left are taken again.
        Assert.Equal([2, 1], again.Players.Select(player => player.Seat));

        // Drains the detector, so a second call returns only what changed since the first.
        List<Field> Changed()
        {
            var seen = new List<Field>();
            while (changes.Next(out Field? field))
                seen.Add(field);
            return seen;
        }
    }

    [Fact]
    public void What_is_said_arrives_in_order_however_much_it_is()
    {
        using var town = new Town();
        NetSession anna = town.Join("Anna"),
            ben = town.Join("Ben");
        var heard = new List<string>();
        ben.On<ChatLine>((_, line) => heard.Add(line.Text));
        // The longest line, "399 " and 110 signs, has 114 characters and so stays under the 121
        // that another test here expects to be refused.
        string[] said = [.. Enumerable.Range(0, 400).Select(i => $"{i} {new string('漢', 110)}")];
        foreach (string line in said)
            anna.Send(To.Others, new ChatLine(line));
        town.Run(6);
        Assert.Equal(said, heard);
        // A voice is heard at once or never.
        for (int i = 0; i < 400; i++)
            anna.SendLoose(new ChatLine("a"));
        town.Run(0.2);
        // The 400 sure lines are still in the list, so this asks that 50 to 200 of the 400 loose
        // ones arrive: some must get through, and the flood must be thinned.
        Assert.InRange(heard.Count, 450, 600);
    }

    [Theory]
    [InlineData("town", "1", "secret", null)]
    [InlineData("town", "1", "Secret", JoinFailure.WrongPassword)]
    [InlineData("town", "1", "", JoinFailure.WrongPassword)]
    [InlineData("village", "1", "secret", JoinFailure.NoSuchRoom)]
    [InlineData("town", "2", "secret", JoinFailure.OtherVersion)]
    public void Only_those_with_the_password_get_in(string room, string version, string password, JoinFailure? failure)
    {
        using var town = new Town(new RoomOptions { Name = "town", Lock = RoomLock.For("secret") });
        NetSession anna = town.Enter("Anna", password, room, version);
        // Stops as soon as the outcome is known, and gives up after 200 turns: 4 simulated seconds
        // and at least 0.4 real ones.
        for (int i = 0; i < 200 && anna.State == SessionState.Joining; i++)
        {
            // The proof is worked out on another thread, in real time.
            Thread.Sleep(2);
            town.Run(0.02);
        }

        Assert.Equal((failure, failure is null), (anna.Failure, anna.State == SessionState.Joined));
    }

    [Fact]
    public void A_proof_is_good_for_one_challenge()
    {
        RoomLock door = RoomLock.For("secret");
        byte[] first = [1, 2, 3],
            second = [3, 2, 1];
        // The proof is made from password, salt and challenge together, so the same bytes must
        // fail against another challenge.
        byte[] proof = RoomLock.Prove("secret", door.Salt, first);
        Assert.True(door.IsOpenedBy(proof, first));
        Assert.False(door.IsOpenedBy(proof, second));
    }

    [Fact]
    public void Calls_go_where_they_should_and_tell_the_true_sender()
    {
        using var town = new Town();
        NetSession[] all = [town.Join("Anna"), town.Join("Ben"), town.Join("Carla")];
        var heard = new List<(string Who, PlayerId From, string Text)>();
        foreach (NetSession session in all)
            session.On<ChatLine>((sender, line) => heard.Add((session.Find(session.LocalPlayer)!.Name, sender, line.Text)));

        all[0].Send(To.All, new ChatLine("all"));
        // Checked before any Run: with To.All the sender hears its own line within the call to
        // Send, the others only once time passes.
        Assert.Equal(("Anna", all[0].LocalPlayer, "all"), Assert.Single(heard));
        town.Run(0.1);
        Assert.Equal(["Anna", "Ben", "Carla"], heard.Select(line => line.Who).Order());

        heard.Clear();
        all[1].Send(To.Others, new ChatLine("others"));
        all[2].Send(To.Player(all[1].LocalPlayer), new ChatLine("one"));
        town.Run(0.1);
        // Tuples sort by Who first and the three names differ, so the order of arrival among the
        // sessions does not matter.
        Assert.Equal(
            [("Anna", all[1].LocalPlayer, "others"), ("Ben", all[2].LocalPlayer, "one"), ("Carla", all[1].LocalPlayer, "others")],
            heard.Order()
        );

        // Others would throw out whoever sends this, so it is refused at home.
        Assert.Throws<ArgumentException>(() => all[0].Send(To.Others, new ChatLine(new string('x', 121))));
    }

    [Fact]
    public void Storms_of_visitors_leave_everyone_with_the_same_picture()
    {
        using var town = new Town(roughness: new Roughness());
        var random = new Random(5);
        for (int i = 0; i < 400; i++)
        {
            NetSession[] inside = [.. town.Players.Where(player => player.State == SessionState.Joined)];
            // A 5, or a case whose guard fails, does nothing, and only time passes.
            switch (random.Next(6))
            {
                case 0 when town.Players.Count < 16 || inside.Length == 0:
                    // Enter does not wait for admission, so several visitors can be joining while
                    // others leave or crash.
                    town.Enter($"Visitor {i}");
                    break;
                case 1 when inside.Length > 6:
                    inside[random.Next(inside.Length)].Dispose();
                    break;
                case 2 when inside.Length > 2 && random.Next(5) == 0:
                    town.Crash(inside[random.Next(inside.Length)]);
                    break;
                case 3 when inside.Length > 0:
                    NetSession maker = inside[random.Next(inside.Length)];
                    if (maker.Objects.Count(thing => thing.IsMine) < 4)
                        maker.Spawn(new StreetCar()).Price.Value = i;
                    break;
                case 4 when inside.Length > 0:
                    NetSession owner = inside[random.Next(inside.Length)];
                    if (owner.Objects.FirstOrDefault(thing => thing.IsMine) is StreetCar car)
                        owner.Despawn(car);
                    break;
            }

            town.Players.RemoveAll(player => player.State == SessionState.Closed);
            town.Run(random.NextDouble() * 0.3);
        }

        // A quiet spell lets joins, departures and crashes still under way settle before the
        // pictures are compared.
        town.Run(16);
        string[] pictures = [.. town.Players.Select(Describe).Distinct()];
        Assert.Single(pictures);
        Assert.Equal(town.Players.Count, town.Room.Players);
        // With one player or none, a single picture would prove nothing.
        Assert.True(town.Players.Count > 2);

        // Players and objects are sorted, so sessions may hold them in different orders and still
        // match.
        static string Describe(NetSession session) =>
            string.Join(
                '\n',
                session
                    .Players.Select(player => $"{player.Id} {player.Name}")
                    .Order()
                    .Concat(session.Objects.Select(thing => $"{thing.Id} {thing.Owner} {((StreetCar)thing).Price}").Order())
            );
    }
}
