using Movaria.Game.Driving;

namespace Movaria.Game.City.Respawn;

internal sealed class RespawnFitting : CarFitting
{
    public override void Fit(SceneObject car, CarBlueprint blueprint, CarRole role)
    {
        if (role != CarRole.Player)
            return;

        car.Add(new RespawnSystem());
        car.Add(new DetectionRespawn());
    }
}
