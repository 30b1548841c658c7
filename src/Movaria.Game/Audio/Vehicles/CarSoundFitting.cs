using Movaria.Game.Driving;

namespace Movaria.Game.Audio.Vehicles;

/// <summary>Gives a car all its sounds. One that is only shown has none.</summary>
internal sealed class CarSoundFitting : CarFitting
{
    public override void Fit(SceneObject car, CarBlueprint blueprint, CarRole role)
    {
        if (role != CarRole.Player || AudioManager.InstanceOrNull is null)
            return;

        car.Add(new CarEngineSoundController());
        car.Add(new SeatBeltSoundController());
        var sounds = car.AddChild("Sounds");
        sounds.Add(new RollingSound());
        sounds.Add(new CabinSounds());
        sounds.Add(new CrashSound());
    }
}
