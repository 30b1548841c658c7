using Movaria.Cars.Design;
using Movaria.Rendering.Meshes;

namespace Movaria.Cars.Body;

/// <summary>
/// Behind the rear wheels a car's floor rises towards the tail, most of all behind the tyres, so that whoever follows it
/// sees on what it stands. All that is there is made as if the floor were level, and moved up afterwards: what lies on the
/// floor by all of the rise, what is higher up by less, and nothing above the foot of the bumper.
/// </summary>
public sealed class TailRise(CarDesign car)
{
    private const float HighestEdge = 0.4f,
        // Of a low car's floor, behind the tyres.
        LowestCorner = 0.34f;

    /// <summary>In the middle, below the number plate, and behind the tyres.</summary>
    private static readonly (float Rise, float Foot) Middle = (0.14f, 0.25f),
        Corner = (0.18f, 0.36f);

    private readonly float _floor = car.Size.Clearance,
        _corner = MathF.Max(Corner.Rise, LowestCorner - car.Size.Clearance),
        _most = car.Side.Cabin ? MathF.Max(HighestEdge - car.Size.Clearance, 0) : 0,
        _inner = car.Size.Width / 2 - car.Size.TyreWidth - 0.26f,
        _from = car.Size.RearAxle - car.Size.WheelRadius - car.Body.ArchGap - 0.02f,
        _to = car.Size.TailZ + 0.1f;

    public Vector3 At(Vector3 p)
    {
        if (p.Z >= _from)
            return p;
        float corner = Rendering.Easing.Smooth(_inner, _inner + 0.2f, MathF.Abs(p.X)),
            left = Math.Clamp((p.Z - _to) / (_from - _to), 0, 1),
            rise = MathF.Min(float.Lerp(Middle.Rise, _corner, corner), _most) * (1 - left * left * left),
            share = Math.Clamp(1 - (p.Y - _floor) / float.Lerp(Middle.Foot, Corner.Foot, corner), 0, 1);
        return p with { Y = p.Y + rise * share };
    }

    public MeshData Apply(MeshData mesh)
    {
        for (int i = 0; i < mesh.Positions.Count && _most > 0; i++)
        {
            var level = mesh.Positions[i];
            mesh.Positions[i] = At(level);
            if (mesh.Positions[i] != level)
                mesh.Normals[i] = Tilted(mesh.Normals[i], level);
        }
        return mesh;
    }

    /// <summary>A floor that rises looks backwards as well as down.</summary>
    private Vector3 Tilted(Vector3 normal, Vector3 at)
    {
        const float Step = 0.004f;
        float y = At(at).Y,
            squeeze = MathF.Max((At(at + Vector3.UnitY * Step).Y - y) / Step, 0.2f),
            slope = (At(at + Vector3.UnitZ * Step).Y - y) / Step;
        var tilted = new Vector3(normal.X, normal.Y / squeeze, normal.Z - slope * normal.Y / squeeze);
        // Where two corners meet in a point there is no normal.
        return tilted == Vector3.Zero ? normal : Vector3.Normalize(tilted);
    }
}
