using Movaria.Rendering.Lighting;
using Movaria.Rendering.Materials;

namespace Movaria.Game.PhotoStudio.Sets;

/// <summary>A dark studio: large soft lamps draw the car's lines, the backdrop glows behind it, and the floor is a black mirror.</summary>
internal sealed class HallSet : StudioSet
{
    private static readonly (string Material, Vector3 Emission)[] Lamps =
    [
        ("StudioSoftBox", new(7.6f, 7.7f, 8)),
        ("StudioStrip", new(9, 9.2f, 9.8f)),
        ("StudioTube", new(9, 9.3f, 10)),
        ("StudioAmberTube", new(11, 4.2f, 0.9f)),
    ];

    private readonly List<(Lamp Lamp, Vector3 Colour)> _washes = [];
    private MeshView _lamps = null!;

    public override Vector3 Low => new(-9.2f, 0.12f, -7.6f);

    public override Vector3 High => new(9.2f, 4.3f, 9.4f);

    protected override IEnumerable<Material> Materials =>
        [
            new("StudioMirror")
            {
                Albedo = new(0.016f, 0.017f, 0.019f),
                Roughness = 0.055f,
                Kind = MaterialKind.Polished,
            },
            new("StudioMatt") { Albedo = new(0.075f, 0.077f, 0.08f), Roughness = 0.82f },
            new("StudioCove") { Albedo = new(0.20f, 0.205f, 0.215f), Roughness = 0.85f },
            new("StudioBlack") { Albedo = new(0.012f), Roughness = 0.6f },
            new("StudioSteel")
            {
                Albedo = new(0.10f, 0.10f, 0.11f),
                Roughness = 0.35f,
                Metalness = 0.8f,
            },
            .. Lamps.Select(lamp => new Material(lamp.Material)
            {
                Albedo = new(0.5f),
                Emission = lamp.Emission,
                Roughness = 0.9f,
            }),
        ];

    public override void Shine(Vector3 light)
    {
        Renderer.Environment.RoomTint = light;
        foreach (var (material, emission) in Lamps)
            _lamps.Drawn.Glow(material, emission * light);
        foreach (var (lamp, colour) in _washes)
            lamp.Light.Colour = colour * light;
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        Show("Hall", Model.Pieces[0], castsShadow: false);
        _lamps = Show("Lamps", Model.Pieces[1], castsShadow: false);
        // From the foot of the backdrop upwards: cool in the middle, amber towards its ends.
        for (int i = -5; i <= 5; i++)
        {
            float around = HallModel.Behind + i * 15;
            var colour = Vector3.Lerp(new(1.9f, 2.5f, 3.8f), new(4.4f, 2.1f, 0.7f), MathF.Abs(i) / 5f) * 5.5f;
            var foot = HallModel.OnBackdrop(around, 1.3f, 0.25f);
            var wash = Object.AddChild("Wash", at: Pose.At(foot));
            wash.Transform.LookAt(HallModel.OnBackdrop(around, 0, 4.2f));
            _washes.Add(
                (
                    wash.Add(
                        new Lamp
                        {
                            Light = new LocalLight
                            {
                                Colour = colour,
                                Range = 9,
                                ConeAngle = 105,
                            },
                        }
                    ),
                    colour
                )
            );
        }
    }

    protected override void Light()
    {
        var environment = Renderer.Environment;
        environment.Room = new RoomLight(new(-11, 0, -10), new(11, HallModel.LampHeight, 11)) { Centre = new(0, 1.1f, 0) };
        (environment.Exposure, environment.Saturation) = (0.78f, 1.08f);
    }
}
