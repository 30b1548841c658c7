using Movaria.Cars.Design;
using Movaria.Game.Driving;
using Movaria.Sound.Synthesis.Engines;

namespace Movaria.Game.Audio.Vehicles;

/// <summary>Puts the sound of the installed engine into a car, and flames on the exhaust of a wild one.</summary>
public sealed class CarEngineSoundController : Component
{
    public const string DEFAULT = "default";

    // How readily an engine must crackle to spit fire. Tamer ones don't.
    private const float FlamesFrom = 0.55f;

    [Inject]
    private Assets _assets;

    private SceneObject? _engineSoundHolder;
    private (string Engine, int Exhaust, int Turbo) _installed = (DEFAULT, 0, 0);
    private bool _isStarted;

    /// <param name="engineName">Empty, or with "default" in it, for the engine that the car was built with.</param>
    /// <param name="exhaustTier">Of three: each opens the pipes further, and lets the gears come with a harder bang.</param>
    /// <param name="turboTier">Of three: each whistles louder.</param>
    public void UpdateCarSound(string engineName, int exhaustTier = 0, int turboTier = 0)
    {
        _installed = (engineName, exhaustTier, turboTier);
        if (_isStarted)
            Sound();
    }

    protected override void OnStarted()
    {
        _isStarted = true;
        Sound();
    }

    private void Sound()
    {
        _engineSoundHolder.Alive?.Destroy();
        var (engineName, exhaustTier, turboTier) = _installed;
        var car = Object.GetRequired<IDrivenCar>();
        bool isOwn = engineName == "" || engineName.Contains(DEFAULT, StringComparison.OrdinalIgnoreCase);
        string id = isOwn ? car.Design.Id : engineName;
        if (!_assets.Get<EngineSoundsRepository>(EngineSoundsRepository.Address).GetEngineSoundEntry(id, out var entry) && !isOwn)
        {
            Log.Error("Engine sound not found for " + id);
            return;
        }

        var profile = (entry?.Profile() ?? Typical(car.Design)).Tuned(exhaustTier / 3f, turboTier / 3f) with
        {
            IdleRpm = car.Spec.Engine.IdleRpm,
            RedlineRpm = car.Spec.Engine.RedlineRpm,
        };
        // On the body, as flames come from its pipes, however low that rides.
        var holder = _engineSoundHolder = Object.GetRequired<CarLooks>().BodyShell.AddChild("EngineSoundHolder");
        holder.Add(new Vhx2_RES2 { Profile = profile });
        if (profile.Pops < FlamesFrom)
            return;

        var flames = holder.Add(new FlamesManager());
        holder.Add(new ShiftingSoundFlames { Flames = flames, ExhaustTier = exhaustTier });
        if (car is VehicleController own)
            holder.Add(new AntilagBoom { Flames = flames, Engine = own.Engine });
    }

    // A new car is heard before anybody has chosen its engine.
    private static EngineProfile Typical(CarDesign car) =>
        car switch
        {
            { Category: "bus" or "truck" } => EngineProfiles.DieselTruck,
            { Category: "van" } => EngineProfiles.FourCylinderDiesel,
            { Data.Power: > 300 } => EngineProfiles.V8Muscle,
            { Data.Power: > 160 } => EngineProfiles.StraightSix,
            _ => EngineProfiles.FourCylinderHatchback,
        };
}
