/*
 * Fills a server process with players and measures its processor time and memory while they drive.
 * Sessions wait in one list until they have joined, then get a car and move to the list of
 * drivers. One loop, DriveFor, serves both lists, so it has to run between arrivals as well as
 * during the measurement. Both lists, the step clock and the frame count are shared by all its
 * calls.
 */
using System.Diagnostics;
using Movaria.Services.Clients;
using Movaria.Session;
using Movaria.Session.Motion;
using Movaria.Session.Timing;

namespace Movaria.Bench;

/// <summary>A hundred full rooms on one server, whose players do nothing but drive.</summary>
internal sealed class Crowd : WorstCase
{
    private const int Full = 8,
        FullRooms = 100,
        Seconds = 20;

    /// <summary>As often as cars tell where they are.</summary>
    private const double FrameSeconds = 0.05;

    /// <summary>
    /// Together they give a circle of radius 15 / 0.3 = 50, driven round once in about 21 s.
    /// </summary>
    private const float Speed = 15,
        Turning = 0.3f;

    private readonly List<(NetSession Session, Rooms.Car Car)> _driving = [];
    private readonly List<NetSession> _coming = [];
    private double _stepped;
    private int _frames;

    public override void Run(Meter meter) => Measure(meter).Wait();

    private async Task Measure(Meter meter)
    {
        using var server = await ServerProcess.Start(Rooms.NoLimits);
        for (int i = 0; i < FullRooms; i++)
        {
            _coming.AddRange(await Task.WhenAll(Enumerable.Range(0, Full).Select(_ => Rooms.Enter(server))));
            DriveFor(FrameSeconds);
        }

        // Gives the last to come time to join and spawn before the counters are read.
        DriveFor(5);
        TimeSpan before = server.ProcessorTime;
        _frames = 0;
        double seconds = DriveFor(Seconds);
        // Shows whether the players keep up. If the machine is too busy for them, they send less, and the server's figures
        // look too good.
        meter.Print("news-of-each", _frames / seconds, "a second");
        // Processor time over real time: 10 s of work in 20 s gives 50, and more than one busy
        // core can pass 100.
        meter.Print("server", (server.ProcessorTime - before).TotalSeconds / seconds * 100, "% of a core");
        meter.Print("server-memory", server.Memory / 1e6, "MB");
        var full = _driving.Where(driver => driver.Session is { State: SessionState.Joined, Players.Count: Full, Objects.Count: Full });
        // Counted before the sessions are disposed, because the query only runs here. With every
        // room full it gives 800.
        meter.Print("players-in-full-rooms", full.Count(), "");
        _driving.ForEach(driver => driver.Session.Dispose());
    }

    /// <summary>
    /// Answers the time really taken, a little more than asked for, so that rates are divided by
    /// the true length.
    /// </summary>
    private double DriveFor(double seconds)
    {
        var clock = Stopwatch.StartNew();
        while (clock.Elapsed.TotalSeconds < seconds)
        {
            double end = clock.Elapsed.TotalSeconds + FrameSeconds;
            double now = Stopwatch.GetTimestamp() / (double)Stopwatch.Frequency;
            // The remainder is taken in double, before the cast, because a large clock value would
            // lose the fine steps of the angle in a float.
            var (sin, cos) = MathF.SinCos((float)(now * Turning % Math.Tau));
            _frames++;
            _driving.ForEach(driver => driver.Session.Update(now));
            // Catches up on the fixed steps due since the last frame, but on one second of them at
            // most. This also gives the first call a start, when the field is still 0.
            for (_stepped = Math.Max(_stepped, now - 1); _stepped < now; _stepped += TickTimer.TickSeconds)
                _driving.ForEach(driver => driver.Session.BeginStep());
            foreach ((_, Rooms.Car car) in _driving)
                car.Move(new Vector3(cos, 0, -sin) * Speed / Turning, Quaternion.Identity, new Vector3(-sin, 0, -cos) * Speed, default);

            // Backwards, so that removing an entry doesn't shift those still to be visited.
            for (int i = _coming.Count - 1; i >= 0; i--)
            {
                _coming[i].Update(now);
                if (_coming[i].State != SessionState.Joined)
                    continue;
                _driving.Add(
                    (_coming[i], _coming[i].Spawn(new Rooms.Car(), new MotionSample(_coming[i].Now, default, Quaternion.Identity, default, default)))
                );
                _coming.RemoveAt(i);
            }

            // Sleep doesn't accept a negative time, so a frame that is late goes on at once.
            Thread.Sleep(TimeSpan.FromSeconds(Math.Max(0, end - clock.Elapsed.TotalSeconds)));
        }

        return clock.Elapsed.TotalSeconds;
    }
}
