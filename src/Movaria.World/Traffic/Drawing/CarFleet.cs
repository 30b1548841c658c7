/*
 * Keeps one uploaded model per street car and one per driver, and makes painted copies of them for
 * driving and parked cars. DefineMaterials comes first, then Upload must be run through to its
 * end, since Add, AddDriver and Park look their models up in the dictionaries it fills. Paint,
 * clothes and the choice of a parked car follow from a seed alone, so the same seed gives the same
 * look again.
 */
using Movaria.Cars.Design;
using Movaria.Cars.Drawing;
using Movaria.City;
using Movaria.Rendering;
using Movaria.Rendering.Materials;
using Movaria.Rendering.Meshes;
using Movaria.Rendering.Scene;

namespace Movaria.Traffic.Drawing;

/// <summary>The cars of a map's streets in the renderer: one model of each, and as many painted copies as are asked for.</summary>
public sealed class CarFleet(Renderer renderer, VehiclePool pool, IReadOnlyList<StreetCar> cars)
{
    private static readonly string[] Shirts = ["#e8e6e0", "#35609c", "#a8342c", "#3f6b4c", "#c9a13a", "#55585e", "#7fa6c4"],
        Skins = ["#e9bd9c", "#c9936c", "#a06c48", "#6e452c"],
        Hairs = ["#17120f", "#4a2f1c", "#a9824a", "#8d8a86", "#2b1d14"];

    private readonly Dictionary<string, StreetCar> _cars = cars.ToDictionary(car => car.Design.Id);
    private readonly Dictionary<StreetCar, Model> _models = [],
        _drivers = [];

    /// <summary>At the kerb each car is as common as on the road, but there are no lorries and buses.</summary>
    private readonly StreetCar[] _parking =
    [
        .. cars.Where(car => !car.IsHeavy).SelectMany(car => Enumerable.Repeat(car, (int)MathF.Ceiling(car.Entry.Share / 2))),
    ];

    private readonly StreetCar[] _lorries = [.. cars.Where(car => car.Design.Category == "truck")];

    public IReadOnlyList<VehicleType> Types { get; } = [.. cars.Select(car => car.Type)];

    public StreetCar this[string id] => _cars[id];

    internal IEnumerable<PackedModel> Models => cars.SelectMany(car => (PackedModel[])[car.Model, car.Driver]);

    /// <summary>Hands the models to the renderer for good, and names each car that is done.</summary>
    public IEnumerable<StreetCar> Upload()
    {
        // Runs lazily: each step of the caller's loop uploads one car, and a car that the loop
        // doesn't reach has no model, so adding it throws.
        foreach (var car in cars)
        {
            _models[car] = renderer.AddModel(car.Model, 9, 26);
            _drivers[car] = renderer.AddModel(car.Driver);
            yield return car;
        }
    }

    /// <summary>Comes before all that is done with the models.</summary>
    public void DefineMaterials()
    {
        CarMaterials.Define(renderer);
        foreach (string material in (string[])[StreetCabin.Shirt, StreetCabin.Skin, StreetCabin.Hair])
            renderer.Define(new Material(material) { Roughness = .8f });
    }

    /// <summary>Frees the models; remove all that show them first.</summary>
    public void Remove()
    {
        foreach (var model in _models.Values.Concat(_drivers.Values))
            renderer.Remove(model);
        _models.Clear();
        _drivers.Clear();
    }

    /// <param name="seed">Between 0 and 1; picks the paint.</param>
    public DrawnObject Add(StreetCar car, Matrix4x4 place, float seed)
    {
        var shown = renderer.Add(_models[car], place, seed);
        Paint(shown, car, seed);
        // The default value has its flags false and its indicator off, so a new copy starts with
        // the lamps of a car that isn't running.
        default(StreetLamps).ShowOn(shown);
        return shown;
    }

    public void Paint(DrawnObject shown, StreetCar car, float seed)
    {
        var paint = PaintOf(car, seed);
        // Body paint starts from the renderer's named material, not from what the copy wears, so
        // repainting doesn't build on the last paint.
        shown.Change("BodyPaint", _ => CarMaterials.Painted(renderer.MaterialNamed("BodyPaint"), Colour.Hex(paint.Hex), paint.Finish));
        shown.Change("PaintSecond", m => CarMaterials.Painted(m, Colour.Hex(paint.Second), "solid"));
    }

    public DrawnObject AddDriver(StreetCar car) => renderer.Add(_drivers[car], Matrix4x4.Identity);

    public static void Dress(DrawnObject driver, float seed)
    {
        // One seed picks all three, as the lists differ in length: 0.5 gives 4986, hence shirt 2,
        // skin 2 and hair 1.
        foreach (var (slot, colours) in new[] { (StreetCabin.Shirt, Shirts), (StreetCabin.Skin, Skins), (StreetCabin.Hair, Hairs) })
            driver.Change(slot, material => material with { Albedo = Colour.Hex(colours[(int)(seed * 9973) % colours.Length]) });
    }

    public (string Id, DrawnObject Shown) Park(ParkedCar place)
    {
        // A lorry's place takes an ordinary car if the fleet has no trucks. In _parking a car
        // stands several times, by its share: 6 gives three entries, 2 gives one. The list mustn't
        // be empty, or the remainder below divides by zero.
        var choice = place.IsLorry && _lorries.Length > 0 ? _lorries : _parking;
        var car = choice[(int)(place.Seed * 733) % choice.Length];
        return (car.Design.Id, Add(car, new VehiclePose(place.Position, place.Heading).Matrix, place.Seed));
    }

    private PaintChoice PaintOf(StreetCar car, float seed)
    {
        // Seeds below the service share get the service colour. Of the rest, about every other one
        // gets a quiet colour, unless the car is two-tone, heavy or a van: 0.25 gives 124, which
        // is even, so quiet; 0.5 gives 249, so one of the design's own colours.
        var (design, pick) = (car.Design, (int)(seed * 997));
        if (car.Entry.ServiceColour is { } service && seed < car.Entry.ServiceShare)
            return new PaintChoice { Hex = service, Finish = "solid" };
        var isQuiet = design.TwoTone == "none" && !car.IsHeavy && design.Category != "van" && (int)(seed * 499) % 2 == 0;
        return isQuiet && pool.QuietColours.Count > 0
            ? new PaintChoice { Hex = pool.QuietColours[pick % pool.QuietColours.Count] }
            : design.Colours[pick % design.Colours.Length];
    }
}
