using Movaria.Game.Driving;

namespace Movaria.Game.Livery;

/// <summary>Every car can wear a livery. Only the player's cars look for theirs among the stored ones.</summary>
internal sealed class LiveryFitting : CarFitting
{
    public override void Fit(SceneObject car, CarBlueprint blueprint, CarRole role)
    {
        bool isOthers = role == CarRole.Other;
        car.Add(
            new LiveryTarget(car.GetRequired<CarLooks>())
            {
                PersistentProjectId = isOthers ? null : blueprint.Design.Id,
                LayerProject = GameHost.Current.Get<FactoryLiveries>().Find(blueprint.Design.Id),
                TextureSize = isOthers ? LiveryBaker.OthersTextureSize : LiveryBaker.RuntimeTextureSize,
            }
        );
    }
}
