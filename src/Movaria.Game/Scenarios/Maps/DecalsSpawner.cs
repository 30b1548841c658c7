/*
 * Draws random projectors around a car, lets each cut its picture out of the painted body, and
 * hangs the resulting meshes on the body shell. The drawing of chances and the adding of objects
 * stay outside the background work, which only projects.
 */
using Movaria.Cars.Drawing;
using Movaria.Game.Driving;
using Movaria.Rendering.Meshes;

namespace Movaria.Game.Scenarios.Maps;

/// <summary>Throws small pictures onto a car from all sides.</summary>
public sealed class DecalsSpawner : Component
{
    /// <summary>The sheet of pictures has so many in a row.</summary>
    private const int Sheet = 29;

    private const float Distance = 2.5f,
        Depth = 6;

    [Inject]
    private Dispatcher _dispatcher;

    public required int NumberOfDecals { get; init; }

    /// <summary>How many have met the car's paint.</summary>
    public int Shown { get; private set; }

    protected override void OnStarted()
    {
        // CarLooks has to be on the same object before this component starts.
        if (NumberOfDecals > 0)
            Spawn(Object.GetRequired<CarLooks>()).Forget();
    }

    private async Task Spawn(CarLooks car)
    {
        var chance = Chance.Of("decals");
        DecalProjector[] decals = [.. Enumerable.Range(0, NumberOfDecals).Select(Draw)];
        var body = car.Model.Assemble(interior: false);
        // The parts removed here take their triangles with them, so glass or tyres catch no
        // picture.
        body.SubMeshes.RemoveAll(part => !CarMaterials.Paints.Contains(part.Material));
        // Order is kept because Lift grows with the number. Pictures that hit nothing are dropped,
        // so Shown can be below NumberOfDecals.
        MeshData[] meshes = await _dispatcher.InBackground(() =>
            decals.AsParallel().AsOrdered().Select(decal => decal.Project(body)).Where(mesh => mesh.Positions.Count > 0).ToArray()
        );
        if (IsDestroyed)
            return;

        var container = car.BodyShell.AddChild("Container");
        Shown = meshes.Length;
        foreach (var mesh in meshes)
            container.AddChild("Decal").Add(new MeshView { Mesh = mesh, CastsShadow = false });

        DecalProjector Draw(int number)
        {
            // The height is at least 0.001, so the vector is never zero and pictures come only
            // from above the origin.
            var place = Vector3.Normalize(new Vector3(Between(-1, 1), Between(0.001f, 1), Between(-1, 1))) * Distance;
            var picture = new Vector2(chance.Next(Sheet), chance.Next(Sheet)) / Sheet;
            return new DecalProjector
            {
                Place = Pose.Along(place, -place, Vector3.UnitY),
                Size = new Vector3(new Vector2(Between(0.1f, 2)), Depth),
                Uv = new Vector4(picture, 1f / Sheet, 1f / Sheet),
                // Each lies on the one before.
                Lift = 0.002f + number * 0.00002f,
            };
        }

        float Between(float least, float most) => float.Lerp(least, most, chance.NextSingle());
    }
}
