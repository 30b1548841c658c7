/*
 * Builds a dressed person of 205 vertices and 378 triangles out of closed tubes for torso, head,
 * arms, legs and feet. Build chooses the lines of points, Tube sets a ring around each point, and
 * Land moves every ring vertex inwards until it meets skin or clothing. Face then joins the
 * vertices and picks a material from what they landed on. Everything is added to one mesh held by
 * the instance, so a second call of Build would add the whole figure again.
 */
using Movaria.People.Animation.Rig;
using Movaria.People.Clay;
using Movaria.People.Figure;

namespace Movaria.People.Meshes;

/// <summary>
/// The smallest version of a dressed person: a few rings around the bones, shrunk from outside onto whatever is there.
/// Each face takes the material it landed on, so even a short sleeve shows.
/// </summary>
internal sealed class FarFigure(BareBody body, IReadOnlyList<(string Slot, Field Solid)> worn)
{
    private readonly SkinnedMesh _mesh = new();
    /// <summary>
    /// What each vertex landed on, at the same index as in the mesh. Tube has to add to both
    /// together, as Face looks slots up by vertex number.
    /// </summary>
    private readonly List<string> _slots = [];

    public SkinnedMesh Build()
    {
        var plan = body.Plan;
        Vector3 hips = plan[Bone.Hips],
            chest = plan[Bone.Chest],
            neck = plan[Bone.Neck],
            head = plan.HeadCentre;
        Tube(
            8,
            .26f,
            Vector3.UnitZ,
            hips + new Vector3(0, -.12f, 0),
            hips,
            chest - new Vector3(0, .10f, 0),
            chest + new Vector3(0, .08f, 0),
            neck + new Vector3(0, -.07f, 0),
            neck + new Vector3(0, .02f, 0)
        );
        Tube(
            7,
            .17f,
            Vector3.UnitZ,
            neck + new Vector3(0, .03f, 0),
            head + new Vector3(0, -.085f, .02f),
            head + new Vector3(0, -.02f, 0),
            head + new Vector3(0, .06f, 0),
            head + new Vector3(0, .115f, -.01f)
        );
        foreach (var side in new[] { Side.Left, Side.Right })
        {
            Vector3 At(Bone left) => plan[left.On(side)];
            Vector3 shoulder = At(Bone.LeftUpperArm),
                elbow = At(Bone.LeftForeArm),
                wrist = At(Bone.LeftHand),
                arm = Vector3.Normalize(wrist - shoulder);
            Tube(
                4,
                .09f,
                Vector3.UnitZ,
                shoulder - arm * .02f,
                (shoulder + elbow) * .5f,
                elbow,
                wrist - arm * .02f,
                wrist + arm * .09f * plan.HandSize,
                wrist + arm * .165f * plan.HandSize
            );
            Vector3 thigh = At(Bone.LeftThigh),
                knee = At(Bone.LeftShin),
                ankle = At(Bone.LeftFoot),
                toes = At(Bone.LeftToes);
            Tube(5, .12f, Vector3.UnitZ, thigh, (thigh + knee) * .5f, knee, Vector3.Lerp(knee, ankle, .6f), ankle + new Vector3(0, .01f, 0));
            // A foot runs along Z, so its front is Y; with Z the cross product in Tube would come
            // close to zero.
            Tube(
                4,
                .10f,
                Vector3.UnitY,
                ankle with
                {
                    Y = .04f,
                    Z = ankle.Z - .05f,
                },
                toes with
                {
                    Y = .035f,
                },
                toes with
                {
                    Y = .028f,
                    Z = toes.Z + .07f,
                }
            );
        }
        return _mesh;
    }

    /// <summary>Rings around a line of points, closed at both ends.</summary>
    private void Tube(int sides, float reach, Vector3 front, params Vector3[] line)
    {
        var first = _mesh.Grips.Count;
        for (var r = 0; r < line.Length; r++)
        {
            // The direction between both neighbours, so that a ring at a bend stands halfway
            // between the two stretches. At the ends the index is clamped and only one stretch
            // counts.
            var way = Vector3.Normalize(line[Math.Min(r + 1, line.Length - 1)] - line[Math.Max(r - 1, 0)]);
            // Here z is the front made perpendicular to the line, and x is perpendicular to both.
            // The line must therefore never run parallel to the front.
            Vector3 x = Vector3.Normalize(Vector3.Cross(way, front)),
                z = Vector3.Cross(x, way);
            // One grip for the whole ring, taken at its centre, so a ring keeps its shape when the
            // joints bend.
            var grip = body.Grips.At(line[r]);
            for (var s = 0; s < sides; s++)
            {
                // Half a step of turn puts a flat side to the front instead of a corner: with 4
                // sides the angles are 45, 135, 225 and 315 degrees.
                var a = (s + .5f) * MathF.Tau / sides;
                var outward = x * MathF.Sin(a) + z * MathF.Cos(a);
                var (point, slot) = Land(line[r], outward, reach);
                _mesh.Add(point, outward, Vector4.One, grip);
                _slots.Add(slot);
            }
        }
        for (var r = 0; r < line.Length - 1; r++)
        for (var s = 0; s < sides; s++)
        {
            int a = first + r * sides + s,
                b = first + r * sides + (s + 1) % sides;
            Face(a, b, b + sides);
            Face(a, b + sides, a + sides);
        }
        var last = first + (line.Length - 1) * sides;
        for (var s = 1; s < sides - 1; s++)
        {
            // The ends are fans over the ring's own vertices. Those normals point sideways and
            // can't tell which way an end faces, so the direction out of the tube is given.
            Face(first, first + s, first + s + 1, line[0] - line[1]);
            Face(last, last + s, last + s + 1, line[^1] - line[^2]);
        }
    }

    private (Vector3 Point, string Slot) Land(Vector3 centre, Vector3 way, float reach)
    {
        var slot = "Skin";
        // Walks inwards by four fifths of the distance to the nearest surface, so as not to step
        // through it: .10 away at a reach of .26 leads to .18. A start that is already inside
        // stays where it is, and .012 is the least reach, so a ring can't shrink to a point.
        for (var i = 0; i < 24 && reach > .012f; i++)
        {
            var p = centre + way * reach;
            var nearest = body.Flesh.At(p);
            slot = "Skin";
            // Clothing has to be strictly nearer than the skin or an earlier garment to win.
            foreach (var (name, solid) in worn)
                if (solid.At(p) is var d && d < nearest)
                    (nearest, slot) = (d, name);
            if (nearest < .002f)
                break;
            reach -= nearest * .8f;
        }
        return (centre + way * MathF.Max(reach, .012f), slot);
    }

    private void Face(int a, int b, int c, Vector3? facing = null)
    {
        var p = _mesh.Mesh.Positions;
        var normal = Vector3.Cross(p[b] - p[a], p[c] - p[a]);
        // Turns the triangle round if it faces against its vertices, so callers needn't care about
        // the order of corners.
        if (Vector3.Dot(normal, facing ?? _mesh.Mesh.Normals[a] + _mesh.Mesh.Normals[b] + _mesh.Mesh.Normals[c]) < 0)
            (b, c) = (c, b);
        // A majority vote: if b and c differ, a either agrees with one of them or all three
        // differ, and then a decides.
        var slot = _slots[b] == _slots[c] ? _slots[b] : _slots[a];
        _mesh.Mesh.Part(slot).Indices.AddRange([a, b, c]);
    }
}
