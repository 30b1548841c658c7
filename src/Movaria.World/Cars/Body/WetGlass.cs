using Movaria.Rendering.Meshes;

namespace Movaria.Cars.Body;

/// <summary>
/// The panes of a car once more, to show raindrops on. They are seen from both sides, and their UVs are metres: on the
/// windscreen from its foot upwards, which is also where the wipers are known.
/// </summary>
public sealed class WetGlass
{
    private const string Material = "WetGlass",
        Blade = "Rubber";
    private const float OverTheGlass = 0.003f;

    private readonly Vector3 _foot,
        _up;
    private readonly bool _isWiped;

    /// <param name="isWiped">Whether the drops on the windscreen make way for wipers.</param>
    public WetGlass(CarModel car, bool isWiped = true)
    {
        _isWiped = isWiped;
        var shell = car.Parts.First(part => part.Slot == Slot.Shell).Mesh;
        var panes = shell.SubMeshes.Find(part => part.Material == "Glass")?.Indices ?? [];
        var front = panes.Where(i => IsWindscreen(shell.Normals[i])).Select(i => shell.Positions[i]).ToList();
        if (front.Count > 0)
        {
            _foot = front.MinBy(place => place.Y) with { X = 0 };
            _up = Vector3.Normalize((front.MaxBy(place => place.Y) with { X = 0 }) - _foot);
        }

        for (int i = 0; i < panes.Count; i += 3)
        {
            var normal = shell.Normals[panes[i]] + shell.Normals[panes[i + 1]] + shell.Normals[panes[i + 2]];
            bool isFront = IsWindscreen(Vector3.Normalize(normal));
            Add(isFront ? Windscreen : SideWindows, shell, (panes[i], panes[i + 1], panes[i + 2]), isFront);
        }
    }

    public MeshData Windscreen { get; } = new();

    /// <summary>And the rear window.</summary>
    public MeshData SideWindows { get; } = new();

    /// <summary>Where a point of the car lies on the windscreen.</summary>
    public Vector2 OnWindscreen(Vector3 place) => new(place.X, Vector3.Dot(place - _foot, _up));

    /// <summary>Both ends of a wiper's blade while it rests.</summary>
    public static (Vector3 Inner, Vector3 Outer) BladeOf(CarPart wiper)
    {
        var blade = wiper.Mesh.Part(Blade).Indices.Select(i => wiper.Mesh.Positions[i]).ToList();
        return (blade.MinBy(place => Vector3.Distance(place, wiper.Pivot)), blade.MaxBy(place => Vector3.Distance(place, wiper.Pivot)));
    }

    private static bool IsWindscreen(Vector3 normal) => normal.Z > 0.2f && MathF.Abs(normal.X) < 0.62f;

    private void Add(MeshData mesh, MeshData shell, (int A, int B, int C) corners, bool isFront)
    {
        int outside = mesh.Positions.Count;
        foreach (int side in (ReadOnlySpan<int>)[1, -1])
        foreach (int corner in (ReadOnlySpan<int>)[corners.A, corners.B, corners.C])
        {
            var (place, normal) = (shell.Positions[corner], shell.Normals[corner]);
            var at =
                isFront ? OnWindscreen(place)
                : MathF.Abs(normal.X) > 0.5f ? new Vector2(place.Z, place.Y)
                : new Vector2(place.X, place.Y);
            mesh.AddVertex(place + normal * (side * OverTheGlass), normal * side, at);
            mesh.Colors.Add(isFront && _isWiped ? Vector4.One : new Vector4(0, 0, 0, 1));
        }

        mesh.Part(Material).Indices.AddRange([outside, outside + 1, outside + 2, outside + 3, outside + 5, outside + 4]);
    }
}
