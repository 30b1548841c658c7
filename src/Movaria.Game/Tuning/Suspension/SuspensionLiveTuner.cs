using Movaria.Game.Cars;
using Movaria.Game.Cars.Suspension;

namespace Movaria.Game.Tuning.Suspension;

internal enum ActiveTab
{
    Front,
    Rear,
    Extra,
}

/// <summary>
/// Changes the suspension of the car on the stand at once, and keeps it only when it is told to: what isn't saved goes
/// back to how it was when the tab was opened.
/// </summary>
internal sealed class SuspensionLiveTuner
{
    private const float MinCenterOfMassY = 0.1f,
        CenterDelta = 0.5f;

    private readonly SuspensionRuntimeApplier _applier = GameHost.Current.Get<SuspensionRuntimeApplier>();
    private readonly CarSuspension _car;
    private SuspensionTuningState? _savedState;

    public SuspensionLiveTuner(CarSuspension car)
    {
        _car = car;
        _savedState = _applier.SavedStateOf(car)?.Clone();
        State = LoadOrCreateState();
        var (wheels, center) = (
            car.Setup.Baselines(_applier.DefaultsOf(car)),
            SuspensionRuntimeApplier.BaseCenterOfMass(car.Setup, _applier.DefaultsOf(car))
        );
        float[] grips = [wheels.Average(wheel => wheel.BaseForwardGrip), wheels.Average(wheel => wheel.BaseSideGrip)];
        float lowest = MathF.Max(center.Y - CenterDelta, MinCenterOfMassY);
        (Grip, CenterY, CenterZ) = (
            SuspensionRange.GripAround(grips.Min(), grips.Max()),
            new SuspensionRange(lowest, MathF.Max(lowest, center.Y + CenterDelta)),
            SuspensionRange.Around(center.Z, CenterDelta)
        );
    }

    /// <summary>What is shown; change it by <see cref="Change"/>.</summary>
    public SuspensionTuningState State { get; private set; }

    public SuspensionRange Grip { get; }

    public SuspensionRange CenterY { get; }

    public SuspensionRange CenterZ { get; }

    /// <summary>Where the marker of the centre of mass belongs.</summary>
    public Vector3 CenterOfMass => _car.Transform.ToWorld(_car.Setup.CenterOfMass);

    public bool IsAlive => _car.IsAlive;

    /// <summary>They go with the tab.</summary>
    public bool HasUnsavedChanges { get; private set; }

    public void Change(Action<SuspensionTuningState> change)
    {
        change(State);
        HasUnsavedChanges = true;
        _applier.Apply(_car, State);
    }

    public void OnSavePressed() => Save(State.Clone());

    /// <summary>Back to how the car was built, for what the open tab shows, and saved like that.</summary>
    public void OnResetPressed(ActiveTab tab)
    {
        var built = SuspensionRuntimeApplier.Resolve(_car.Setup, _applier.DefaultsOf(_car), null);
        switch (tab)
        {
            case ActiveTab.Front:
                (State.FrontSpringLength, State.FrontForceScale) = (built.FrontSpringLength, built.FrontForceScale);
                (State.FrontCamber, State.FrontOffset) = (built.FrontCamber, built.FrontOffset);
                break;
            case ActiveTab.Rear:
                (State.RearSpringLength, State.RearForceScale) = (built.RearSpringLength, built.RearForceScale);
                (State.RearCamber, State.RearOffset) = (built.RearCamber, built.RearOffset);
                break;
            default:
                (State.ForwardGripScale, State.SideGripScale) = (built.ForwardGripScale, built.SideGripScale);
                (State.CenterOfMassY, State.CenterOfMassZ) = (built.CenterOfMassY, built.CenterOfMassZ);
                break;
        }

        _applier.Apply(_car, State);
        Save(State.Clone());
    }

    public void RevertUnsavedChangesIfNeeded()
    {
        if (!HasUnsavedChanges || !_car.IsAlive)
            return;

        HasUnsavedChanges = false;
        _applier.Apply(_car);
        State = LoadOrCreateState();
    }

    private SuspensionTuningState LoadOrCreateState() => _applier.ResolveState(_car, _savedState);

    private void Save(SuspensionTuningState state)
    {
        if (!_applier.Save(_car, state))
            return;

        _savedState = state;
        HasUnsavedChanges = false;
    }
}
