using Movaria.Cars.Parts;
using Movaria.Game.Driving;

namespace Movaria.Game.Towing;

internal sealed class TowingFitting : CarFitting
{
    public override void Fit(SceneObject car, CarBlueprint blueprint, CarRole role)
    {
        if (role != CarRole.Player || !blueprint.Anchors.TryGetValue("hitch", out var ball))
            return;

        SceneObject? bar = null;
        if (TowBar.Build(blueprint.Design) is { } mesh)
        {
            bar = car.AddChild("TowBar");
            bar.Add(new MeshView { Mesh = mesh });
        }

        car.Add(new TowTrailer { Attachment = ball, Hitch = bar });
    }
}
