using Movaria.Game.Characters.Catalogue;
using Movaria.Game.Startup;
using Movaria.People;
using Movaria.People.Animation.Acts;
using Movaria.People.Animation.Clips;
using Movaria.People.Animation.Rig;
using Movaria.People.Outfit;
using Movaria.Rendering.Meshes;

namespace Movaria.Game.Tests.Characters;

/// <summary>Clothes hide the skin below them. If they hide more than they cover, the person has a hole.</summary>
public sealed class BodyHoleTests
{
    private static readonly (Bone From, Bone To)[] Limbs =
    [
        (Bone.Hips, Bone.Chest),
        (Bone.Chest, Bone.Neck),
        (Bone.Neck, Bone.Head),
        .. new[] { Side.Left, Side.Right }.SelectMany(side =>
            new[]
            {
                (Bone.LeftUpperArm.On(side), Bone.LeftForeArm.On(side)),
                (Bone.LeftForeArm.On(side), Bone.LeftHand.On(side)),
                (Bone.LeftHand.On(side), Bone.LeftMiddle1.On(side)),
                (Bone.LeftThigh.On(side), Bone.LeftShin.On(side)),
                (Bone.LeftShin.On(side), Bone.LeftFoot.On(side)),
                (Bone.LeftFoot.On(side), Bone.LeftToes.On(side)),
            }
        ),
    ];

    /// <summary>Alone, each outfit must close what it opens; then no others worn with it can make a hole.</summary>
    [Fact]
    public void Whatever_a_driver_wears_skin_or_cloth_covers_every_bone_standing_and_seated()
    {
        using var game = GameSetup.Create();
        var maker = new PersonMaker(WardrobeFile.Read(game.Get<Assets>()));
        var holes = new List<string>();
        foreach (var character in game.Get<OutfitDataDatasheet>().OutfitDataList)
        {
            var usual = character.Categories.Select(category => character.Find(category.DefaultOutfit)).OfType<OutfitDatasheet>().ToList();
            Repertoire? acts = null;
            foreach (var outfit in character.Outfits.Where(outfit => outfit.Wears.Length > 0))
            {
                var rest = usual.Where(other => other.Category != outfit.Category).SelectMany(other => other.Wears).Select(id => new Worn(id));
                var alone = character.Wearing(outfit);
                foreach (var person in (CharacterRecord[])[alone, alone with { Outfit = [.. rest, .. alone.Outfit] }])
                {
                    var model = maker.BuildTryOn(person);
                    acts ??= new Repertoire(model.Skeleton);
                    foreach (string act in (string[])[Repertoire.Standing, Repertoire.Sitting])
                        if (HolesIn(model, acts[act]) is { Count: > 0 } bare)
                            holes.Add($"{outfit.Name}, {(person == alone ? "alone" : "dressed")}, {act}: {string.Join(", ", bare)}");
                }
            }
        }

        Assert.True(holes.Count == 0, string.Join('\n', holes));
    }

    private static HashSet<string> HolesIn(CharacterModel model, Clip act)
    {
        const int Views = 8,
            Points = 10;
        var pose = new RigPose();
        act.Sample(0, pose);
        var posture = new Posture();
        posture.Solve(model.Skeleton, pose);
        var mesh = model.Levels[0].Posed(model.Skeleton, posture);
        var holes = new HashSet<string>();
        for (int view = 0; view < Views; view++)
        {
            var turn = Matrix4x4.CreateRotationY(view * MathF.Tau / Views);
            var seen = new Silhouette(mesh, turn);
            foreach (var (from, to) in Limbs)
                for (int i = 1; i < Points; i++)
                {
                    var point = Vector3.Lerp(posture.Joints[(int)from], posture.Joints[(int)to], i / (float)Points);
                    if (!seen.Covers(Vector3.Transform(point, turn)))
                        holes.Add($"{from} {i * 100 / Points} % from {view * 360 / Views}°");
                }
        }
        return holes;
    }

    /// <summary>The nearest surface in each direction of one view, and whether it shows its front.</summary>
    private sealed class Silhouette
    {
        private const int Size = 512;
        private const float Metres = 2.4f;
        private readonly (float Depth, bool IsFront)[] _nearest = new (float, bool)[Size * Size];

        public Silhouette(MeshData mesh, Matrix4x4 turn)
        {
            Array.Fill(_nearest, (float.MaxValue, false));
            var points = mesh.Positions.ConvertAll(point => OnPicture(Vector3.Transform(point, turn)));
            foreach (var (_, indices) in mesh.SubMeshes)
                for (int i = 0; i < indices.Count; i += 3)
                    Draw(points[indices[i]], points[indices[i + 1]], points[indices[i + 2]]);
        }

        public bool Covers(Vector3 bone)
        {
            var at = OnPicture(bone);
            // Between hem and shoe there may be a dark line, but no gap.
            for (int y = (int)at.Y - 1; y <= (int)at.Y + 1; y++)
                if (_nearest[y * Size + (int)at.X] is { IsFront: true } surface && surface.Depth < at.Z)
                    return true;
            return false;
        }

        private static Vector3 OnPicture(Vector3 point) =>
            new((point.X / Metres + 0.5f) * Size, (point.Y - 0.9f) / Metres * Size + Size / 2, point.Z);

        private void Draw(Vector3 a, Vector3 b, Vector3 c)
        {
            float area = (b.X - a.X) * (c.Y - a.Y) - (b.Y - a.Y) * (c.X - a.X);
            if (area == 0)
                return;
            Vector3 low = Vector3.Min(a, Vector3.Min(b, c)),
                high = Vector3.Max(a, Vector3.Max(b, c));
            for (int y = (int)low.Y; y <= high.Y; y++)
            for (int x = (int)low.X; x <= high.X; x++)
            {
                float px = x + 0.5f - a.X,
                    py = y + 0.5f - a.Y,
                    v = (px * (c.Y - a.Y) - py * (c.X - a.X)) / area,
                    w = ((b.X - a.X) * py - (b.Y - a.Y) * px) / area;
                if (v < 0 || w < 0 || v + w > 1)
                    continue;
                float depth = a.Z + v * (b.Z - a.Z) + w * (c.Z - a.Z);
                // Clockwise fronts, seen along +Z.
                if (depth < _nearest[y * Size + x].Depth)
                    _nearest[y * Size + x] = (depth, area < 0);
            }
        }
    }
}
