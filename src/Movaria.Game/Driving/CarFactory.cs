using Movaria.Cars;
using Movaria.Cars.Design;
using Movaria.Physics.Vehicles.Specs;
using Movaria.Rendering.Meshes;

namespace Movaria.Game.Driving;

/// <summary>Makes whole cars from their descriptions: the one template of all cars and body kits.</summary>
public sealed class CarFactory(Assets assets, CarDesigns designs, Dispatcher dispatcher, Cache cache)
{
    private const string Folder = "cars/",
        KitMark = "_Bodykit_";

    private readonly IReadOnlyList<CarFitting> _fittings = Feature.FindAll<CarFitting>(typeof(CarFactory).Assembly);
    private (string Key, Task<CarBlueprint> Car) _expected;

    /// <summary>Builds the meshes beside the game.</summary>
    /// <param name="key">The id or the address of a car or body kit.</param>
    /// <param name="parts">In place of those that it comes with.</param>
    public Task<CarBlueprint> Prepare(string key, PartChoice? parts = null)
    {
        if (parts is not null)
            return Build(key, parts);

        var (expectedKey, expected) = _expected;
        _expected = default;
        return key == expectedKey ? expected : Build(key);
    }

    /// <summary>Begins the car that <see cref="Prepare"/> will probably be asked for next, unless it has been begun.</summary>
    public void Expect(string key)
    {
        if (key != _expected.Key || _expected.Car.IsFaulted)
            _expected = (key, Build(key));
    }

    public VehicleSpec SpecOf(CarDesign design) =>
        DrivingFigures.For(design, assets.Get<VehicleSpec>($"cars/driving/{DrivingFigures.ClassOf(design)}"));

    /// <summary>Whether it takes a lorry's place to stand.</summary>
    /// <param name="key">As for <see cref="Prepare"/>; an unknown one needs no room.</param>
    public bool IsBigVehicle(string key)
    {
        string id = Split(key)[0];
        return designs.All.Any(design => design.Id == id && (design.Category is "bus" or "truck"));
    }

    public void Furnish(SceneObject car, CarBlueprint blueprint, CarRole role)
    {
        // By this tag, zones know the player's car among all that enters them.
        (car.Tag, car.Layer) = (role == CarRole.Player ? Tag.Vehicle : Tag.None, Layers.Vehicle);
        var body = car.AddChild("Body");
        body.Tag = Tag.Body;
        var (exterior, interior) = (body.AddChild("Exterior"), body.AddChild("Interior"));
        (exterior.Layer, interior.Layer) = (Layers.CarExterior, Layers.CarInterior);

        if (role == CarRole.Other)
            car.Add(new GuidedCar(blueprint.Design, blueprint.Spec));
        else
            car.Add(new VehicleController(blueprint.Design, blueprint.Spec));
        if (role == CarRole.Player)
            car.Add(new MainCollider());
        car.Add(
            new CarLooks(blueprint)
            {
                BodyShell = body,
                Lower = blueprint.Kit?.Lower ?? 0,
                IsOnShow = role == CarRole.OnShow,
            }
        );
        car.Add(new CarLamps());
        car.Add(new CarLightsQualityController());
        car.Add(
            new CarContainer
            {
                Role = role,
                Exterior = exterior,
                Interior = interior,
                Effects = body.AddChild("Effects"),
            }
        );
        foreach (var fitting in _fittings)
            fitting.Fit(car, blueprint, role);
    }

    /// <returns>The car's id, and the number of its kit if it has one.</returns>
    private static string[] Split(string key) => (key.StartsWith(Folder, StringComparison.Ordinal) ? key[Folder.Length..] : key).Split(KitMark);

    private async Task<CarBlueprint> Build(string key, PartChoice? parts = null)
    {
        string[] names = Split(key);
        var design = designs.Get(names[0]);
        var kit = names.Length > 1 ? design.Kits[int.Parse(names[1], System.Globalization.CultureInfo.InvariantCulture) - 1] : null;
        design = design with { Parts = parts ?? kit?.Parts ?? design.Parts };

        var spec = SpecOf(design);
        return await dispatcher.InBackground(() =>
        {
            var blueprint = new CarBlueprint(string.Join(KitMark, names), kit, new Workshop(design), spec);
            KeptForms.Complete(blueprint.Pieces.Select(piece => piece.Mesh), (key, make) => cache.Get("car", key, make));
            return blueprint;
        });
    }
}
