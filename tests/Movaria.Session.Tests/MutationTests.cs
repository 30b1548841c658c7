/*
 * Records the genuine traffic of a small game, then replays it damaged, once against a NetSession
 * and once against a RoomHost. Cable joins the two ends in memory, and Record keeps what passed
 * over Ben's cable in each direction. Each test brings its victim into the joined state with
 * untouched packets, then sends it damaged ones, and builds a new setup whenever the old one has
 * been closed. Time is a plain number passed to Step and Update, so nothing waits on a real clock.
 */
using Movaria.Session.Links;
using Movaria.Session.Objects;
using Movaria.Session.Rooms;
using Movaria.Session.Tests.Street;
using Movaria.Session.Wire;

namespace Movaria.Session.Tests;

/// <summary>A million damaged packets: whoever reads them refuses them or lives with them, and never throws.</summary>
public class MutationTests
{
    /// <summary>
    /// Sent by each of the two tests, which makes the million.
    /// </summary>
    private const int Packets = 500_000;

    /// <summary>
    /// xUnit builds a new instance for each test, so both start from seed 7 whatever order they run
    /// in.
    /// </summary>
    private readonly Random _random = new(7);

    /// <summary>
    /// One end of a link without a network: a message arrives at the other end within the call to
    /// Send, in order and without loss, whatever delivery was asked for.
    /// </summary>
    private sealed class Cable(List<byte[]>? sent = null) : Link
    {
        public Cable Other { get; set; } = null!;

        public static (Cable Player, Cable Room) Pair(List<byte[]>? fromPlayer = null, List<byte[]>? fromRoom = null)
        {
            var player = new Cable(fromPlayer);
            player.Other = new Cable(fromRoom) { Other = player };
            return (player, player.Other);
        }

        public override void Send(ReadOnlySpan<byte> message, Delivery delivery)
        {
            // The span is only good during the call, so the record keeps a copy.
            sent?.Add(message.ToArray());
            Other.Arrive(message);
        }

        /// <summary>
        /// Closing one end closes the other, which is how the room test notices that the room has
        /// put its player out.
        /// </summary>
        protected override void OnClose(string reason) => Other.Closed(reason);
    }

    [Fact]
    public void A_game_bears_whatever_its_room_sends()
    {
        (List<byte[]> genuine, _) = Record();
        // Up to the welcome and what is there already.
        byte[][] opening = [.. genuine.Take(4)];
        var log = new List<string>();
        NetSession? session = null;
        Cable room = null!;
        double now = 0;
        for (int i = 0; i < Packets; i++)
        {
            // Also true for null, so the first turn and every turn after a lost session start
            // afresh.
            if (session is not { State: SessionState.Joined })
            {
                (Cable player, room) = Cable.Pair();
                session = Enter("Ben", player, log.Add);
                foreach (byte[] packet in opening)
                    player.Arrive(packet);
                session.Update(now);
                // Fails here if the first four recorded packets no longer suffice to join, for
                // example after a change to what Record does first.
                Assert.Equal(SessionState.Joined, session.State);
            }

            room.Other.Arrive(Damage(genuine[_random.Next(genuine.Count)]));
            session.Update(now += 0.001);
        }

        // An exception that is caught and only reported would not fail the test by itself, so the
        // log is searched for it.
        Assert.DoesNotContain(log, line => line.Contains("Exception"));
    }

    [Fact]
    public void A_room_bears_whatever_a_player_sends()
    {
        (_, List<byte[]> genuine) = Record();
        Cable mallory = null!;
        RoomHost? rooms = null;
        double now = 0;
        int left = 0;
        for (int i = 0; i < Packets; i++)
        {
            if (rooms is null || !mallory.IsOpen)
            {
                // Always the second to come, whose objects are in the packets.
                rooms?.Dispose();
                rooms = OpenRoom();
                (Cable anna, Cable annasEnd) = Cable.Pair();
                (mallory, Cable mallorysEnd) = Cable.Pair();
                foreach ((Cable player, Cable end) in new[] { (anna, annasEnd), (mallory, mallorysEnd) })
                {
                    rooms.Accept(end);
                    // Both players replay Ben's first two packets, with a step after each so that
                    // the room can answer before the second comes.
                    player.Send(genuine[0], Delivery.Sure);
                    rooms.Step(now += 0.01);
                    player.Send(genuine[1], Delivery.Sure);
                    rooms.Step(now += 0.01);
                }

                left++;
            }

            // Starts at 2 because the first two packets have already been used to join.
            mallory.Send(Damage(genuine[_random.Next(2, genuine.Count)]), Delivery.Sure);
            rooms.Step(now += 0.01);
        }

        // The first setup counts as well, so more than 100 means that the room closed the link at
        // least 100 times.
        Assert.True(left > 100, "a room that lets all of it pass has read nothing");
    }

    /// <summary>
    /// Works on a copy, as the recorded packets are used again. Writes one to three bytes, a third
    /// of the time 255 outright, then cuts one packet in four to a length from zero to full. A
    /// written byte may equal the old one, so some packets come through unchanged. The packet must
    /// not be empty, or the first write would throw.
    /// </summary>
    private byte[] Damage(byte[] packet)
    {
        byte[] damaged = [.. packet];
        for (int changes = _random.Next(1, 4); changes > 0; changes--)
            damaged[_random.Next(damaged.Length)] = (byte)(_random.Next(3) == 0 ? 255 : _random.Next(256));
        return _random.Next(4) == 0 ? damaged[.._random.Next(damaged.Length + 1)] : damaged;
    }

    /// <summary>What goes to and fro while two drive, talk, trade a livery and share a part of the map.</summary>
    private static (List<byte[]> FromRoom, List<byte[]> FromPlayer) Record()
    {
        var (fromRoom, fromPlayer) = (new List<byte[]>(), new List<byte[]>());
        using RoomHost rooms = OpenRoom();
        double now = 0;
        var sessions = new List<NetSession>();
        (Cable annas, Cable annasEnd) = Cable.Pair();
        rooms.Accept(annasEnd);
        sessions.Add(Enter("Anna", annas, _ => { }));
        Run(0.2);
        // Anna's car must exist before Ben joins, so that his opening packets include an object
        // already there.
        sessions[0].Spawn(new StreetCar());
        Run(0.1);
        (Cable bens, Cable bensEnd) = Cable.Pair(fromPlayer, fromRoom);
        rooms.Accept(bensEnd);
        sessions.Add(Enter("Ben", bens, _ => { }));
        Run(0.2);
        var cars = sessions.ConvertAll(session => session.Spawn(new StreetCar()));
        for (int i = 0; i < 2; i++)
        {
            sessions[i].AddSceneObject(1, new DragStrip());
            // Both sides accept before anything is sent, and the limit of 10,000 leaves room for
            // the 4000 bytes that follow.
            sessions[i].Transfers.Accept(1, 10_000);
        }

        Run(0.1);
        for (int i = 0; i < 20; i++)
        {
            foreach ((NetSession session, StreetCar car) in sessions.Zip(cars))
            {
                session.BeginStep();
                car.Move(new System.Numerics.Vector3(i, 0, i), System.Numerics.Quaternion.Identity, System.Numerics.Vector3.One, default);
                car.Price.Value = i;
                session.Send(To.Others, new ChatLine($"hello {i}"));
                session.SendLoose(new ChatLine("a"));
            }

            Run(0.05);
        }

        sessions[0].Transfers.Send(sessions[1].LocalPlayer, new DataKey(1, 0, 0, 0), new byte[4000]);
        sessions[1].Transfers.Send(sessions[0].LocalPlayer, new DataKey(1, 0, 0, 0), new byte[4000]);
        Run(0.5);
        return (fromRoom, fromPlayer);

        void Run(double seconds)
        {
            // The clock is shared with the enclosing method and runs on from call to call, so room
            // and sessions never see time go back.
            for (double end = now + seconds; now < end; now += 0.01)
            {
                rooms.Step(now);
                sessions.ForEach(session => session.Update(now));
            }
        }
    }

    private static RoomHost OpenRoom()
    {
        // Version "1" and the name "town" must match what Enter asks for, or no session would get
        // in.
        var rooms = new RoomHost("1");
        rooms.Open(new RoomOptions { Name = "town" });
        return rooms;
    }

    private static NetSession Enter(string name, Link link, Action<string> report)
    {
        var session = new NetSession(
            link,
            new SessionOptions
            {
                PlayerName = name,
                GameVersion = "1",
                Room = "town",
                Kinds = StreetKinds.All,
                Report = report,
            }
        );
        // Gives chat lines a handler, so that damaged ones are tried on the way to it too.
        session.On<ChatLine>((_, _) => { });
        return session;
    }
}
