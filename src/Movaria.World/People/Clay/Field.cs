using System.Runtime.CompilerServices;

namespace Movaria.People.Clay;

/// <summary>A solid described by the signed distance to its surface, negative inside.</summary>
public abstract class Field
{
    public abstract float At(Vector3 p);

    /// <summary>The same solid, valid only around a point; cheaper to ask.</summary>
    public virtual Field Near(Vector3 centre, float radius) => this;

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public Vector3 Gradient(Vector3 p, float step = .0006f)
    {
        // Four samples on a tetrahedron.
        float a = At(p + new Vector3(step, -step, -step)),
            b = At(p + new Vector3(-step, -step, step));
        float c = At(p + new Vector3(-step, step, -step)),
            d = At(p + new Vector3(step));
        return new Vector3(a - b - c + d, -a - b + c + d, -a + b - c + d) / (4 * step);
    }

    /// <summary>Moves a point onto the surface.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public Vector3 Settle(Vector3 p, int steps = 3)
    {
        for (var i = 0; i < steps; i++)
        {
            var g = Gradient(p);
            p -= g * (At(p) / MathF.Max(g.LengthSquared(), .05f));
        }
        return p;
    }
}

/// <summary>A field from a formula.</summary>
public sealed class Formula(Func<Vector3, float> distance) : Field
{
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public override float At(Vector3 p) => distance(p);
}

/// <summary>A solid modelled around the origin, put in place at another size.</summary>
public sealed class Resized(Field field, Vector3 at, float size) : Field
{
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public override float At(Vector3 p) => field.At((p - at) / size) * size;

    public override Field Near(Vector3 centre, float radius) => new Resized(field.Near((centre - at) / size, radius / size), at, size);
}

/// <summary>A solid derived from another one, such as cloth from the body below it.</summary>
public sealed class Derived(Field source, Func<Field, Vector3, float> distance) : Field
{
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public override float At(Vector3 p) => distance(source, p);

    public override Field Near(Vector3 centre, float radius) => new Derived(source.Near(centre, radius), distance);
}
