using Movaria.Cars.Body;
using Movaria.Cars.Design;
using Movaria.Rendering.Meshes;

namespace Movaria.Cars.Parts;

/// <summary>Two wipers that rest along the foot of the windscreen and swing up towards the driver's side.</summary>
public sealed class WiperArms(CarDesign car, BodySurface surface)
{
    public CarPart Build(Slot slot)
    {
        float reach = car.Size.Width * (car.Side.Cabin ? 0.31f : 0.36f),
            x = slot == Slot.WiperLeft ? -0.97f * reach : 0.02f;
        Vector3 pivot = OnGlass(x, 0),
            tip = OnGlass(x + reach, 0.03f),
            up = Vector3.Normalize(OnGlass(x + reach * 0.3f, 0.3f) - pivot);
        var along = Vector3.Normalize(tip - pivot);
        var outwards = Vector3.Normalize(Vector3.Cross(along, up));
        // The blades are straight and the glass bulges.
        pivot += outwards * 0.012f;

        var mesh = new MeshData();
        var side = Vector3.Cross(outwards, along);
        Vector3 At(float share, float lift, float aside = 0) => pivot + along * (reach * share) + outwards * lift + side * aside;
        Solids.Tube(mesh, "PlasticBlack", [At(0, -0.04f), At(0, 0.014f)], 0.026f, 0.026f, 8);
        Solids.Tube(mesh, "Rubber", [At(0.2f, 0), At(0.6f, 0.006f), At(1, 0)], 0.016f, 0.016f, 6);
        // From some metres, two lines so close to each other would be a row of dashes.
        var arm = new MeshData();
        Solids.Tube(arm, "PlasticBlack", [At(0, 0.012f), At(0.25f, 0.022f, -0.012f), At(0.6f, 0.016f, -0.004f)], 0.011f, 0.011f, 6);
        mesh.Append(arm.VanishAfar());
        return new CarPart(slot, mesh.LieOnTop(keepsShape: true), pivot, outwards);
    }

    /// <param name="rise">Metres from the foot of the glass.</param>
    private Vector3 OnGlass(float x, float rise)
    {
        if (!car.Side.Cabin)
            return surface.FrontAt(MathF.Abs(x), car.Side.BeltFront - 0.04f + rise) with { X = x };

        float z = surface.CowlLine(x) - 0.01f - (car.Side.Open ? 0.5f : 1) * rise;
        return surface.Leave(new Vector3(MathF.Abs(x), car.Side.Cowl - 0.2f, z), Vector3.UnitY) with { X = x };
    }
}
