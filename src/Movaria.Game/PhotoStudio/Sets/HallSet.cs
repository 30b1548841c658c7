/*
 * Builds the dark studio round the car and lets its light be tinted. StudioSet.OnCreated defines
 * the materials and calls Light; OnCreated here then shows the model's three pieces, hall, lamps
 * and arch, and puts a row of lamps along the foot of the backdrop. Shine recolours the glowing
 * materials, those lamps and the room tint from stored base colours, so it needs OnCreated to have
 * run.
 */
using Movaria.Rendering.Lighting;
using Movaria.Rendering.Materials;

namespace Movaria.Game.PhotoStudio.Sets;

/// <summary>A dark studio: large soft lamps draw the car's lines, the backdrop glows behind it, and the floor is a black mirror.</summary>
internal sealed class HallSet : StudioSet
{
    /// <summary>
    /// The soft box fades over SoftSteps materials, StudioSoftBox0 being the dimmest. The factor is
    /// 100^(step / SoftSteps - 1): 1 at the last step, 0.1 halfway. Materials defines these names
    /// and Shine looks them up, so both follow this table.
    /// </summary>
    private static readonly (string Material, Vector3 Emission)[] Lamps =
    [
        .. Enumerable
            .Range(1, HallModel.SoftSteps)
            .Select(step => ($"StudioSoftBox{step - 1}", new Vector3(10, 10.1f, 10.4f) * MathF.Pow(100, step / (float)HallModel.SoftSteps - 1))),
        ("StudioStrip", new(9, 9.2f, 9.8f)),
        ("StudioTube", new(9, 9.3f, 10)),
        ("StudioAmberTube", new(11, 4.2f, 0.9f)),
    ];

    /// <summary>
    /// The colour as made is kept beside each lamp, since Shine overwrites Light.Colour; otherwise
    /// a light of zero could not be undone.
    /// </summary>
    private readonly List<(Lamp Lamp, Vector3 Colour)> _washes = [];
    private MeshView _lamps = null!,
        _arch = null!;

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
            new("StudioCove") { Albedo = new(0.085f, 0.088f, 0.095f), Roughness = 0.85f },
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
        {
            _lamps.Drawn.Glow(material, emission * light);
            _arch.Drawn.Glow(material, emission * light);
        }

        foreach (var (lamp, colour) in _washes)
            lamp.Light.Colour = colour * light;
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        Show("Hall", Model.Pieces[0], castsShadow: false);
        _lamps = Show("Lamps", Model.Pieces[1], castsShadow: false);
        // Paint would mirror such thin lines as scribbles, so they come when the room's picture has been taken.
        _arch = Show("Arch", Model.Pieces[2], castsShadow: false);
        _arch.Object.Active = false;
        Listen(Topics.Level.LEVEL_INIT_COMPLETE, () => _arch.Object.Active = true);
        // From the foot of the backdrop upwards: cool in the middle, amber towards its ends.
        for (int i = -7; i <= 7; i++)
        {
            // Fifteen lamps, 10.5 apart, reach 73.5 to either side of Behind.
            float around = HallModel.Behind + i * 10.5f;
            // i = 0 gives (14, 33.6, 72.8), i = -7 or 7 gives (75.6, 28, 7); Abs makes both halves
            // alike.
            var colour = Vector3.Lerp(new(1.0f, 2.4f, 5.2f), new(5.4f, 2.0f, 0.5f), MathF.Abs(i) / 7f) * 14;
            var foot = HallModel.OnBackdrop(around, 2.5f, 0.1f);
            var wash = Object.AddChild("Wash", at: Pose.At(foot));
            wash.Transform.LookAt(HallModel.OnBackdrop(around, 0, 2));
            _washes.Add(
                (
                    wash.Add(
                        new Lamp
                        {
                            Light = new LocalLight
                            {
                                Colour = colour,
                                Range = 9,
                                ConeAngle = 150,
                            },
                        }
                    ),
                    colour
                )
            );
        }
    }

    /// <summary>
    /// Called from within the base class's OnCreated, before _lamps and _arch are set, so it must
    /// not use them. The exposure and saturation it overwrites have been stored by then and come
    /// back in OnDestroyed.
    /// </summary>
    protected override void Light()
    {
        var environment = Renderer.Environment;
        environment.Room = new RoomLight(new(-11, 0, -10), new(11, HallModel.LampHeight, 11)) { Centre = new(0, 1.1f, 0) };
        (environment.Exposure, environment.Saturation) = (1.12f, 1.16f);
    }
}
