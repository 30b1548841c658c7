using System.Runtime.CompilerServices;

namespace Movaria.Engine.Tests;

/// <summary>Faults of .NET that our settings in Directory.Build.props keep away.</summary>
public sealed class RuntimeTests
{
    /// <summary>Where the neighbour is a reference, the garbage collector follows it into nowhere, and the game is gone.</summary>
    [Fact]
    public void A_long_loop_that_copies_vectors_leaves_what_lies_beside_them_alone() => Assert.Equal(0, CountDamage(new (Vector3, Vector3)[100_000]));

    private static int CountDamage((Vector3 A, Vector3 B)[] pairs)
    {
        int damaged = 0;
        for (int i = 0; i < pairs.Length; i++)
        {
            long neighbour = -1;
            KeepInMemory(ref neighbour);
            var pair = pairs[i];
            Take(pair.A, pair.B);
            Take(pair.B, pair.A);
            if (neighbour != -1)
                damaged++;
        }

        return damaged;
    }

    [MethodImpl(MethodImplOptions.NoInlining)]
    private static void KeepInMemory(ref long number) { }

    [MethodImpl(MethodImplOptions.NoInlining)]
    private static void Take(Vector3 a, Vector3 b) { }
}
