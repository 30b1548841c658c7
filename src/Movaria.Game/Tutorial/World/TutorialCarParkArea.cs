using Movaria.Game.Driving;
using Movaria.Game.Driving.Keys;
using Movaria.Game.Navigation;
using Movaria.Game.Navigation.Guidance;
using Movaria.Game.States;

namespace Movaria.Game.Tutorial.World;

/// <summary>The bay at the end of the way. The drive is over when the car stands in it, the right way round.</summary>
public sealed class TutorialCarParkArea : Component
{
    // A little more room than a lesson gives: for many it is the first parked car of their lives.
    private const float PositionDelta = 1.7f,
        RotationDelta = 35;

    private ParkingSpot _spot = null!;
    private bool _popupShowed,
        _completed;

    public void Setup() => _popupShowed = _completed = false;

    protected override void OnCreated()
    {
        _spot = new ParkingSpot(Transform, PositionDelta, RotationDelta);
        Object.Add(new NavigationElement { Symbol = Symbol.Parking });
        if (LevelManager.Instance.PlayerCar.Alive is not { Design.Size: var size })
            return;

        float room = 2 * MathF.Sqrt(PositionDelta);
        var mark = Object.AddChild("Highlight");
        mark.Transform.LocalPosition = Vector3.UnitZ * (size.NoseZ - size.Length / 2);
        mark.Add(new GlowMark { Shape = GlowShapes.Box(size.Width + 0.5f, size.Length + 0.9f * room, size.Height + 1.2f) });
    }

    protected override void OnFrame()
    {
        if (_completed || LevelManager.Instance.PlayerCar.Alive is not { } car)
            return;

        if (!_spot.CarStillGoing(car, out bool isAskew) && !isAskew)
        {
            _completed = true;
            Publish(Topics.Tutorial.TUTORIAL_PARKING_COMPLETED);
            Publish(Topics.Tutorial.TUTORIAL_COMPLETED);
        }
        // Whoever presses the pedal in vain has another problem, and is told of that.
        else if (car.SpeedKmh < 1 && car.Input.Throttle == 0)
        {
            Correct(car);
        }
    }

    // In the words of a lesson.
    private void Correct(VehicleController car)
    {
        if (LevelManager.Instance.UI.Alive is not { Hints: var hints, Driver: var driver })
            return;

        var reverse = driver.HasManualGearbox ? DrivingAction.GearReverse : DrivingAction.Brake;
        switch (_spot.StateOf(car))
        {
            case ParkingState.TooShort:
                hints.Explain("HINT_LESSON_CLOSER", DrivingAction.Throttle);
                break;
            case ParkingState.TooFar:
                hints.Explain("HINT_LESSON_BACK_UP", reverse);
                break;
            case ParkingState.Askew when !_popupShowed && !_spot.CarStillGoing(car, out _):
                _popupShowed = true;
                Publish(Topics.UI.SHOW_PARKING_POPUP);
                break;
            case ParkingState.Askew:
                hints.Explain("HINT_LESSON_COME_IN_AGAIN", reverse);
                break;
            case ParkingState.WrongWayRound:
                hints.Explain("HINT_LESSON_WRONG_WAY_ROUND", DrivingAction.Throttle);
                break;
        }
    }
}
