using Movaria.Game.Core;
using Movaria.Rendering;
using Movaria.Rendering.Meshes;
using Movaria.Rendering.Scene;

namespace Movaria.Game.Driving.Effects;

/// <summary>The puffs of one car: soft discs that face the camera, swell and thin out. The oldest makes way for a new one.</summary>
public sealed class Smoke : Component
{
    private const string Material = "Smoke";

    [Inject]
    private Renderer _renderer;

    [Inject]
    private PictureModule _picture;
    private Cloud[] _clouds = [];
    private Model _disc = null!;
    private int _next;

    /// <summary>How many puffs there can be at the same time.</summary>
    public int Most { get; init; } = 64;

    /// <param name="size">The radius that it swells to.</param>
    public void Puff(Vector3 place, Vector3 velocity, float size, float opacity, float seconds)
    {
        ref var cloud = ref _clouds[_next++ % _clouds.Length];
        var scatter = new Vector3(Random.Shared.NextSingle() - 0.5f, Random.Shared.NextSingle() * 0.5f, Random.Shared.NextSingle() - 0.5f);
        cloud = new Cloud(cloud.Shown, size, opacity, seconds) { Place = place, Velocity = velocity + scatter * size * 1.5f };
    }

    protected override void OnCreated()
    {
        // In a coarser form the rings that make it soft would be gone, and triangles with hard edges left.
        _disc = _renderer.AddModel(new PackedModel(SoftDisc()).KeepWhole());
        _clouds = new Cloud[Most];
        foreach (ref var cloud in _clouds.AsSpan())
        {
            cloud = new Cloud(_renderer.Add(_disc, Matrix4x4.Identity), 0, 0, 0);
            (cloud.Shown.Visible, cloud.Shown.CastsShadow) = (false, false);
            // Its own copy of the material is made now, not at its first puff.
            cloud.Shown.Fade(Material, 0);
        }
    }

    protected override void OnLateFrame()
    {
        var facing = Matrix4x4.CreateFromQuaternion(_picture.Current?.Transform.Rotation ?? Quaternion.Identity);
        foreach (ref var cloud in _clouds.AsSpan())
        {
            cloud.Age += Time.Delta;
            cloud.Shown.Visible = cloud.Age < cloud.Seconds;
            if (!cloud.Shown.Visible)
                continue;

            float life = cloud.Age / cloud.Seconds;
            cloud.Velocity = Vector3.Lerp(cloud.Velocity, new Vector3(0, 0.45f, 0), Lag.Share(Time.Delta, 0.5f));
            cloud.Place += cloud.Velocity * Time.Delta;
            cloud.Shown.Transform =
                Matrix4x4.CreateScale(cloud.Size * (0.2f + 0.8f * MathF.Sqrt(life))) * facing * Matrix4x4.CreateTranslation(cloud.Place);
            cloud.Shown.Fade(Material, cloud.Opacity * (1 - life) * (1 - life));
        }
    }

    protected override void OnDisabled()
    {
        foreach (var cloud in _clouds)
            cloud.Shown.Visible = false;
    }

    protected override void OnDestroyed()
    {
        foreach (var cloud in _clouds)
            cloud.Shown.Remove();
        _renderer.Remove(_disc);
    }

    private static MeshData SoftDisc()
    {
        const int Sides = 12;
        ReadOnlySpan<float> thickness = [1, 0.85f, 0.5f, 0.15f, 0];
        var mesh = new MeshData();
        var indices = mesh.Part(Material).Indices;
        for (int ring = 0; ring < thickness.Length; ring++)
        {
            for (int side = 0; side < Sides; side++)
            {
                var (sin, cos) = MathF.SinCos(side * MathF.Tau / Sides);
                // Lit from above whichever way it faces.
                int here = mesh.AddVertex(new Vector3(sin, cos, 0) * ring / (thickness.Length - 1), Vector3.UnitY),
                    beside = ring * Sides + (side + 1) % Sides;
                mesh.Colors.Add(new Vector4(1, 1, 1, thickness[ring]));
                if (ring > 0)
                    indices.AddRange([here - Sides, here, beside, here - Sides, beside, beside - Sides]);
            }
        }

        return mesh;
    }

    private record struct Cloud(DrawnObject Shown, float Size, float Opacity, float Seconds)
    {
        public Vector3 Place;
        public Vector3 Velocity;
        public float Age;
    }
}
