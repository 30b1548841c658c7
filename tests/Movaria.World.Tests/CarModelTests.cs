using Movaria.Cars;
using Movaria.Cars.Body;
using Movaria.Cars.Design;
using Movaria.Cars.Interior;
using Movaria.Cars.Parts;

namespace Movaria.World.Tests;

public class CarModelTests
{
    private static readonly IReadOnlyList<CarDesign> Cars = Content.Read(assets => new CarDesigns(assets)).All;

    public static TheoryData<string> Ids => [.. Cars.Select(car => car.Id)];

    /// <summary>Spikes, broken normals and seats that come through the roof are easy to overlook in a picture.</summary>
    [Theory, MemberData(nameof(Ids))]
    public void ModelHasNoFaults(string id)
    {
        var car = Cars.First(c => c.Id == id);
        var surface = new BodySurface(car);
        foreach (var detail in Enum.GetValues<Detail>())
        {
            foreach (var part in CarBuilder.Build(car, detail).Parts)
            {
                Assert.True(part.Mesh.Positions.Concat(part.Mesh.Normals).All(v => float.IsFinite(v.LengthSquared())), $"{detail} {part.Slot}");
                float? allowed = part.Slot switch
                {
                    _ when car.Side.Open || detail != Detail.Full => null,
                    Slot.Interior or Slot.SteeringWheel => 0.004f,
                    Slot.Shell => 0.03f,
                    _ => null,
                };
                if (allowed is not null)
                    Assert.DoesNotContain(part.Mesh.Positions, p => surface.Evaluate(p) > allowed && !IsLifted(p));
                if (part.Slot == Slot.Interior && car.Side.Cabin)
                    Assert.DoesNotContain(part.Mesh.Positions, p => p.Y < car.Size.Clearance);
            }
        }

        // The foot of the tail is moved up from the surface: see TailRise.
        bool IsLifted(Vector3 p) => p.Z < car.Size.RearAxle && p.Y < car.Size.Clearance + 0.36f;
    }

    public static TheoryData<string> LargeIds => [.. Cars.Where(car => !car.Side.Cabin).Select(car => car.Id)];

    /// <summary>In lorries and buses it hangs at a corner of the cab.</summary>
    [Theory, MemberData(nameof(LargeIds))]
    public void NothingHidesTheLeftMirrorFromTheDriver(string id)
    {
        var car = Cars.First(c => c.Id == id);
        var model = CarBuilder.Build(car);
        var eye = Seating.For(car, new BodySurface(car)).Eye;
        var way = MirrorGlass.Find(model, MirrorGlass.Left)!.Value.Centre - eye;
        foreach (var part in model.Parts.Where(part => part.Slot != Slot.MirrorLeft))
        foreach (var piece in part.Mesh.SubMeshes.Where(piece => !piece.Material.EndsWith("Glass")))
            Assert.DoesNotContain(piece.Indices.Chunk(3), corners => Hits([.. corners.Select(i => part.Mesh.Positions[i] - eye)]));

        bool Hits(Vector3[] at)
        {
            var face = Vector3.Cross(at[1] - at[0], at[2] - at[0]);
            float along = Vector3.Dot(at[0], face) / Vector3.Dot(way, face);
            return along is > 0 and < 1
                && Enumerable.Range(0, 3).All(i => Vector3.Dot(Vector3.Cross(at[(i + 1) % 3] - at[i], way * along - at[i]), face) > 0);
        }
    }

    /// <summary>Their tape is clear but for the line: where it lay twice, the line was darker.</summary>
    [Theory, InlineData("pip-zest"), InlineData("umbra")]
    public void ShutLinesNeverRunBack(string id)
    {
        var mesh = CarBuilder.Build(Cars.First(c => c.Id == id)).Parts.First(part => part.Slot == Slot.Shell).Mesh;
        var at = mesh.Positions;
        // Each piece has four corners: a pair where it begins, and the pair with which the next one begins.
        var next = new Dictionary<int, (int To, Vector3 Way)>();
        foreach (int[] piece in mesh.Part("ShutLine").Indices.Chunk(6))
        {
            int from = piece[0],
                to = Math.Min(piece[1], piece[2]);
            next[from] = (to, Vector3.Normalize(at[to] + at[to + 1] - at[from] - at[from + 1]));
        }

        Assert.True(next.Count > 300, $"{next.Count} pieces");
        Assert.All(next.Values.Where(piece => next.ContainsKey(piece.To)), piece => Assert.True(Vector3.Dot(piece.Way, next[piece.To].Way) > -0.6f));
    }

    [Fact]
    public void FittingAPartLeavesTheOthersAlone()
    {
        var workshop = new Workshop(Cars.First(c => c.Id == "asterin"));
        var before = workshop.Model.Parts;
        var changed = workshop.Fit(workshop.Design.Parts with { FrontBumper = "race", Spoiler = "wing" });
        Assert.Equal([Slot.FrontBumper, Slot.Spoiler], changed.Select(p => p.Slot));
        Assert.All(before.Where(p => p.Slot is not (Slot.FrontBumper or Slot.Spoiler)), p =>
            Assert.Contains(workshop.Model.Parts, q => ReferenceEquals(p, q))
        );
    }

    [Fact]
    public void AClearedWorkshopMakesTheSameCarAgain()
    {
        var design = Cars.First(c => c.Id == "asterin");
        var other = design.Parts with { FrontBumper = "race", Spoiler = "wing" };
        Workshop cleared = new(design),
            kept = new(design);
        cleared.Clear();
        Assert.Empty(cleared.Fit(design.Parts));
        foreach (var workshop in (Workshop[])[cleared, kept])
            Assert.Equal([Slot.FrontBumper, Slot.Spoiler], workshop.Fit(other).Select(part => part.Slot));
        Assert.Equal(kept.Model.Parts.Select(Measure), cleared.Model.Parts.Select(Measure));

        static (Slot, int, Vector3) Measure(CarPart part) => (part.Slot, part.Mesh.Positions.Count, part.Mesh.Positions.Aggregate(Vector3.Max));
    }
}
