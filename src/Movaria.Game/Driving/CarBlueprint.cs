using Movaria.Cars;
using Movaria.Cars.Design;
using Movaria.Cars.Drawing;
using Movaria.Physics.Vehicles.Specs;
using Movaria.Rendering;

namespace Movaria.Game.Driving;

/// <summary>All that one car is made from, ready to be put into the world. It serves one car: the workshop goes with it.</summary>
/// <param name="VariationId">The id of the body kit, or of the car if it has none.</param>
public sealed record CarBlueprint(string VariationId, BodyKit? Kit, Workshop Workshop, VehicleSpec Spec)
{
    /// <summary>Metres: less than a pixel for whoever stands a step away.</summary>
    private const float Unseen = 0.001f;

    public CarDesign Design => Workshop.Design;

    /// <summary>Named points on the car, such as "camera.driver" and "light.head.left".</summary>
    public IReadOnlyDictionary<string, Vector3> Anchors { get; } = Workshop.Model.Anchors;

    /// <summary>Until it is <see cref="Shown"/>.</summary>
    public IReadOnlyList<PackedPiece> Pieces { get; private set; } = PackedPiece.AllOf(Workshop.Model);

    /// <summary>Its meshes, if they have been uploaded ahead; the car that is made from it takes them over.</summary>
    public ShownCar? Shown { get; private set; }

    /// <summary>
    /// Uploads one mesh a frame, so that a car can come in the middle of a drive. It is a car that nobody sits in here: without what
    /// only the finest form has, it takes a quarter of the memory.
    /// </summary>
    public async Task Upload(Renderer renderer)
    {
        await GameHost.Current.Dispatcher.InBackground(() => Parallel.ForEach(Pieces, piece => piece.Mesh.Coarsen(Unseen)));
        Shown = new ShownCar(renderer, []) { Visible = false };
        foreach (var piece in Pieces)
        {
            Shown.Add(piece);
            await Wait.NextFrame();
        }

        Pieces = [];
    }

    /// <summary>Uploads its meshes at once, unless that has been done ahead.</summary>
    public ShownCar Show(Renderer renderer)
    {
        Shown ??= new ShownCar(renderer, Pieces) { Visible = false };
        Pieces = [];
        return Shown;
    }
}
