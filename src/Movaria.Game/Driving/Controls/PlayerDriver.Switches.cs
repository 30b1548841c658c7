using Movaria.Game.Driving.Keys;
using Movaria.Game.States;

namespace Movaria.Game.Driving.Controls;

// The switches of the car. Buttons on the screen press their keys.
public sealed partial class PlayerDriver
{
    private const float ChimingSpeed = 0.3f;

    private readonly TurnWatch _leftTurn = new(BlinkerState.Left),
        _rightTurn = new(BlinkerState.Right);
    private bool _chimes;

    /// <summary>The player has put his belt on, or taken it off.</summary>
    public event Action<bool>? BeltMoved;

    /// <summary>Where driving is judged, the engine runs without the belt.</summary>
    public bool MissesBelt => Car is { Engine.Ignition: true } && !Switches.SeatbeltOn && Mode.JudgesDriving;

    private static VehicleControllerManager Switches => LevelManager.Instance.VehicleControllerManager;

    /// <summary>A turn at a junction lies behind the car. Its signal ends soon, also if the turn was a gentle one.</summary>
    public void OnTurned(BlinkerState side)
    {
        if (side != BlinkerState.None)
            (side == BlinkerState.Left ? _leftTurn : _rightTurn).End();
    }

    private void WorkSwitches(VehicleController car)
    {
        if (WasUsed(DrivingAction.Engine))
            car.Engine.StartStop();
        if (_keys.WasPressed(DrivingAction.SeatBelt))
            BeltMoved?.Invoke(Switches.SeatbeltOn ^= true);
        if (_keys.WasPressed(DrivingAction.Handbrake))
            PullHandbrake();
        if (WasUsed(DrivingAction.CruiseControl, car))
            car.CruiseControl.IsOn = !car.CruiseControl.IsOn;
        if (car.DriveModes.Names.Count > 1 && WasUsed(DrivingAction.DriveMode))
            car.DriveModes.Index = (car.DriveModes.Index + 1) % car.DriveModes.Names.Count;
        WorkIndicators(car);
        WorkLightsAndWipers(car, car.Object.GetRequired<CarContainer>().CarState);
        Chime(car);
    }

    /// <param name="running">A car whose engine has to run for it.</param>
    private bool WasUsed(DrivingAction action, VehicleController? running = null)
    {
        if (!_keys.WasPressed(action))
            return false;

        if (running is { Engine.Ignition: false })
        {
            Refuse("HINT_ENGINE_FIRST", DrivingAction.Engine);
            return false;
        }

        Sound(UiCue.Click);
        return true;
    }

    // By its button it stays pulled; its key holds only while it is down. Any pull at a pulled handbrake releases it.
    private void PullHandbrake()
    {
        bool staysOn = _keys.WasClicked(DrivingAction.Handbrake) && !IsHandbrakePulled;
        if (staysOn != IsHandbrakePulled)
            Sound(UiCue.Click);
        IsHandbrakePulled = staysOn;
    }

    private void WorkIndicators(VehicleController car)
    {
        if (WasUsed(DrivingAction.BlinkerLeft, car) && !KeepForNextTurn(car, BlinkerState.Left, _leftTurn))
        {
            car.Lights.Hazard = false;
            Switches.ToggleLeftBlinkerState();
        }

        if (WasUsed(DrivingAction.BlinkerRight, car) && !KeepForNextTurn(car, BlinkerState.Right, _rightTurn))
        {
            car.Lights.Hazard = false;
            Switches.ToggleRightBlinkerState();
        }

        // The hazard lights work without the engine, and take the place of an indicator.
        if (WasUsed(DrivingAction.Hazards) && (car.Lights.Hazard = !car.Lights.Hazard))
            EndIndicator(car);

        EndAfterTurn(car, BlinkerState.Left, _leftTurn, car.Lights.IsLeftBlinkerLit);
        EndAfterTurn(car, BlinkerState.Right, _rightTurn, car.Lights.IsRightBlinkerLit);
    }

    /// <summary>Who signals the next turn to the same side wants light, also if the last turn's signal is still on.</summary>
    private static bool KeepForNextTurn(VehicleController car, BlinkerState side, TurnWatch turn)
    {
        if (car.Lights is not { IsInTurn: false, Hazard: false } lights || lights.Indicator != side || lights.Announced != side || !turn.HasTurned)
            return false;

        turn.Forget();
        return true;
    }

    private void EndAfterTurn(VehicleController car, BlinkerState side, TurnWatch turn, bool isLit)
    {
        if (car.Lights.Indicator != side)
            turn.Forget();
        else if (
            !car.Engine.Ignition
            || (turn.IsOver(car.Transform.Angles.Y, Time.Delta) && !isLit && !car.Lights.IsInTurn && car.Lights.Announced != side)
        )
            EndIndicator(car);
    }

    private static void EndIndicator(VehicleController car)
    {
        if (car.Lights.Indicator != BlinkerState.None)
            Switches.ToggleBlinkersOff(raiseEvent: true);
    }

    // Both end with the engine.
    private void WorkLightsAndWipers(VehicleController car, CarState state)
    {
        bool runs = car.Engine.Ignition;
        if (WasUsed(DrivingAction.Lights, car))
        {
            state.LightsState.Set(
                car.Lights.Beam switch
                {
                    LightsState.Off => LightsState.LowBeamLights,
                    LightsState.LowBeamLights => LightsState.HighBeamLights,
                    _ => LightsState.Off,
                }
            );
        }
        else if (!runs && car.Lights.IsLowBeamOn)
            state.LightsState.Set(LightsState.Off);

        WasUsed(DrivingAction.Flash, car);
        car.Lights.IsFlashing = runs && _keys.IsDown(DrivingAction.Flash);

        if (WasUsed(DrivingAction.Wipers, car))
            state.WipersState.Set((state.WipersState.Value + 1) % 3);
        else if (!runs && state.WipersState.Value != 0)
            state.WipersState.Set(0);
    }

    // Once the car rolls.
    private void Chime(VehicleController car)
    {
        bool chimes = MissesBelt && MathF.Abs(car.Speed) > ChimingSpeed;
        if (chimes != _chimes)
            Publish(chimes ? Topics.Controls.SEATBELT_OFF_ENGINE_ON : Topics.Controls.SEATBELT_ON_ENGINE_OFF);
        _chimes = chimes;
    }
}
