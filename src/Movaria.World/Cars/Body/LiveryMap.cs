using Movaria.Cars.Design;
using Movaria.Cars.Drawing;
using Movaria.Rendering.Meshes;

namespace Movaria.Cars.Body;

/// <summary>One side of a car, as somebody sees it who stands before it.</summary>
public enum LiveryView
{
    Left,
    Right,

    /// <summary>With the nose to the left.</summary>
    Top,
    Front,
    Back,
}

/// <summary>
/// The flat sheet a livery is painted on: left side, right side and top below each other, front and back in a column beside
/// them, all upright and to one scale. Each view is a straight projection, so nothing stretches or breaks inside it.
/// </summary>
/// <remarks>Saved liveries rely on it: a change moves what players have painted.</remarks>
public sealed class LiveryMap
{
    /// <summary>Between the views, so that they don't run into each other when the car is far away.</summary>
    private const float Margin = 0.008f;

    /// <summary>Mirrors and flared arches reach so far beyond the body on each side.</summary>
    private const float SideRoom = 0.2f;

    private readonly Proportions _size;
    private readonly float _tail;
    private readonly Vector2[] _corners = new Vector2[5],
        _extents = new Vector2[5];

    public LiveryMap(CarDesign car)
    {
        _size = car.Size;
        _tail = car.FurthestRearEnd;
        float length = _size.NoseZ - _tail,
            width = _size.Width + 2 * SideRoom;
        Scale = MathF.Min((1 - 3 * Margin) / (length + width), (1 - 4 * Margin) / (2 * _size.Height + width));
        foreach (var view in Enum.GetValues<LiveryView>())
        {
            _extents[(int)view] =
                Scale
                * view switch
                {
                    LiveryView.Left or LiveryView.Right => new(length, _size.Height),
                    LiveryView.Top => new(length, width),
                    _ => new Vector2(width, _size.Height),
                };
        }

        var (side, gap) = (_extents[(int)LiveryView.Left], new Vector2(Margin));
        _corners[(int)LiveryView.Left] = gap;
        _corners[(int)LiveryView.Right] = gap with { Y = 2 * Margin + side.Y };
        _corners[(int)LiveryView.Top] = gap with { Y = 3 * Margin + 2 * side.Y };
        _corners[(int)LiveryView.Front] = gap with { X = 2 * Margin + side.X };
        _corners[(int)LiveryView.Back] = new(2 * Margin + side.X, 2 * Margin + side.Y);
    }

    /// <summary>Part of the sheet's width that one metre takes.</summary>
    public float Scale { get; }

    /// <summary>The upper left corner of a view and its extent; V runs downwards.</summary>
    public (Vector2 Corner, Vector2 Extent) AreaOf(LiveryView view) => (_corners[(int)view], _extents[(int)view]);

    /// <summary>The view that shows this place of the sheet, or the nearest one.</summary>
    public LiveryView ViewAt(Vector2 uv) =>
        Enum.GetValues<LiveryView>()
            .MinBy(view => Vector2.DistanceSquared(uv, Vector2.Clamp(uv, _corners[(int)view], _corners[(int)view] + _extents[(int)view])));

    /// <summary>Where a point of the car lies on the sheet. What reaches out of the view is drawn like its edge.</summary>
    public Vector2 At(LiveryView view, Vector3 p)
    {
        float middle = _size.Width / 2 + SideRoom;
        var metres = view switch
        {
            LiveryView.Left => new(_size.NoseZ - p.Z, _size.Height - p.Y),
            LiveryView.Right => new(p.Z - _tail, _size.Height - p.Y),
            LiveryView.Top => new(_size.NoseZ - p.Z, middle - p.X),
            LiveryView.Front => new(middle - p.X, _size.Height - p.Y),
            _ => new Vector2(middle + p.X, _size.Height - p.Y),
        };
        return _corners[(int)view] + Vector2.Clamp(metres * Scale, Vector2.Zero, _extents[(int)view]);
    }

    /// <summary>The way from outside the car, square to its view, on which a point of the sheet meets the car.</summary>
    public (Vector3 From, Vector3 Direction) WayTo(Vector2 uv)
    {
        const float Outside = 20;
        var view = ViewAt(uv);
        var metres = (uv - _corners[(int)view]) / Scale;
        float middle = _size.Width / 2 + SideRoom,
            height = _size.Height - metres.Y;
        return view switch
        {
            LiveryView.Left => (new(-Outside, height, _size.NoseZ - metres.X), Vector3.UnitX),
            LiveryView.Right => (new(Outside, height, _tail + metres.X), -Vector3.UnitX),
            LiveryView.Top => (new(middle - metres.Y, Outside, _size.NoseZ - metres.X), -Vector3.UnitY),
            LiveryView.Front => (new(middle - metres.X, height, Outside), -Vector3.UnitZ),
            _ => (new(metres.X - middle, height, -Outside), Vector3.UnitZ),
        };
    }

    /// <summary>
    /// Gives painted faces that aren't part of the skin their place on the sheet, by the side they face. Undersides and
    /// those that face the middle of the car stay at its corner, where nothing is ever painted.
    /// </summary>
    public void Cover(MeshData mesh)
    {
        var known = new Dictionary<(int Vertex, LiveryView View), int>();
        foreach (var part in mesh.SubMeshes.Where(part => CarMaterials.Paints.Contains(part.Material)))
        {
            for (int i = 0; i < part.Indices.Count; i += 3)
            {
                if (mesh.Uvs[part.Indices[i]] != Vector2.Zero)
                    continue;

                var (a, b, c) = (mesh.Positions[part.Indices[i]], mesh.Positions[part.Indices[i + 1]], mesh.Positions[part.Indices[i + 2]]);
                if (Facing(Vector3.Cross(b - a, c - a), (a + b + c) / 3) is not { } view)
                    continue;
                for (int corner = i; corner < i + 3; corner++)
                    part.Indices[corner] = Covered(part.Indices[corner], view);
            }
        }

        // The same vertex may belong to faces of several views.
        int Covered(int vertex, LiveryView view)
        {
            if (!known.TryGetValue((vertex, view), out int covered))
                known[(vertex, view)] = covered = mesh.AddCopy(vertex, At(view, mesh.Positions[vertex]));
            return covered;
        }
    }

    internal Vector2 At(UvRegion region, bool left, Vector3 p) =>
        At(
            region switch
            {
                UvRegion.Side => left ? LiveryView.Left : LiveryView.Right,
                UvRegion.Top => LiveryView.Top,
                UvRegion.Front => LiveryView.Front,
                _ => LiveryView.Back,
            },
            p
        );

    private static LiveryView? Facing(Vector3 normal, Vector3 at)
    {
        var size = Vector3.Abs(normal);
        return size.X >= MathF.Max(size.Y, size.Z)
            ? normal.X * at.X < 0
                ? null
                : normal.X < 0
                    ? LiveryView.Left
                    : LiveryView.Right
            : size.Y < size.Z
                ? normal.Z > 0
                    ? LiveryView.Front
                    : LiveryView.Back
                : normal.Y > 0
                    ? LiveryView.Top
                    : null;
    }
}
