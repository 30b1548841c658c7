using Movaria.Cars;
using Movaria.Cars.Body;
using Movaria.Cars.Design;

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
                    Assert.DoesNotContain(part.Mesh.Positions, p => surface.Evaluate(p) > allowed);
            }
        }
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
