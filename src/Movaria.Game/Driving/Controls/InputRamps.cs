namespace Movaria.Game.Driving.Controls;

/// <summary>Makes a hand or a foot out of something that is only on or off. Each gives the value one step later.</summary>
public static class InputRamps
{
    private const float SteeringTime = 0.25f,
        ThrottleLerpTimeSport = 1.75f,
        FirstBite = 0.15f,
        BrakeTime = 0.55f;

    /// <summary>How much more than usual a movement steers, from half to twice as much. In the middle of the slider it is 1.</summary>
    public static float Gain(float sensitivity) => MathF.Pow(2, 2 * sensitivity - 1);

    /// <summary>Steering by a stick. Pushed to its end it gives full lock, whatever the gain.</summary>
    public static float Stick(float stick, float gain) => MathF.CopySign(MathF.Pow(MathF.Abs(stick), 1 / gain), stick);

    /// <summary>Back to the middle is three times quicker than turning in.</summary>
    public static float KeySteering(float steering, float wanted, float seconds, float gain = 1)
    {
        float time = MathF.Abs(wanted) <= 0.05f ? SteeringTime / 3 : SteeringTime / gain;
        steering = Approach(steering, wanted, seconds / time);
        return MathF.Abs(steering) < 0.0001f ? 0 : steering;
    }

    /// <summary>A tap on the key slows the car a little; only a key that stays down is an emergency stop.</summary>
    public static float KeyBrake(float brake, bool isDown, float seconds) =>
        isDown ? Math.Clamp(brake + seconds * (1 - FirstBite) / BrakeTime, FirstBite, 1) : 0;

    /// <summary>The arrows on the screen; the left one wins.</summary>
    public static float ArrowSteering(float steering, bool left, bool right, float seconds, float gain = 1) =>
        left || right ? Math.Clamp(steering + (left ? -seconds : seconds) * gain / 0.75f, -1, 1) : Approach(steering, 0, seconds / 0.2f);

    /// <summary>The stronger the engine, the slower the pedal goes down. It comes up at once.</summary>
    public static float Throttle(float throttle, float target, float peakKilowatts, float seconds)
    {
        float share = peakKilowatts switch
        {
            < 150 => 0.25f,
            < 400 => 0.5f,
            _ => 1,
        };
        return target < throttle ? target : Approach(throttle, target, seconds / (ThrottleLerpTimeSport * share));
    }

    private static float Approach(float value, float target, float share) => value + (target - value) * Math.Clamp(share, 0, 1);
}
