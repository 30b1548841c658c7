namespace Movaria.City.Buildings;

/// <summary>The white woodwork in front of boarded houses.</summary>
internal static class Porch
{
    private const float Deep = 2.3f,
        Floor = .42f,
        Eaves = 2.85f;

    private static readonly Vector3 White = new(.93f, .92f, .88f);

    /// <summary>A veranda along the whole front of a house that stands back from the street.</summary>
    /// <param name="path">Where the steps are.</param>
    public static void Veranda(CityChunk chunk, Frame plot, float left, float right, float front, float path, Vector3 roof)
    {
        foreach (var mesh in new[] { chunk.FineBuilder, chunk.CoarseBuilder })
        {
            mesh.Tint = White;
            mesh.Box("Wood", plot, new(left, .05f, front - Deep), new(right, Floor, front));
            mesh.Box("PaintedMetal", plot, new(left - .1f, Eaves, front - Deep - .1f), new(right + .1f, Eaves + .22f, front), bottom: true);
            mesh.Tint = roof;
            mesh.Quad(
                "RoofTiles",
                plot.At(left - .3f, Eaves + .2f, front - Deep - .35f),
                plot.At(left - .3f, Eaves + 1, front),
                plot.At(right + .3f, Eaves + 1, front),
                plot.At(right + .3f, Eaves + .2f, front - Deep - .35f)
            );
        }
        var fine = chunk.FineBuilder;
        fine.Tint = White;
        var bays = Math.Max(2, (int)MathF.Round((right - left) / 2.4f));
        for (var i = 0; i <= bays; i++)
        {
            var x = float.Lerp(left + .12f, right - .12f, i / (float)bays);
            fine.Box("PaintedMetal", plot, new(x - .08f, Floor, front - Deep + .04f), new(x + .08f, Eaves, front - Deep + .2f));
            if (i == bays)
                break;
            var next = float.Lerp(left + .12f, right - .12f, (i + 1) / (float)bays);
            if (path > x - .3f && path < next + .3f)
                continue;
            foreach (var y in new[] { .55f, 1.32f })
                fine.Box("PaintedMetal", plot, new(x, y, front - Deep + .09f), new(next, y + .07f, front - Deep + .15f), bottom: true);
            for (var bar = x + .3f; bar < next - .15f; bar += .24f)
                fine.Box("PaintedMetal", plot, new(bar, .55f, front - Deep + .1f), new(bar + .05f, 1.35f, front - Deep + .14f));
        }
        for (var step = 0; step < 2; step++)
            fine.Box(
                "Wood",
                plot,
                new(path - .8f, .05f, front - Deep - .3f * (step + 1)),
                new(path + .8f, Floor - .14f * (step + 1), front - Deep - .3f * step)
            );
        fine.Tint = Vector3.One;
    }

    /// <summary>A gallery over the pavement, on brackets: nobody walks into a post.</summary>
    public static void Gallery(MeshBuilder mesh, Footprint front, float height)
    {
        const float reach = 1.35f;
        var frame = front.OnFront(front.Width / 2, height);
        var half = front.Width / 2 - .12f;
        mesh.Tint = White;
        mesh.Box("Wood", frame, new(-half, -.1f, -reach), new(half, .06f, 0), bottom: true);
        mesh.Box("PaintedMetal", frame, new(-half, -.22f, -reach), new(half, .08f, -reach + .08f), bottom: true);
        mesh.Box("PaintedMetal", frame, new(-half, .98f, -reach), new(half, 1.06f, -reach + .08f), bottom: true);
        for (var x = -half; x < half; x += .26f)
            mesh.Box("PaintedMetal", frame, new(x, 0, -reach + .02f), new(x + .05f, 1, -reach + .06f));
        var posts = Math.Max(2, (int)(front.Width / 3));
        for (var i = 0; i <= posts; i++)
        {
            var x = float.Lerp(-half + .06f, half - .06f, i / (float)posts);
            mesh.Box("PaintedMetal", frame, new(x - .06f, 0, -reach), new(x + .06f, 2.65f, -reach + .12f));
            mesh.Tube("PaintedMetal", frame.At(x, -1, -.05f), frame.At(x, -.1f, -reach + .2f), .05f, .05f, 4, cap: false);
        }
        mesh.Box("PaintedMetal", frame, new(-half - .15f, 2.65f, -reach - .2f), new(half + .15f, 2.8f, 0), bottom: true);
        mesh.Tint = Vector3.One;
    }
}
