/*
 * Models the body as tapered capsules, one for each call of Add, and weighs the bones near a point
 * by how close their surfaces are. Find measures all of them and keeps the best through Insert,
 * and Pack turns the result into a grip whose weights sum to 1. The caller supplies four entries
 * with zero weights, since Find doesn't clear them.
 */
using Movaria.People.Animation.Rig;

namespace Movaria.People.Meshes;

/// <summary>Finds the joints that move a point, from its distance to the flesh around each bone.</summary>
internal sealed class FleshMap
{
    private readonly record struct Flesh(Bone Bone, Vector3 From, Vector3 Way, float Inverse, float FromRadius, float ToRadius, float Soft);

    private readonly List<Flesh> _body = [];

    /// <param name="soft">Width over which neighbouring bones share the skin.</param>
    public void Add(Bone bone, Vector3 from, Vector3 to, float fromRadius, float toRadius, float soft) =>
        _body.Add(new Flesh(bone, from, to - from, 1 / (to - from).LengthSquared(), fromRadius, toRadius, soft));

    /// <summary>Fills the four strongest joints, strongest first.</summary>
    public void Find(Vector3 p, Span<(float Weight, int Bone)> best)
    {
        Span<float> distance = stackalloc float[_body.Count];
        var nearest = float.MaxValue;
        for (var i = 0; i < _body.Count; i++)
        {
            var f = _body[i];
            var t = Math.Clamp(Vector3.Dot(p - f.From, f.Way) * f.Inverse, 0, 1);
            distance[i] = Vector3.Distance(p, f.From + f.Way * t) - (f.FromRadius + (f.ToRadius - f.FromRadius) * t);
            nearest = MathF.Min(nearest, distance[i]);
        }
        for (var i = 0; i < _body.Count; i++)
        {
            // Measured against the nearest surface, so the nearest bone gets weight 1 however far
            // off the point is. One width further gives about .50, two about .06.
            var far = (distance[i] - nearest) / _body[i].Soft;
            if (far < 3.2f)
                Insert(best, MathF.Exp(-far * far * .7f), (int)_body[i].Bone);
        }
    }

    public static void Insert(Span<(float Weight, int Bone)> best, float weight, int bone)
    {
        if (weight < .004f)
            return;
        // The entry pushed out is carried on to the next place, so the order holds: .3 put into 1,
        // .5, .2, 0 gives 1, .5, .3, .2. The same bone may take two places.
        for (var i = 0; i < 4; i++)
            if (weight > best[i].Weight)
                (best[i], (weight, bone)) = ((weight, bone), best[i]);
    }

    public static Grip Pack(ReadOnlySpan<(float Weight, int Bone)> best)
    {
        // At least one weight must be above zero, or the division has no result.
        var w = new Vector4(best[0].Weight, best[1].Weight, best[2].Weight, best[3].Weight);
        return new Grip((byte)best[0].Bone, (byte)best[1].Bone, (byte)best[2].Bone, (byte)best[3].Bone, w / (w.X + w.Y + w.Z + w.W));
    }
}
