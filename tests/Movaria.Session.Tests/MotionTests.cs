/*
 * Checks how motion is packed for the wire and how a track turns samples into a place to show. One
 * test sends samples through MotionCodec and back and bounds the loss, one feeds a MotionTrack
 * late and missing news of a circling car, and one feeds it random bytes. The random seeds are
 * fixed, so a failure can be repeated.
 */
using Movaria.Session.Motion;
using Movaria.Session.Wire;

namespace Movaria.Session.Tests;

public class MotionTests
{
    [Fact]
    public void A_sample_survives_its_packing()
    {
        var random = new Random(1);
        for (int i = 0; i < 2000; i++)
        {
            float Any(float most) => (random.NextSingle() * 2 - 1) * most;
            var sent = new MotionSample(
                1000 + i * 0.37,
                new Vector3(Any(8000), Any(300), Any(8000)),
                Quaternion.Normalize(new Quaternion(Any(1), Any(1), Any(1), Any(1))),
                new Vector3(Any(100), Any(20), Any(100)),
                new Vector3(Any(3), Any(3), Any(3))
            );
            var writer = new WireWriter();
            MotionCodec.Write(writer, sent);
            var reader = new WireReader(writer.Written);
            // The reading clock is up to 20 seconds ahead of the sample, and the sent time must
            // still come out to within 0.0006.
            MotionSample got = MotionCodec.Read(ref reader, sent.Time + random.NextDouble() * 20);

            Assert.Equal((24, 0), (writer.Length, reader.Left));
            Assert.Equal(sent.Time, got.Time, 0.0006);
            Assert.True(Vector3.Distance(sent.Position, got.Position) < 0.011);
            // Compares the turn between the two rotations, not their components, since a
            // quaternion and its negative mean the same rotation.
            Assert.True(Turns.Between(sent.Rotation, got.Rotation).Length() < 0.004);
            Assert.True(Vector3.Distance(sent.Velocity, got.Velocity) < 0.011);
            Assert.True(Vector3.Distance(sent.Turning, got.Turning) < 0.03);
        }
    }

    /// <summary>A car drives round in circles at 72 km/h; its news come late, in the wrong order, or not at all.</summary>
    [Theory]
    [InlineData(0, 0.2)]
    [InlineData(1, 1.2)]
    public void A_car_keeps_to_its_way_and_never_jerks(float foresight, double mostOff)
    {
        const float radius = 30,
            speed = 20;
        var random = new Random(2);
        var track = new MotionTrack { Foresight = foresight };
        var travelling = new List<(double Arrival, MotionSample Sample)>();
        Vector3? last = null;
        for (int frame = 0; frame < 3600; frame++)
        {
            double now = frame / 60.0;
            // One sample every 50 ms, about 5% of them lost, each 100 to 200 ms on the way. One
            // sent at 0 can arrive at 0.19, after one sent at 0.05 that arrives at 0.15.
            if (frame % 3 == 0 && random.NextDouble() > 0.05)
                travelling.Add((now + 0.1 + random.NextDouble() * 0.1, At(now)));
            foreach ((_, MotionSample sample) in travelling.Where(packet => packet.Arrival <= now).ToArray())
                track.Add(sample, now);
            travelling.RemoveAll(packet => packet.Arrival <= now);
            // The first three seconds only fill the track; nothing is checked until it has
            // settled.
            if (now < 3)
                continue;

            track.Advance(now);
            Vector3 place = track.At(now).Position;
            // Measures the distance from the circle alone, so lagging behind along the way does
            // not count as being off it.
            Assert.True(Math.Abs(place.Length() - radius) < mostOff);
            // At 60 frames a second, the step times 60 is the speed shown, which must stay between
            // 16 and 24.
            if (last is { } before)
                Assert.InRange(Vector3.Distance(before, place) * 60, speed * 0.8, speed * 1.2);
            last = place;
        }

        static MotionSample At(double time)
        {
            // The angle grows by 20 / 30, about 0.67 radians a second, the same figure given as
            // the turning. Turning (-30, 0, 0) about Y sets it off towards +Z, which is why the
            // velocity starts as (0, 0, speed).
            float angle = (float)(time * speed / radius);
            Quaternion rotation = Quaternion.CreateFromAxisAngle(Vector3.UnitY, angle);
            return new MotionSample(
                time,
                Vector3.Transform(new Vector3(-radius, 0, 0), rotation),
                rotation,
                Vector3.Transform(new Vector3(0, 0, speed), rotation),
                new Vector3(0, speed / radius, 0)
            );
        }
    }

    [Fact]
    public void Whatever_comes_the_picture_stays_whole()
    {
        var random = new Random(3);
        var track = new MotionTrack();
        var bytes = new byte[24];
        for (double now = 0; now < 200; now += 0.02)
        {
            random.NextBytes(bytes);
            var reader = new WireReader(bytes);
            track.Add(MotionCodec.Read(ref reader, now), now);
            MotionSample shown = track.At(now);
            // Lengths are never negative and cannot cancel out, so one NaN or infinite component
            // spoils the sum and is caught.
            Assert.True(float.IsFinite(shown.Position.Length() + shown.Velocity.Length() + shown.Rotation.Length()));
        }
    }
}
