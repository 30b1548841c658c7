using Movaria.Cars;
using Movaria.Cars.Design;
using Movaria.Cars.Drawing;
using Movaria.City;
using Movaria.Rendering;
using Movaria.Rendering.Materials;
using Movaria.Rendering.Meshes;
using Movaria.Rendering.Scene;

namespace Movaria.Traffic.Drawing;

/// <summary>The cars of the street: drawn models, and their measures for the traffic, both from the same designs.</summary>
public sealed class CarFleet
{
    /// <summary>Share of the traffic; cars that are missing here only appear in the garage.</summary>
    private static readonly Dictionary<string, float> Shares = new()
    {
        ["pip"] = 9,
        ["lunet"] = 12,
        ["tumble"] = 10,
        ["rusk"] = 7,
        ["marlo"] = 12,
        ["asterin"] = 12,
        ["asterin-tour"] = 7,
        ["tarn"] = 10,
        ["fell"] = 7,
        ["drover"] = 3,
        ["skim"] = 4,
        ["veyle"] = 2,
        ["stallard"] = 1.5f,
        ["sarissa"] = .5f,
        ["parcel"] = 6,
        ["metroline"] = 3,
        ["quarry"] = 2,
    };

    /// <summary>At the kerb each car is as common as on the road, but there are no lorries and buses.</summary>
    private static readonly string[] Parked =
    [
        .. Shares
            .Where(share => share.Key is not ("metroline" or "quarry"))
            .SelectMany(share => Enumerable.Repeat(share.Key, (int)MathF.Ceiling(share.Value / 2))),
    ];

    private static readonly PaintChoice Taxi = new() { Hex = "#F2B21B", Finish = "solid" },
        School = new() { Hex = "#E79A16", Finish = "solid" };

    /// <summary>Half of the real cars are grey, white or black, whatever colours their makers show in the brochure.</summary>
    private static readonly PaintChoice[] Quiet =
    [
        .. new[] { "#D8DADB", "#F0EEE8", "#1A1C20", "#585E64", "#8F959A", "#1F3F74" }.Select(hex => new PaintChoice { Hex = hex }),
    ];

    private readonly Renderer _renderer;
    private readonly Dictionary<string, CarDesign> _designs;
    private readonly Dictionary<string, Model> _models = [];

    public IReadOnlyList<VehicleType> Types { get; }

    public CarFleet(Renderer renderer, CarDesigns designs)
    {
        _renderer = renderer;
        CarMaterials.Define(renderer);
        _designs = designs.All.Where(car => Shares.ContainsKey(car.Id)).ToDictionary(car => car.Id);
        var built = _designs
            .Values.AsParallel()
            .Select(car =>
                (
                    car.Id,
                    Levels: new[] { Detail.Traffic, Detail.Far }
                        .Select(detail => ForStreet(CarBuilder.Build(car, detail).Assemble(interior: false)))
                        .ToArray()
                )
            )
            .ToDictionary(car => car.Id, car => car.Levels);
        foreach (var (id, levels) in built)
            _models[id] = renderer.AddModel(levels, 26);
        Types =
        [
            .. Shares.Select(share =>
            {
                var (car, body) = (_designs[share.Key], built[share.Key][0].Positions);
                var isHeavy = car.Category is "truck" or "bus";
                // Measured, not read: a lorry's frame reaches beyond its cab.
                float front = body.Max(p => p.Z),
                    length = front - body.Min(p => p.Z);
                return new VehicleType
                {
                    Name = share.Key,
                    Share = share.Value,
                    Length = length,
                    Width = car.Size.Width,
                    Wheelbase = car.Size.Wheelbase,
                    FrontOverhang = car.Size.FrontOverhang,
                    TopSpeed = isHeavy ? 23 : 50,
                    Acceleration = isHeavy ? 1.05f : 1.9f,
                    Braking = isHeavy ? 1.9f : 2.4f,
                };
            }),
        ];
    }

    public DrawnObject Add(string id, Vector3 position, Vector3 heading, float seed)
    {
        var shown = _renderer.Add(_models[id], PlaceOf(position, heading), seed);
        var paint = PaintOf(_designs[id], seed);
        shown.Change("BodyPaint", m => CarMaterials.Painted(m, Colour.Hex(paint.Hex), paint.Finish));
        shown.Change("PaintSecond", m => CarMaterials.Painted(m, Colour.Hex(paint.Second), "solid"));
        return shown;
    }

    /// <summary>For cars at the kerb.</summary>
    public DrawnObject Park(ParkedCar car)
    {
        var shown = Add(Parked[(int)(car.Seed * 733) % Parked.Length], car.Position, car.Heading, car.Seed);
        foreach (var lamp in new[] { "DayLight", "TailLight" })
            shown.Glow(lamp, Vector3.Zero);
        return shown;
    }

    private static PaintChoice PaintOf(CarDesign car, float seed) =>
        car.Id switch
        {
            "metroline" when seed < .4f => School,
            "asterin" when seed < .3f => Taxi,
            _ when car.TwoTone == "none" && car.Category is not ("bus" or "truck" or "van") && (int)(seed * 499) % 2 == 0 => Quiet[
                (int)(seed * 997) % Quiet.Length
            ],
            _ => car.Colours[(int)(seed * 997) % car.Colours.Length],
        };

    public static Matrix4x4 PlaceOf(Vector3 position, Vector3 heading)
    {
        var right = Vector3.Normalize(Vector3.Cross(Vector3.UnitY, heading));
        var up = Vector3.Cross(heading, right);
        return new Matrix4x4(
            right.X,
            right.Y,
            right.Z,
            0,
            up.X,
            up.Y,
            up.Z,
            0,
            heading.X,
            heading.Y,
            heading.Z,
            0,
            position.X,
            position.Y,
            position.Z,
            1
        );
    }

    /// <summary>Puts the origin in the middle of the body, as the traffic has it, and parts left and right indicators.</summary>
    private static MeshData ForStreet(MeshData car)
    {
        var shift = new Vector3(0, 0, -(car.Positions.Max(p => p.Z) + car.Positions.Min(p => p.Z)) / 2);
        var mesh = new MeshData
        {
            Positions = [.. car.Positions.Select(p => p + shift)],
            Normals = [.. car.Normals],
            Uvs = [.. car.Uvs],
        };
        foreach (var part in car.SubMeshes)
            for (var i = 0; i < part.Indices.Count; i += 3)
            {
                var name =
                    part.Material == "Indicator"
                        ? car.Positions[part.Indices[i]].X < 0
                            ? "IndicatorLeft"
                            : "IndicatorRight"
                        : part.Material;
                mesh.Part(name).Indices.AddRange(part.Indices.GetRange(i, 3));
            }
        return mesh;
    }
}
