/*
 * Measures multiplayer rooms in two ways, with drivers that steer at random from a fixed seed. The
 * first way runs rooms and players in this process over a simulated network, on a clock that the
 * loop itself advances. The second starts a server process, fills it over real sockets and runs by
 * the real clock. In both, Drive updates a session and moves its car, and afterwards Compare
 * collects how far the shown cars are from the real ones.
 */
using System.Diagnostics;
using System.Net;
using Movaria.Services.Accounts;
using Movaria.Services.Clients;
using Movaria.Session;
using Movaria.Session.Links;
using Movaria.Session.Motion;
using Movaria.Session.Objects;
using Movaria.Session.Rooms;
using Movaria.Session.Sealing;
using Movaria.Session.Wire;

namespace Movaria.Bench;

/// <summary>Rooms full of players who drive like mad: what they cost a server, and what a bad connection leaves of them.</summary>
internal sealed class Rooms : WorstCase
{
    /// <summary>
    /// The server gets 8 * 24 = 192 players.
    /// </summary>
    private const int Full = 8,
        FullRooms = 24,
        Seconds = 15;
    private const double FrameSeconds = 1 / 60.0;
    /// <summary>
    /// Compare leaves out cars farther off than this, and drivers turn back at a quarter of it,
    /// 37.5 m from the origin.
    /// </summary>
    private const float Near = 150;

    /// <summary>
    /// The answer to rooms-join: host, port and key make the connection, room and ticket go into
    /// the session's options.
    /// </summary>
    private sealed record Place(string Room, string Host, int Port, string Ticket, string Key);

    /// <summary>As much as the game tells of a car all the time.</summary>
    internal sealed class Car : Replica
    {
        protected override void WriteLive(WireWriter writer) => writer.Int(0);

        /// <summary>
        /// Must take just what WriteLive has written, here one integer, whose value is dropped.
        /// </summary>
        protected override void ReadLive(ref WireReader reader) => reader.Int();
    }

    /// <summary>Chooses another speed and another bend every few seconds, and takes them as hard as a car can.</summary>
    private sealed class Driver(NetSession session, int seed)
    {
        private readonly Random _random = new(seed);
        private double _next,
            _stepped;
        private float _wantedSpeed,
            _wantedBend,
            _speed,
            _bend,
            _heading;
        private Car? _car;

        public NetSession Session => session;

        /// <summary>
        /// Cars start 5 m apart in a row: seed 7 at 35 m, seed 191 at 955 m, from where the
        /// steering brings it back towards the origin.
        /// </summary>
        public Vector3 Position { get; private set; } = new(seed * 5, 0, 0);

        /// <summary>In steps of the physics, as the game does.</summary>
        public void Drive(double now)
        {
            session.Update(now);
            if (session.State != SessionState.Joined)
                return;
            // The car can only be spawned once the session has joined, so this waits for the first
            // update after that.
            _car ??= session.Spawn(new Car(), new MotionSample(session.Now, Position, Quaternion.Identity, default, default));
            // Zero means that no step was taken yet. Starting from now keeps the car from catching
            // up on the time before it joined.
            if (_stepped == 0)
                _stepped = now;
            // Steps last 20 ms and frames about 16.7 ms, so some frames take no step, while a late
            // frame takes several.
            for (; _stepped < now; _stepped += TickSeconds)
                Step(now);
        }

        private void Step(double now)
        {
            if (now > _next)
            {
                // The next choice comes 1 to 4 seconds later. Speeds lie between 0 and 22 m/s,
                // bends between -0.6 and 0.6 radians a second. Far out, the sign of the bend is
                // the one that turns towards the origin: at X = 50, Z = 0 and heading 0 it is
                // negative, so the heading falls and X shrinks.
                _next = now + 1 + 3 * _random.NextDouble();
                (_wantedSpeed, _wantedBend) = (_random.NextSingle() * 22, (_random.NextSingle() - 0.5f) * 1.2f);
                // All stay in sight of each other, where their news are sent as often as they come.
                if (Position.Length() > Near / 4)
                    _wantedBend = MathF.CopySign(0.6f, Position.X * -MathF.Cos(_heading) + Position.Z * MathF.Sin(_heading));
            }

            // At most 0.16 m/s slower or 0.08 m/s faster in one step, so braking is twice as hard
            // as speeding up.
            _speed += Math.Clamp(_wantedSpeed - _speed, -8 * TickSeconds, 4 * TickSeconds);
            _bend += Math.Clamp(_wantedBend - _bend, -1.5f * TickSeconds, 1.5f * TickSeconds);
            // The bend is a turning rate, not a curvature, which is why it also serves as the
            // angular velocity below.
            _heading += _bend * TickSeconds;
            var velocity = _speed * new Vector3(MathF.Sin(_heading), 0, MathF.Cos(_heading));
            Position += velocity * TickSeconds;
            session.BeginStep();
            // The car exists here, because Drive spawns it before the first step.
            _car!.Move(Position, Quaternion.CreateFromAxisAngle(Vector3.UnitY, _heading), velocity, new Vector3(0, _bend, 0));
        }
    }

    private const float TickSeconds = 0.02f;

    /// <summary>All players come from this machine.</summary>
    internal static readonly string[] NoLimits =
    [
        "--Data=:memory:",
        "--CallsPerSecond=1000000",
        "--SignInsPerMinute=1000000",
        "--AccountsPerDay=1000000",
    ];

    public override void Run(Meter meter)
    {
        DriveOverBadConnections(meter);
        // Run is synchronous, so it blocks until the server part is over; otherwise the process
        // could end before it.
        FillServer(meter).Wait();
    }

    /// <summary>A new player of the server, on his way into the first room with a free place.</summary>
    internal static async Task<NetSession> Enter(ServerProcess server)
    {
        // The key and the cloud client are needed only until the place is known. The session has
        // its own UDP connection, and the caller has to dispose of it.
        using var key = new Installation();
        using var player = new HttpCloud(server.Address);
        await player.SignIn(key);
        Place place = await player.Ask<Place>("rooms-join", new { gameVersion = "1", properties = new { s = "city" } });
        var address = new IPEndPoint(IPAddress.Parse(place.Host), place.Port);
        return new NetSession(UdpPort.Connect(address, PacketKey.Parse(place.Key)), Options(place.Room, place.Ticket));
    }

    private static SessionOptions Options(string room, string ticket = "") =>
        new()
        {
            PlayerName = "Driver",
            GameVersion = "1",
            Room = room,
            Ticket = ticket,
            Kinds = new ReplicaKinds().Add<Car>(1),
        };

    /// <summary>News take 150 ms from player to player, and one packet in twenty is lost.</summary>
    private static void DriveOverBadConnections(Meter meter)
    {
        // The delay holds for one link. News pass two, from player to room and from room to
        // player, which makes 2 * 75 = 150 ms.
        var network = new RoughNetwork(
            new Roughness
            {
                Delay = 0.075,
                Jitter = 0.02,
                Loss = 0.05,
            }
        );
        using var rooms = new RoomHost("1");
        rooms.Open(new RoomOptions { Name = "town" });
        var links = new List<RoughLink>();
        var drivers = new List<Driver>();
        for (int i = 0; i < Full; i++)
        {
            (RoughLink player, RoughLink room) = network.Connect();
            rooms.Accept(room);
            links.Add(player);
            drivers.Add(new Driver(new NetSession(player, Options("town")), i));
        }

        var errors = new List<double>();
        // The first ten seconds are for joining and getting up to speed; the 120 after them are
        // measured.
        const double begin = 10,
            end = 130;
        var (received, sent) = (0L, 0L);
        for (double now = 0; now < end; now += FrameSeconds)
        {
            // Overwritten in every frame until the measurement begins, so the last values are what
            // has to be subtracted at the end.
            if (now < begin)
                (received, sent) = (links.Sum(link => link.BytesReceived), links.Sum(link => link.BytesSent));
            network.Step(now);
            rooms.Step(now);
            // All drivers move before anything is compared, so that shown and real positions
            // belong to the same moment.
            drivers.ForEach(driver => driver.Drive(now));
            if (now > begin)
                Compare(drivers, errors);
        }

        errors.Sort();
        meter.Print("error-median", errors[errors.Count / 2], "m");
        meter.Print("error-95-of-100", errors[errors.Count * 95 / 100], "m");
        // Player-seconds times 1000: 8 * 120 * 1000 = 960,000. Bytes divided by it are kB/s for
        // one player.
        double each = Full * (end - begin) * 1000;
        meter.Print("down", (links.Sum(link => link.BytesReceived) - received) / each, "kB/s");
        meter.Print("up", (links.Sum(link => link.BytesSent) - sent) / each, "kB/s");
    }

    /// <summary>Where each shows the others, and where they really are.</summary>
    private static void Compare(IReadOnlyList<Driver> room, List<double> errors)
    {
        foreach (Driver driver in room)
        {
            foreach (Replica other in driver.Session.Objects.Where(other => !other.IsMine))
            {
                // The motion has to be brought up to the viewer's present before its position is
                // asked for.
                other.Motion.Advance(driver.Session.Now);
                // The list must hold everybody in the room, for First throws if the owner is
                // missing.
                Driver owner = room.First(driver => driver.Session.LocalPlayer == other.Owner);
                // News of what is far come seldom.
                if (Vector3.Distance(owner.Position, driver.Position) < Near)
                    errors.Add(Vector3.Distance(other.Motion.At(driver.Session.Now).Position, owner.Position));
            }
        }
    }

    /// <summary>Real sockets, sealed packets, and a process of its own.</summary>
    private static async Task FillServer(Meter meter)
    {
        using var server = await ServerProcess.Start(NoLimits);
        var drivers = new List<Driver>();
        for (int i = 0; i < Full * FullRooms; i++)
        {
            drivers.Add(new Driver(await Enter(server), i));
            // Keeps those already inside driving and updated between two arrivals.
            DriveFor(0.05);
        }

        DriveFor(5);
        meter.Print(
            "full-rooms",
            drivers.Where(driver => driver.Session.Players.Count == Full).DistinctBy(driver => driver.Session.RoomName).Count(),
            ""
        );
        TimeSpan before = server.ProcessorTime;
        var errors = new List<double>();
        // Only drivers of one room, as Compare has to find the owner of each car among them.
        Driver[] first = [.. drivers.Where(driver => driver.Session.RoomName == drivers[0].Session.RoomName)];
        double seconds = DriveFor(Seconds, () => Compare(first, errors));
        errors.Sort();
        meter.Print("error-over-sockets-95-of-100", errors[errors.Count * 95 / 100], "m");
        // Three processor seconds in 15 would be 20 %. Work on several cores can exceed 100 %.
        meter.Print("server", (server.ProcessorTime - before).TotalSeconds / seconds * 100, "% of a core");
        meter.Print("server-memory", server.Memory / 1e6, "MB");
        drivers.ForEach(driver => driver.Session.Dispose());

        // Returns the time really spent, which can be longer than asked for, since the last turn
        // is finished. Rates must be divided by this.
        double DriveFor(double seconds, Action? each = null)
        {
            var clock = Stopwatch.StartNew();
            while (clock.Elapsed.TotalSeconds < seconds)
            {
                double frame = clock.Elapsed.TotalSeconds;
                // All see the same moment, however long their turns take.
                double now = Stopwatch.GetTimestamp() / (double)Stopwatch.Frequency;
                drivers.ForEach(driver => driver.Drive(now));
                each?.Invoke();
                // Sleeps for what is left of the frame. A turn that took longer gives a negative
                // rest, which Sleep would not accept, hence the zero.
                Thread.Sleep(TimeSpan.FromSeconds(Math.Max(0, frame + FrameSeconds - clock.Elapsed.TotalSeconds)));
            }

            return clock.Elapsed.TotalSeconds;
        }
    }
}
