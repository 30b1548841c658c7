/*
 * Turns a seed into a character record by drawing build, hair, clothes and colours from fixed
 * lists. One generator seeded from the number makes all the draws, so the same seed and wardrobe
 * give the same person again. Draws happen in written order, also inside the record's initializer,
 * so adding, removing or moving one changes what the later ones yield.
 */
using Movaria.People.Face;
using Movaria.People.Figure;
using Movaria.People.Outfit;

namespace Movaria.People;

/// <summary>Invents people for the street, dressed as people dress: few strong colours among quiet ones.</summary>
public static class Passersby
{
    internal static readonly string[] Skins = ["#E0AB8E", "#D39A7B", "#C98F6C", "#B57A56", "#93603F", "#71442D", "#5E3826"];
    internal static readonly string[] Hairs = ["#2B2322", "#3A2820", "#4A2F1C", "#6B4426", "#A8763C", "#C79A5B", "#8C8A86", "#9A4B22"];
    private static readonly string[] Eyes = ["#4F7C94", "#5B3A1E", "#3A2417", "#5F8A5A", "#6B7F86"];
    internal static readonly string[] Quiet = ["#E9E5DB", "#23262E", "#3C4654", "#7B8087", "#B7AB95", "#5A6350", "#2F4858", "#D8CDBB"];
    private static readonly string[] Strong = ["#C8452F", "#E0A32E", "#2E7F8C", "#3B6FB0", "#7A3E58", "#4E8A57", "#E07B5A"];
    private static readonly FaceShape[] Faces =
    [
        new(),
        new()
        {
            Jaw = .6f,
            Chin = .5f,
            Nose = .4f,
        },
        new()
        {
            Jaw = -.6f,
            Nose = -.5f,
            Lips = .3f,
        },
        new()
        {
            Jaw = .2f,
            Chin = -.5f,
            Nose = .6f,
            Brows = .5f,
        },
        new()
        {
            Jaw = -.3f,
            Chin = .6f,
            Lips = .6f,
            Nose = .2f,
        },
    ];
    /// <summary>
    /// Serves all bottoms whose id does not start with "skirt", so chinos and leggings draw from it
    /// too.
    /// </summary>
    internal static readonly string[] Denim = ["#35506E", "#23262E", "#4F6A86", "#1F2C3D", "#8C7B62", "#5A5F55"];

    public static CharacterRecord Invent(int seed, IReadOnlyDictionary<string, GarmentDesign> wardrobe)
    {
        var dice = new Random(seed * 7919 + 17);
        string Any(string[] from) => from[dice.Next(from.Length)];
        var female = dice.Next(2) == 0;
        // The crop stands twice in the second list, which gives it two chances in six.
        var hair = female
            ? Any(["hair-bob", "hair-long", "hair-waves", "hair-ponytail", "hair-bun", "hair-curly"])
            : Any(["hair-crop", "hair-quiff", "hair-sidepart", "hair-buzz", "hair-curly", "hair-crop"]);
        var top = Any(
            female
                ? ["tee-vee", "tee-crew", "sweater", "turtleneck", "hoodie", "shirt", "bomber"]
                : ["tee-crew", "hoodie", "shirt", "polo", "overshirt", "sweater", "bomber", "zip-hoodie"]
        );
        var bottom = Any(female ? ["jeans-slim", "jeans", "skirt-pleated", "skirt-mini", "leggings"] : ["jeans", "chinos", "jeans-slim", "cargo"]);
        var jacket = dice.Next(3) == 0 ? Any(["denim-jacket", "blazer", "open-hoodie"]) : null;
        // About one in three wears a jacket, and then a tee replaces the top drawn above.
        if (jacket != null)
            top = female ? "tee-vee" : "tee-crew";
        var main = dice.NextDouble() < .45 ? Any(Strong) : Any(Quiet);
        // The top's id must be in the wardrobe, or this lookup throws. Without cuffs the trim
        // takes the main colour and the second draw is skipped; with cuffs, half the people draw a
        // quiet trim.
        var trim = wardrobe[top].Cuffs && dice.Next(2) == 0 ? Any(Quiet) : main;
        // Heights start at 1.60 for women and 1.72 for men and spread over .18. Only men draw for
        // a beard, and one in three gets one.
        return new CharacterRecord($"Passer-by {seed}")
        {
            Body = female ? BodyType.Female : BodyType.Male,
            Height = (female ? 1.60f : 1.72f) + (float)dice.NextDouble() * .18f,
            Skin = Any(Skins),
            Hair = Any(Hairs),
            Eyes = Any(Eyes),
            Face = Faces[dice.Next(Faces.Length)],
            Outfit =
            [
                new Worn(hair),
                .. female || dice.Next(3) > 0 ? Array.Empty<Worn>() : [new Worn(Any(["beard-stubble", "beard-full", "moustache"]))],
                new Worn(top)
                {
                    Colours = new() { ["Top"] = main, ["TopTrim"] = trim },
                },
                .. jacket == null ? Array.Empty<Worn>() : [new Worn(jacket)],
                new Worn(bottom) { Colours = new() { ["Bottom"] = bottom.StartsWith("skirt") ? Any(Quiet) : Any(Denim) } },
                new Worn(Any(["sneakers", "chelsea", "runners", "boots", "hightops", "loafers"])),
            ],
        };
    }
}
