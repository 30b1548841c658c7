/*
 * Finds the suspension state for a car, completes it and writes it to the car's setup. Apply
 * resets the car, takes the state handed in or else the saved one, lets Resolve fill its gaps from
 * the baselines, and has the static Apply clamp and write the values before the car takes effect.
 * Saved states are looked up by persistence key, but defaults by the factory variation key.
 */
using Movaria.Game.Cars.Ownership;
using Movaria.Game.Driving;
using Movaria.Game.Saving;

namespace Movaria.Game.Cars.Suspension;

/// <summary>Puts a suspension on a car: its saved one, or one that somebody hands in. A car without either stays as it was built.</summary>
public sealed class SuspensionRuntimeApplier(PersistentDataManager saves, Assets assets)
{
    private const float CenterDelta = 0.5f;

    public SuspensionDefaultsDatabase Defaults => assets.Get<SuspensionDefaultsDatabase>(SuspensionDefaultsDatabase.Address);

    /// <param name="carIdOverride">For a car without a context: its saved state is looked for under this id, not under its own.</param>
    public void Apply(CarSuspension car, SuspensionTuningState? explicitState = null, string? carIdOverride = null)
    {
        // Reset puts a new Setup on the car, so one fetched before this call is no longer the
        // car's. It also redraws and retunes, which is why the early return below needs no
        // TakeEffect.
        car.Reset();
        if ((explicitState ?? SavedStateOf(car, carIdOverride)) is not { } saved)
            return;

        Apply(car.Setup, DefaultsOf(car), Resolve(car.Setup, DefaultsOf(car), saved));
        car.TakeEffect();
    }

    /// <summary>All values that <see cref="Apply(CarSuspension, SuspensionTuningState?, string?)"/> would put on the car, to tell others.</summary>
    public SuspensionTuningState ResolveState(CarSuspension car, SuspensionTuningState? explicitState = null, string? carIdOverride = null) =>
        Resolve(car.Setup, DefaultsOf(car), explicitState ?? SavedStateOf(car, carIdOverride));

    /// <summary>
    /// An override replaces only the variation id; the owning context found in the parents still
    /// goes into the key.
    /// </summary>
    public SuspensionTuningState? SavedStateOf(CarSuspension car, string? carIdOverride = null) =>
        saves.GetDataHandler<TuningDataHandler>().TryGetSuspensionState(KeyOf(car, carIdOverride), out var state) ? state : null;

    /// <summary>False for a car of which nothing is saved.</summary>
    public bool Save(CarSuspension car, SuspensionTuningState state)
    {
        // Takes no override, so a state applied under another id is saved under the car's own key.
        if (KeyOf(car) is not { } key)
            return false;

        saves.GetDataHandler<TuningDataHandler>().SaveSuspensionState(key, state);
        saves.SaveData();
        return true;
    }

    public CarSuspensionDefaults? DefaultsOf(CarSuspension car) =>
        Defaults.TryGetDefaults(OwnedVehicleInstanceContext.KeysOf(car.Object).GetFactoryVariationKey()!, out var defaults) ? defaults : null;

    /// <summary>
    /// An authored centre counts as a whole once it is longer than 0.00001 m: one with only its
    /// height set also brings its Z of 0, not the stock Z.
    /// </summary>
    public static Vector3 BaseCenterOfMass(SuspensionSetup setup, CarSuspensionDefaults? defaults) =>
        defaults is { CenterOfMass: var authored } && authored.LengthSquared() > 1e-10f ? authored : setup.StockCenterOfMass;

    /// <summary>Fills in what a state leaves open, and brings the rest into range.</summary>
    public static SuspensionTuningState Resolve(SuspensionSetup setup, CarSuspensionDefaults? defaults, SuspensionTuningState? saved)
    {
        // Baselines rest on stock or default figures, so what is set on the wheels now doesn't
        // leak into the gaps filled here. Only spring lengths and cambers are clamped in this
        // method; the other values pass as given and meet their limits in Apply.
        var (wheels, center) = (setup.Baselines(defaults), BaseCenterOfMass(setup, defaults));
        return new SuspensionTuningState
        {
            FrontSpringLength = Length(saved?.FrontSpringLength, isFront: true),
            RearSpringLength = Length(saved?.RearSpringLength, isFront: false),
            FrontForceScale = saved?.FrontForceScale ?? 1,
            RearForceScale = saved?.RearForceScale ?? 1,
            FrontCamber = SuspensionRange.Incline.Clamp(saved?.FrontCamber ?? Average(wheel => wheel.BaseCamber, isFront: true)),
            RearCamber = SuspensionRange.Incline.Clamp(saved?.RearCamber ?? Average(wheel => wheel.BaseCamber, isFront: false)),
            FrontOffset = saved?.FrontOffset ?? 0,
            RearOffset = saved?.RearOffset ?? 0,
            ForwardGripScale = saved?.ForwardGripScale ?? wheels.Average(wheel => wheel.BaseForwardGrip),
            SideGripScale = saved?.SideGripScale ?? wheels.Average(wheel => wheel.BaseSideGrip),
            CenterOfMassY = OwnIfZero(saved?.CenterOfMassY, center.Y),
            CenterOfMassZ = OwnIfZero(saved?.CenterOfMassZ, center.Z),
        };

        float Average(Func<SuspensionBaseline, float> value, bool isFront) => wheels.Where(wheel => wheel.IsFront == isFront).Average(value);

        // Null, zero, negative and NaN lengths all fail the comparison and give the axle's average
        // base length; 0.5 is cut to 0.35.
        float Length(float? wanted, bool isFront) =>
            SuspensionRange.Travel.Clamp(wanted > 0 ? wanted.Value : Average(wheel => wheel.BaseSpringLength, isFront));

        // Zero means unset, so a centre can't be put at exactly 0 this way. NaN passes, and the
        // clamp in Apply turns it into the middle of the range, which is the base centre.
        static float OwnIfZero(float? wanted, float own) => wanted is { } value && !SuspensionAutoTuner.Approximately(value, 0) ? value : own;
    }

    /// <summary>
    /// Changes only the setup; the car looks and drives as before until TakeEffect is called.
    /// </summary>
    public static void Apply(SuspensionSetup setup, CarSuspensionDefaults? defaults, SuspensionTuningState state)
    {
        foreach (var wheel in setup.Baselines(defaults))
        {
            wheel.ApplyTravel(wheel.IsFront ? state.FrontSpringLength : state.RearSpringLength);
            wheel.ApplyScale(wheel.IsFront ? state.FrontForceScale : state.RearForceScale);
            wheel.ApplyCamber(wheel.IsFront ? state.FrontCamber : state.RearCamber);
            wheel.ApplyOffset(wheel.IsFront ? state.FrontOffset : state.RearOffset, SuspensionRange.Offset);
            // One pair of grips serves all four wheels, but each wheel clamps it around its own
            // base.
            wheel.ApplyGrip(state.ForwardGripScale, state.SideGripScale);
        }

        // Y and Z may move half a metre either way from the base, so a base height of 0.5 allows 0
        // to 1; X stays at the base.
        var center = BaseCenterOfMass(setup, defaults);
        setup.CenterOfMass = center with
        {
            Y = SuspensionRange.Around(center.Y, CenterDelta).Clamp(state.CenterOfMassY),
            Z = SuspensionRange.Around(center.Z, CenterDelta).Clamp(state.CenterOfMassZ),
        };
    }

    /// <summary>Under which its state is saved.</summary>
    private static string? KeyOf(CarSuspension car, string? carIdOverride = null) =>
        SuspensionPersistenceKeyResolver.Resolve(
            carIdOverride ?? car.Object.GetRequired<CarLooks>().VariationId,
            car.Object.GetInParents<OwnedVehicleInstanceContext>()
        );
}
