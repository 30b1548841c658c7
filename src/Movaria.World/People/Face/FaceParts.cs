using Movaria.People.Animation.Rig;
using Movaria.People.Clay;
using Movaria.People.Figure;
using Movaria.People.Meshes;
using static Movaria.Rendering.Easing;

namespace Movaria.People.Face;

/// <summary>Crisp pieces that the clay cannot hold: eyes, lids, lashes, brows, lips, the inside of the mouth.</summary>
internal static class FaceParts
{
    /// <param name="simple">For people in the street.</param>
    public static SkinnedMesh Build(BodyPlan plan, FaceShape face, Field head, Grips grips, bool simple)
    {
        var sheets = new FaceSheets(plan, head, grips);
        foreach (var side in new[] { Side.Left, Side.Right })
            new EyeParts(sheets, plan.Shape, face, head, side, simple).Build();
        new MouthParts(sheets, plan.Shape, face, simple).Build();
        if (!simple)
            Nostrils(sheets, plan.Shape, head);
        return sheets.Mesh;
    }

    /// <summary>Soft shades rather than holes: from the front one hardly looks into a nose.</summary>
    private static void Nostrils(FaceSheets sheets, BodyShape shape, Field head)
    {
        foreach (var s in new[] { -1, 1 })
        {
            var centre = head.Settle(new Vector3(s * .0056f * shape.Pick(1, .88f), FaceLayout.NoseTip(shape) - .0100f, .0865f), 4);
            var n = Vector3.Normalize(head.Gradient(centre, .002f));
            var side = Vector3.Normalize(Vector3.Cross(n, new Vector3(s * .3f, 0, 1)));
            var along = Vector3.Cross(side, n);
            sheets.Add("Skin", 12, 3, (u, v) =>
            {
                var a = u * MathF.Tau;
                var p = head.Settle(centre + (side * MathF.Cos(a) * .0030f + along * MathF.Sin(a) * .0046f) * v, 2);
                var normal = Vector3.Normalize(head.Gradient(p, .002f));
                var shade = Vector3.Lerp(new(.26f, .12f, .10f), new(.82f, .66f, .63f), Smooth(.25f, 1, v));
                return new(p + normal * (.0009f - .0006f * v * v), normal, shade, Grip.To((int)Bone.Head));
            });
        }
    }
}
