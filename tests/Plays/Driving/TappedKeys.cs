/*
 * Drives three cars with short key presses and with the stick, and checks that each answer lies in
 * a range that a person can handle. The tap and the lane changes run at 50 and 130 km/h, the lane
 * change once with each kind of steering; corner, shunt and braking follow once per car.
 * Manoeuvres begin with a teleport to the origin, mostly through Cruise, so X measures the way
 * sideways and Z the way ahead.
 */
using Movaria.Game.Driving.Keys;
using static Movaria.Game.Driving.Keys.DrivingAction;

namespace Movaria.Plays.Driving;

/// <summary>How the car answers to keys, which are all or nothing, and to the stick, in the hands of somebody who needs time to see and to let go.</summary>
internal sealed class TappedKeys : Play
{
    /// <summary>
    /// Tap and Reaction are in seconds, LaneWidth in metres.
    /// </summary>
    private const float Tap = 0.1f,
        Reaction = 0.2f,
        LaneWidth = 3.5f;

    public override bool RunsInCi => false;

    public override async Task Run(Player player)
    {
        foreach (string id in (string[])["tumble", "sarissa", "parcel"])
        {
            await new ProvingGround { Car = id }.Open(player.Game);
            await player.GetReadyToDrive();
            foreach (float kmh in (float[])[50, 130])
            {
                await TapOnce(player, kmh);
                await ChangeLane(player, kmh, "keys", ByKeys);
                await ChangeLane(player, kmh, "the stick", ByStick);
            }
            await TurnCorner(player);
            await Shunt(player);
            await BrakeGently(player);
        }
    }

    private static async Task TapOnce(Player player, float kmh)
    {
        await Cruise(player, kmh);
        await player.Press(SteerRight, Tap);
        await player.Wait(1.5f);
        // The range starts above zero, because a tap must have some effect.
        Within(player, $"m/s sideways after one tap at {kmh} km/h", player.Car.Velocity.X, 0.1f, 0.8f);
    }

    private static async Task ChangeLane(Player player, float kmh, string hands, Func<Player, float, Task> steer)
    {
        await Cruise(player, kmh);
        var (car, time) = (player.Car, player.Game.Time);
        float farthest = 0,
            weaving = 0;
        // Ten seconds of looking, waiting and steering. At X = 2 with 1 m/s sideways, off is 3.5 -
        // (2 + 1.5) = 0, so he stops steering 1.5 m early.
        for (double start = time.Now; time.Now < start + 10; )
        {
            // He steers by where the car will be in a moment.
            float off = LaneWidth - (car.Transform.Position.X + 1.5f * car.Velocity.X);
            // The offset was measured before this wait, so he acts on what he saw 0.2 s ago.
            await player.Wait(Reaction);
            await steer(player, off);
            farthest = MathF.Max(farthest, car.Transform.Position.X);
            // The first six seconds are for changing lanes; only swerving after them counts.
            weaving = time.Now > start + 6 ? MathF.Max(weaving, MathF.Abs(car.Transform.Position.X - LaneWidth)) : 0;
        }
        // The stick keeps its last position until it is moved, which would steer the next
        // manoeuvre.
        player.Move(PadAxis.LeftX, 0);
        // The car must come within 0.5 m of the middle and may pass it by at most 0.875 m.
        Within(player, $"m beyond the next lane's middle at {kmh} km/h with {hands}", farthest - LaneWidth, -0.5f, LaneWidth / 4);
        Within(player, "m of weaving afterwards", weaving, 0, 0.6f);
    }

    private static async Task ByKeys(Player player, float off)
    {
        // The press grows by 0.15 s per metre within its limits: 1 m gives 0.15 s, 3.5 m gives 0.2
        // s. Below 0.4 m he leaves the keys alone.
        if (MathF.Abs(off) > 0.4f)
            await player.Press(off > 0 ? SteerRight : SteerLeft, Math.Clamp(MathF.Abs(off) * 0.15f, Tap, 2 * Tap));
        await player.Wait(Reaction);
    }

    private static Task ByStick(Player player, float off)
    {
        // One metre off gives 0.22 of the stick and 3.5 m the limit of 0.35; below 0.2 m it is
        // centred.
        player.Move(PadAxis.LeftX, MathF.Abs(off) < 0.2f ? 0 : MathF.CopySign(MathF.Min(0.35f, 0.15f + 0.07f * MathF.Abs(off)), off));
        return Task.CompletedTask;
    }

    private static async Task TurnCorner(Player player)
    {
        await Cruise(player, 20);
        var car = player.Car.Transform;
        player.Hold(SteerRight);
        // The upper bound keeps out a slight turn to the left, should the angle be counted as
        // nearly 360.
        await player.Until("the car comes round a corner", () => car.Angles.Y is > 80 and < 180, atMost: 4);
        player.Release(SteerRight);
        await player.Until("and the wheels come straight at once", () => player.Car.SteerAngle < 1, atMost: 0.5f);
        Within(player, "m ahead that a corner at 20 km/h takes", car.Position.Z, 4, 10);
    }

    private static async Task Shunt(Player player)
    {
        player.Car.Teleport(Pose.Origin);
        await player.Wait(0.5f);
        await player.Press(Throttle, 3 * Tap);
        await player.Wait(1);
        Within(player, "km/h after a dab on the accelerator", player.Car.SpeedKmh, 1, 8);

        player.Car.Teleport(Pose.Origin);
        await player.Press(Brake, seconds: 5);
        // Speed is negative in reverse, hence the minus, and in m/s, hence the 3.6.
        Within(player, "km/h backwards with the key held", -player.Car.Speed * 3.6f, 8, 22);
        player.Car.Teleport(Pose.Origin);
        await player.Press(Throttle, Tap);
    }

    private static async Task BrakeGently(Player player)
    {
        await Cruise(player, 50);
        await player.Press(Brake, 2 * Tap);
        await player.Wait(0.2f);
        Within(player, "km/h lost by a dab on the brake", 50 - player.Car.SpeedKmh, 1.5f, 6);
    }

    private static async Task Cruise(Player player, float kmh)
    {
        player.Car.Teleport(Pose.Origin, kmh / 3.6f);
        await player.Wait(0.1f);
        // The car already has its speed here, and cruise control holds it without a key on the
        // throttle.
        await player.Press(DrivingAction.CruiseControl);
    }

    private static void Within(Player player, string what, float value, float from, float to) =>
        player.Check($"{player.Car.Design.Id}: {what}: {value:0.##} ({from} to {to})", value >= from && value <= to);
}
