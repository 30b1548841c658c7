/*
 * Checks the sheet on which the liveries of all cars are painted, by collecting faults as text and
 * expecting none. For each car, the areas of the views are first tested against the sheet and each
 * other. Then the painted faces of the car's parts are assigned to views by their texture
 * coordinates, and their areas are summed up as upright or mirrored. Cars are checked in parallel,
 * each with a workshop and sums of its own.
 */
using Movaria.Cars;
using Movaria.Cars.Body;
using Movaria.Cars.Design;

namespace Movaria.World.Tests;

public class LiveryMapTests
{
    private const float Tolerance = 1e-5f;

    private static readonly LiveryView[] Views = Enum.GetValues<LiveryView>();

    /// <summary>Saved liveries are painted on this sheet: whatever is wrong with it shows on every car.</summary>
    [Fact]
    public void EachSideOfEveryCarHasAnUprightPlaceOfItsOwn()
    {
        var faults = Content.Read(assets => new CarDesigns(assets)).All.AsParallel().SelectMany(FaultsOf).ToList();

        Assert.Empty(faults);
    }

    private static IEnumerable<string> FaultsOf(CarDesign car)
    {
        var workshop = new Workshop(car);
        var map = workshop.Livery;
        foreach (var view in Views)
        {
            // The smaller of the margins on both sides must be above zero: a corner at 0.8 with an
            // extent of 0.3 leaves 1 - 0.8 - 0.3 = -0.1 and is a fault.
            var (corner, extent) = map.AreaOf(view);
            if (Vector2.Min(corner, Vector2.One - corner - extent) is not { X: > 0, Y: > 0 })
                yield return $"{car.Id}: {view} leaves the sheet";
            if (Array.Exists(Views, other => other != view && Overlap((corner, extent), map.AreaOf(other))))
                yield return $"{car.Id}: {view} lies over another view";
        }

        // Both are indexed by the number of the view and hold doubled triangle areas. The factor
        // of two cancels out, as only their ratio is used: a view fails once its mirrored area
        // exceeds 15% of its upright one.
        var (faces, mirrored) = (new float[Views.Length], new float[Views.Length]);
        IEnumerable<CarPart> parts =
        [
            .. workshop.Model.Parts,
            .. workshop.Fit(car.Parts with { FrontBumper = "race", Fenders = "bolted", Spoiler = "gt", Bonnet = "scoop" }),
        ];
        foreach (var part in parts.Where(part => part.Slot is not Slot.Interior))
        {
            var mesh = part.Mesh;
            foreach (int[] face in mesh.SubMeshes.Where(sub => sub.Material is "BodyPaint" or "PaintSecond").SelectMany(sub => sub.Indices.Chunk(3)))
            {
                var (a, b, c) = (mesh.Uvs[face[0]], mesh.Uvs[face[1]], mesh.Uvs[face[2]]);
                // No view may touch the border of the sheet, as checked above, so a face that
                // starts at (0, 0) has no place on it and is passed over.
                if (a == Vector2.Zero)
                    continue;
                // The centre of the face picks the view, and then all three corners have to lie in
                // it. This also catches a face that spans two views.
                var view = map.ViewAt((a + b + c) / 3);
                if (!Array.TrueForAll([a, b, c], uv => Contains(map.AreaOf(view), uv)))
                {
                    yield return $"{car.Id}: a face of {part.Slot} lies outside of the views";
                    // One report per part is enough; the next part is still checked.
                    break;
                }

                // Faces are clockwise from outside, and V runs down: upright ones are clockwise on the sheet, too.
                float area = (b.X - a.X) * (c.Y - a.Y) - (b.Y - a.Y) * (c.X - a.X);
                (area > 0 ? faces : mirrored)[(int)view] += MathF.Abs(area);
            }
        }

        // Where the skin curls under the car it is seen from behind.
        foreach (var view in Views.Where(view => mirrored[(int)view] > 0.15f * faces[(int)view]))
            yield return $"{car.Id}: {view} is mirrored ({mirrored[(int)view] / faces[(int)view]:0.00})";
    }

    /// <summary>
    /// The comparisons are strict, so areas that share just a border don't overlap.
    /// </summary>
    private static bool Overlap((Vector2 Corner, Vector2 Extent) a, (Vector2 Corner, Vector2 Extent) b) =>
        a.Corner.X < b.Corner.X + b.Extent.X
        && b.Corner.X < a.Corner.X + a.Extent.X
        && a.Corner.Y < b.Corner.Y + b.Extent.Y
        && b.Corner.Y < a.Corner.Y + a.Extent.Y;

    /// <summary>
    /// Clamping leaves a point inside the area where it is, at distance 0; one outside may be off
    /// by less than the tolerance.
    /// </summary>
    private static bool Contains((Vector2 Corner, Vector2 Extent) area, Vector2 uv) =>
        Vector2.DistanceSquared(uv, Vector2.Clamp(uv, area.Corner, area.Corner + area.Extent)) < Tolerance * Tolerance;
}
