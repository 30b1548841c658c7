using Movaria.Cars;
using Movaria.Cars.Body;
using Movaria.Cars.Design;

namespace Movaria.World.Tests;

public class CarModelTests
{
    private static readonly IReadOnlyList<CarDesign> Cars = DesignFile.ReadAll(Path.Combine(AppContext.BaseDirectory, "Catalog"));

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
                Assert.All(part.Mesh.Positions.Concat(part.Mesh.Normals), v => Assert.True(float.IsFinite(v.LengthSquared()), $"{detail} {part.Slot}"));
                float allowed = part.Slot switch
                {
                    _ when car.Side.Open || detail != Detail.Full => 10f,
                    Slot.Interior or Slot.SteeringWheel => 0.004f,
                    Slot.Shell or Slot.Boot or Slot.DoorLeft or Slot.RearDoorLeft => 0.03f,
                    _ => 10f,
                };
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
        Assert.All(before.Where(p => p.Slot is not (Slot.FrontBumper or Slot.Spoiler)), p => Assert.Contains(workshop.Model.Parts, q => ReferenceEquals(p, q)));
    }

    /// <summary>Each next car has to be worth an evening, not a month.</summary>
    [Fact]
    public void PricesClimbInSteadySteps() =>
        Assert.All(Cars.Zip(Cars.Skip(1)), pair => Assert.InRange(pair.Second.Data.Price / (float)pair.First.Data.Price, 1.05f, 1.6f));
}
