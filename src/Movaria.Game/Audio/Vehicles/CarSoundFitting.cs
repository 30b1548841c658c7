using Movaria.Game.Driving;

namespace Movaria.Game.Audio.Vehicles;

/// <summary>Gives a car its sounds: the player's all, another's what is heard of it in the street, one on show none.</summary>
internal sealed class CarSoundFitting : CarFitting
{
    public override void Fit(SceneObject car, CarBlueprint blueprint, CarRole role)
    {
        if (role == CarRole.OnShow || AudioManager.InstanceOrNull is null)
            return;

        car.Add(new CarEngineSoundController());
        var sounds = car.AddChild("Sounds");
        if (role == CarRole.Other)
        {
            sounds.Add(new PassingSound());
            return;
        }

        car.Add(new SeatBeltSoundController());
        sounds.Add(new RollingSound());
        sounds.Add(new CabinSounds());
        sounds.Add(new CrashSound());
    }
}
