using System.Runtime.Intrinsics;

namespace Movaria.Rendering.Scene;

internal readonly record struct DrawItem(int Batch, int First, int Count);

/// <summary>The objects one view sees, sorted into draw calls. Reused from frame to frame without allocating.</summary>
internal sealed class DrawList
{
    /// <summary>Share of a level's reach over which it dissolves into the next one.</summary>
    private const float FadeBand = .12f;
    private const int FadeSteps = 63;

    private uint[] _seen = new uint[8192];
    private int[] _seenBatch = new int[8192],
        _counts = new int[256];

    public List<DrawItem> Items { get; } = [];
    public int Visible { get; private set; }

    public void MakeRoom(ObjectStore store, BatchTable batches)
    {
        if (_counts.Length < batches.Count)
            _counts = new int[batches.Count * 2];
        if (_seen.Length < store.X.Length * 2)
            (_seen, _seenBatch) = (new uint[store.X.Length * 2], new int[store.X.Length * 2]);
    }

    /// <param name="detail">Above 1 switches to coarser levels earlier, and drops small things earlier.</param>
    public void Build(
        ObjectStore store,
        BatchTable batches,
        in Frustum frustum,
        Vector3 eye,
        float pixelsPerRadian,
        float detail,
        bool shadows,
        List<uint> visible
    )
    {
        Items.Clear();
        Visible = 0;
        MakeRoom(store, batches);

        var smallest = 1.6f * detail / pixelsPerRadian;
        for (var i = 0; i < store.Count; i += Vector256<float>.Count)
        {
            Vector256<float> x = Vector256.LoadUnsafe(ref store.X[i]),
                y = Vector256.LoadUnsafe(ref store.Y[i]),
                z = Vector256.LoadUnsafe(ref store.Z[i]),
                r = Vector256.LoadUnsafe(ref store.Radius[i]);
            var inside = Vector256<float>.AllBitsSet;
            foreach (var p in frustum)
                inside &= Vector256.GreaterThan(x * p.X + y * p.Y + z * p.Z + Vector256.Create(p.W) + r, Vector256<float>.Zero);
            var mask = Vector256.ExtractMostSignificantBits(inside);
            for (; mask != 0; mask &= mask - 1)
            {
                var id = i + BitOperations.TrailingZeroCount(mask);
                if (id < store.Count)
                    Take(store, batches, id, eye, smallest, detail, shadows);
            }
        }

        var first = visible.Count;
        for (var b = 0; b < batches.Count; b++)
        {
            var count = _counts[b];
            if (count == 0)
                continue;
            Items.Add(new DrawItem(b, first, count));
            _counts[b] = first;
            first += count;
        }
        System.Runtime.InteropServices.CollectionsMarshal.SetCount(visible, first);
        var target = System.Runtime.InteropServices.CollectionsMarshal.AsSpan(visible);
        for (var i = 0; i < Visible; i++)
            target[_counts[_seenBatch[i]]++] = _seen[i];
        Array.Clear(_counts, 0, batches.Count);
    }

    private void Take(ObjectStore store, BatchTable batches, int id, Vector3 eye, float smallest, float detail, bool shadows)
    {
        if (shadows && !store.Casts[id])
            return;
        float dx = store.X[id] - eye.X,
            dy = store.Y[id] - eye.Y,
            dz = store.Z[id] - eye.Z,
            radius = store.Radius[id];
        var distance = MathF.Sqrt(dx * dx + dy * dy + dz * dz);
        if (distance - radius > store.Reach[id] || radius < smallest * distance)
            return;
        var batch = store.Batch[id];
        var reach = batches[batch].Model.LevelReach;
        var size = distance * detail / radius;
        var level = 0;
        while (level < reach.Length && size > reach[level])
            level++;
        // Small things dissolve before they are dropped, and levels dissolve into each other: nothing pops.
        var left = MathF.Min(radius / (smallest * distance) - 1, (store.Reach[id] + radius - distance) / MathF.Max(store.Reach[id], 1) * 2) * 5;
        if (shadows || left >= 1 && (level == reach.Length || size < reach[level] * (1 - FadeBand)))
        {
            Note(batch + level, id, 0);
            return;
        }
        if (left < 1)
        {
            Note(batch + level, id, 1 + (int)(left * (FadeSteps - 1)));
            return;
        }
        var gone = (int)((size / reach[level] - 1 + FadeBand) / FadeBand * FadeSteps);
        Note(batch + level, id, 1 + FadeSteps + gone);
        Note(batch + level + 1, id, Math.Max(1, gone));
    }

    /// <param name="fade">0 draws all; up to 63 a growing share of the pixels, above that the complement.</param>
    private void Note(int batch, int id, int fade)
    {
        _counts[batch]++;
        _seen[Visible] = (uint)id | (uint)fade << 20;
        _seenBatch[Visible++] = batch;
    }
}
