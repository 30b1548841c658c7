/*
 * Works out each frame how far the steering wheel is turned, from the front wheels' share of their
 * full lock. The result goes to the shown car and to Angle, and for the player's car it is also
 * published as a topic. Inside, the angle shrinks with speed and trails its target; outside, it
 * takes the target at once.
 */
using Movaria.Game.Core;
using Movaria.Game.Driving;
using Movaria.Game.Options;

namespace Movaria.Game.Cockpit;

/// <summary>Turns the steering wheel after the front wheels. Seen from the seat it is smoothed, and calmer at speed.</summary>
public sealed class SteeringWheelController : Component
{
    private const float ProgressiveSteeringMinSpeed = 50,
        ProgressiveSteeringMaxSpeed = 100,
        ProgressiveSteeringMaxRatio = 2,
        Sensibility = 2,
        ARROW_INPUT_LERP_SPEED = 8,
        SMOOTH_INPUT_LERP_SPEED = 15;

    private IDrivenCar _car = null!;
    private CarLooks _looks = null!;
    private CarContainer _container = null!;

    /// <summary>About as far as hands go without letting go of the rim.</summary>
    public float MaxSteerAngle { get; init; } = 110;

    /// <summary>Degrees to the right.</summary>
    public float Angle { get; private set; }

    public static float InteriorRatio(float speedKmh)
    {
        // At 75 km/h the share is 0.5 and the ratio 1 / 1.5, about 0.67; from 100 km/h on it stays
        // at 0.5, so full lock turns the wheel by 55 of 110 degrees.
        float share = (speedKmh - ProgressiveSteeringMinSpeed) / (ProgressiveSteeringMaxSpeed - ProgressiveSteeringMinSpeed);
        return 1 / float.Lerp(1, ProgressiveSteeringMaxRatio, Math.Clamp(share, 0, 1));
    }

    protected override void OnCreated()
    {
        _car = Object.GetInParents<IDrivenCar>()!;
        _looks = _car.Object.GetRequired<CarLooks>();
        _container = _car.Object.GetRequired<CarContainer>();
    }

    protected override void OnFrame()
    {
        bool isInterior = _container.CarState.IsInterior.Value;
        var car = _car.Readings;
        // Outside, the factor 2 with the clamp brings the wheel to its limit at half lock already.
        float share = (_car.StanceOf(0) is null ? _looks.ShownSteerAngle : car.SteerAngle) / _car.Spec.Steering.MaxAngle,
            target =
                Math.Clamp(share * (isInterior ? InteriorRatio(SpeedConverter.ConvertSpeedToKm(car.Speed)) : Sensibility), -1, 1) * MaxSteerAngle;
        // Without a settings manager this counts as no arrows.
        bool usesArrows = SettingsManager.InstanceOrNull?.UsesArrows() == true;
        float speed = usesArrows ? ARROW_INPUT_LERP_SPEED : SMOOTH_INPUT_LERP_SPEED;
        // The lag is the inverse of the speed: 0.125 for arrows, about 0.067 otherwise, so arrow
        // input is followed more slowly.
        _looks.Shown.SteeringWheel = Angle = isInterior ? float.Lerp(Angle, target, Lag.Share(Time.Delta, 1 / speed)) : target;
        if (_container.Role == CarRole.Player)
            Publish(Topics.Controls.WHEEL_ANGLE_CHANGED, Angle);
    }
}
