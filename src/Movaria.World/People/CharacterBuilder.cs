using System.Collections.Concurrent;
using Movaria.People.Clay;
using Movaria.People.Face;
using Movaria.People.Figure;
using Movaria.People.Meshes;
using Movaria.People.Outfit;
using Movaria.Rendering.Materials;

namespace Movaria.People;

/// <summary>Makes people from records. Bodies and fitted garments are kept, so a second person in the same shirt is quick.</summary>
public sealed class CharacterBuilder
{
    private readonly ConcurrentDictionary<(BodyShape, FaceShape), BareBody> _bodies = new();
    private readonly ConcurrentDictionary<BareBody, SkinnedMesh[]> _skins = new();
    private readonly ConcurrentDictionary<(BareBody, string), Fitted> _fitted = new();

    public IReadOnlyDictionary<string, GarmentDesign> Wardrobe { get; }

    public CharacterBuilder(IEnumerable<GarmentDesign> wardrobe) => Wardrobe = wardrobe.ToDictionary(garment => garment.Id);

    /// <summary>Uses all cores by itself; build one person after the other.</summary>
    public CharacterModel Build(CharacterRecord person)
    {
        var shape = new BodyShape(person.Body) { Weight = person.Weight, Muscle = person.Muscle };
        BareBody Body(FaceShape face) => _bodies.GetOrAdd((shape, face), k => new BareBody(k.Item1, k.Item2));
        var skin = _skins.GetOrAdd(Body(person.Face), b => b.Skin());
        // Clothes do not depend on the face, so everybody of one build shares them.
        var body = Body(new FaceShape());
        var pieces = Outfit(person)
            .Select(w => Wardrobe[w.Id])
            .Select(d => (Design: d, Fit: _fitted.GetOrAdd((body, d.Id), _ => new Tailor(body).Fit(d))))
            .ToArray();
        SkinnedMesh[] meshes =
        [
            Dress(skin[0], pieces, 0),
            Dress(skin[1], pieces, 1),
            new FarFigure(body, pieces.Select(p => (MainSlot(p.Design), p.Fit.Solid)).ToArray()).Build(),
        ];
        return new CharacterModel(body.Plan.Skeleton, meshes, ColoursOf(person), person.Height / (person.Body == BodyType.Male ? 1.81f : 1.735f))
        {
            Fabrics = pieces
                .Where(p => p.Design.Category is not (Category.Hair or Category.Beard))
                .SelectMany(p => p.Design.Colours.Keys.Select(slot => (slot, p.Design.Fabric)))
                .ToDictionary(f => f.slot, f => f.Fabric),
        };
    }

    /// <summary>What is really put on: unknown pieces are ignored and the last of a kind wins.</summary>
    private IEnumerable<Worn> Outfit(CharacterRecord person) =>
        person.Outfit.Where(w => Wardrobe.ContainsKey(w.Id)).GroupBy(w => Wardrobe[w.Id].Category).Select(same => same.Last());

    private static string MainSlot(GarmentDesign design) =>
        design.Category switch
        {
            Category.Shoes => "Shoe",
            Category.Beard => "Hair",
            var other => other.ToString(),
        };

    /// <summary>Puts skin and garments together and leaves out what nobody can see.</summary>
    private static SkinnedMesh Dress(SkinnedMesh skin, (GarmentDesign Design, Fitted Fit)[] pieces, int level)
    {
        Field[] Solids(params Category[] of) => pieces.Where(p => of.Contains(p.Design.Category)).Select(p => p.Fit.Solid).ToArray();
        // Coarse meshes cut corners, so more skin has to go.
        var deep = level == 0 ? .0008f : -.003f;
        var mesh = new SkinnedMesh();
        mesh.Append(skin.Without(Solids(Category.Top, Category.Jacket, Category.Bottom, Category.Shoes), deep).Without(Solids(Category.Hair), .003f));
        foreach (var (design, fit) in pieces)
        {
            var piece = fit.Levels[level];
            mesh.Append(
                design.Category switch
                {
                    Category.Bottom => piece.Without(Solids(Category.Top, Category.Jacket), deep),
                    Category.Top => piece.Without(Solids(Category.Jacket), deep),
                    // Trousers fall over boots.
                    Category.Shoes => piece.Without(Solids(Category.Bottom), -.014f),
                    _ => piece,
                }
            );
        }
        return mesh;
    }

    private Dictionary<string, Vector3> ColoursOf(CharacterRecord person)
    {
        var skin = Colour.Hex(person.Skin);
        var colours = new Dictionary<string, Vector3>
        {
            ["Skin"] = skin,
            ["Iris"] = Colour.Hex(person.Eyes),
            ["Hair"] = Colour.Hex(person.Hair),
            ["Brow"] = Colour.Hex(person.Hair) * .62f,
            ["Lips"] = person.Lips == null ? skin * new Vector3(.82f, .58f, .56f) : Colour.Hex(person.Lips),
        };
        foreach (var worn in Outfit(person))
        foreach (var (slot, colour) in Wardrobe[worn.Id].Colours.Concat(worn.Colours))
            colours[slot] = Colour.Hex(colour);
        return colours;
    }
}
