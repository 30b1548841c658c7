using System.Collections.Concurrent;
using Movaria.People.Clay;
using Movaria.People.Face;
using Movaria.People.Figure;
using Movaria.People.Meshes;
using Movaria.People.Outfit;
using Movaria.Rendering;
using Movaria.Rendering.Materials;
using Movaria.Rendering.Meshes;

namespace Movaria.People;

/// <summary>Makes people from records. Bodies and fitted garments are kept, so a second person in the same shirt is quick.</summary>
public sealed class PersonMaker
{
    private readonly ScratchPool _pool = new();
    private readonly ConcurrentDictionary<(BodyShape, FaceShape), BareBody> _bodies = new();
    private readonly ConcurrentDictionary<BareBody, Lazy<SkinnedMesh[]>> _skins = new();
    private readonly ConcurrentDictionary<(BareBody, string), Lazy<Fitted>> _fitted = new();

    public IReadOnlyDictionary<string, GarmentDesign> Wardrobe { get; }

    public PersonMaker(IEnumerable<GarmentDesign> wardrobe) => Wardrobe = wardrobe.ToDictionary(garment => garment.Id);

    /// <summary>Uses all cores by itself; build one person after the other.</summary>
    public CharacterModel Build(CharacterRecord person)
    {
        var (skin, pieces) = Prepare(person);
        var body = BodyOf(person, new FaceShape());
        var meshes = new SkinnedMesh[3];
        Parallel.Invoke(
            () => meshes[0] = Dress(skin[0], pieces, 0),
            () => meshes[1] = Dress(skin[1], pieces, 1),
            () => meshes[2] = new FarFigure(body, pieces.Select(p => (p.Design.Slot, p.Fit.Solid)).ToArray()).Build()
        );
        return Finish(person, pieces, meshes);
    }

    /// <summary>Makes the finest level only, ready to be drawn: for who is looked at from near by, and soon changes again.</summary>
    public CharacterModel BuildTryOn(CharacterRecord person)
    {
        var (skin, pieces) = Prepare(person);
        var model = Finish(person, pieces, Dress(skin[0], pieces, 0));
        model.Packed.MakeForms(_pool);
        return model;
    }

    /// <summary>Makes skin and clothes ahead: changing one of the garments then takes no longer than making that one.</summary>
    public (SkinnedMesh[] Skin, (GarmentDesign Design, Fitted Fit)[] Pieces) Prepare(CharacterRecord person)
    {
        (SkinnedMesh[], (GarmentDesign, Fitted)[]) parts = default;
        Parallel.Invoke(() => parts.Item1 = SkinsOf(person), () => parts.Item2 = Fit(person));
        return parts;
    }

    /// <summary>The bare body with its face, arms spread as it is modelled.</summary>
    public SkinnedMesh SkinOf(CharacterRecord person) => SkinsOf(person)[0];

    /// <summary>All that a person wears, without what isn't seen of it.</summary>
    public IEnumerable<MeshData> ClothesOf(CharacterRecord person)
    {
        var pieces = Fit(person);
        return pieces.Select(piece => Visible(piece, pieces, 0).Mesh);
    }

    /// <summary>Cuts what a person wears to size, and keeps it: the next one who wears it is quick to make.</summary>
    public (GarmentDesign Design, Fitted Fit)[] Fit(CharacterRecord person)
    {
        // Clothes do not depend on the face, so everybody of one build shares them.
        var body = BodyOf(person, new FaceShape());
        return [.. Outfit(person).Select(w => Wardrobe[w.Id]).AsParallel().AsOrdered().Select(d => (d, Fit(body, d)))];
    }

    /// <summary>A second request for a garment that is being cut already waits for the first.</summary>
    private Fitted Fit(BareBody body, GarmentDesign design) =>
        _fitted.GetOrAdd((body, design.Id), _ => new Lazy<Fitted>(() => new Tailor(body).Fit(design))).Value;

    private SkinnedMesh[] SkinsOf(CharacterRecord person) =>
        _skins.GetOrAdd(BodyOf(person, person.Face), body => new Lazy<SkinnedMesh[]>(body.Skin)).Value;

    private BareBody BodyOf(CharacterRecord person, FaceShape face)
    {
        var shape = new BodyShape(person.Body) { Weight = person.Weight, Muscle = person.Muscle };
        return _bodies.GetOrAdd((shape, face), k => new BareBody(k.Item1, k.Item2, _pool));
    }

    /// <summary>What is really put on: unknown pieces are ignored and the last of a kind wins.</summary>
    private IEnumerable<Worn> Outfit(CharacterRecord person) =>
        person.Outfit.Where(w => Wardrobe.ContainsKey(w.Id)).GroupBy(w => Wardrobe[w.Id].Category).Select(same => same.Last());

    private CharacterModel Finish(CharacterRecord person, (GarmentDesign Design, Fitted Fit)[] pieces, params SkinnedMesh[] levels) =>
        new(BodyOf(person, new FaceShape()).Plan.Skeleton, levels, DyesOf(person), person.Height / (person.Body == BodyType.Male ? 1.81f : 1.735f))
        {
            Fabrics = pieces
                .Where(p => p.Design.Category is not (Category.Hair or Category.Beard))
                .SelectMany(p => p.Design.Colours.Keys.Select(slot => (slot, p.Design.Fabric)))
                .ToDictionary(f => f.slot, f => f.Fabric),
        };

    /// <summary>Puts skin and garments together and leaves out what nobody can see.</summary>
    private static SkinnedMesh Dress(SkinnedMesh skin, (GarmentDesign Design, Fitted Fit)[] pieces, int level)
    {
        var bare = skin.Without(SolidsOf(pieces, Category.Top, Category.Jacket, Category.Bottom, Category.Shoes, Category.Gloves), DepthAt(level))
            .Without(SolidsOf(pieces, Category.Hair), .001f);
        return SkinnedMesh.Join([bare, .. pieces.Select(piece => Visible(piece, pieces, level))]);
    }

    /// <summary>A garment without what others hide of it.</summary>
    private static SkinnedMesh Visible((GarmentDesign Design, Fitted Fit) piece, (GarmentDesign Design, Fitted Fit)[] pieces, int level)
    {
        var (mesh, deep) = (piece.Fit.Levels[level], DepthAt(level));
        return piece.Design.Category switch
        {
            Category.Bottom => mesh.Without(SolidsOf(pieces, Category.Top, Category.Jacket), deep),
            Category.Top => mesh.Without(SolidsOf(pieces, Category.Jacket), deep),
            Category.Hair => mesh.Without(SolidsOf(pieces, Category.Hat), 0),
            // Trousers fall over boots, but hide nothing below their hem.
            Category.Shoes => mesh.Without([.. SolidsOf(pieces, Category.Bottom).Select(Raised)], -.014f),
            _ => mesh,
        };
    }

    private static Field Raised(Field solid) => new Formula(p => solid.At(p - new Vector3(0, .024f, 0)));

    // Coarse meshes cut corners, so more has to go.
    private static float DepthAt(int level) => level == 0 ? .0008f : -.003f;

    private static Field[] SolidsOf((GarmentDesign Design, Fitted Fit)[] pieces, params Category[] of) =>
        [.. pieces.Where(p => of.Contains(p.Design.Category)).Select(p => p.Fit.Solid)];

    /// <summary>By material slot.</summary>
    public Dictionary<string, Dye> DyesOf(CharacterRecord person)
    {
        Vector3 skin = Colour.Hex(person.Skin),
            hair = Colour.Hex(person.Hair),
            // Lipstick covers only half: it must suit every skin.
            lips = skin * new Vector3(.88f, .60f, .57f);
        var dyes = new Dictionary<string, Dye>
        {
            ["Skin"] = new(skin),
            ["Iris"] = new(Colour.Hex(person.Eyes)),
            ["Hair"] = new(hair),
            [HairFringe.Slot] = new(hair * .25f),
            ["Brow"] = new(hair * new Vector3(.60f, .50f, .42f)),
            ["Lips"] = new(person.Lips == null ? lips : Vector3.Lerp(lips, Colour.Hex(person.Lips), .5f)),
        };
        foreach (var worn in Outfit(person))
        foreach (var (slot, colour) in Wardrobe[worn.Id].Colours.Concat(worn.Colours))
            dyes[slot] = new(Colour.Hex(colour), worn.Smoothness);
        return dyes;
    }
}
