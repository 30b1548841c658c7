using System.Runtime.CompilerServices;
using System.Runtime.Intrinsics;

namespace Movaria.Rendering.Scene;

/// <summary>Bounding spheres as plain arrays, to be tested eight at a time.</summary>
internal sealed class Spheres
{
    public const int Lanes = 8;

    /// <summary>The radius of what is hidden or unused: every test fails by itself.</summary>
    public const float Nothing = -1e9f;

    public float[] X = [],
        Y = [],
        Z = [],
        Radius = [];

    /// <summary>Metres from the eye beyond which it isn't drawn.</summary>
    public float[] Reach = [];

    public void Set(int index, Vector3 centre, float radius) =>
        (X[index], Y[index], Z[index], Radius[index]) = (centre.X, centre.Y, centre.Z, radius);

    public Vector3 CentreOf(int index) => new(X[index], Y[index], Z[index]);

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public static Vector256<float> Load(float[] values, int first) => Vector256.Create(values, first);

    /// <param name="size">A multiple of <see cref="Lanes"/>.</param>
    public void Grow(int size)
    {
        var before = X.Length;
        Array.Resize(ref X, size);
        Array.Resize(ref Y, size);
        Array.Resize(ref Z, size);
        Array.Resize(ref Radius, size);
        Array.Resize(ref Reach, size);
        Radius.AsSpan(before).Fill(Nothing);
    }
}
