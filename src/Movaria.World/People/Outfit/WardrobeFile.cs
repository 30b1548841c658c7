/*
 * Loads the garment list and checks it entry by entry, stopping with an InvalidDataException at
 * the first entry that has no id, repeats an id or holds a colour that is not six hex digits.
 */
using System.Text.RegularExpressions;
using Movaria.Engine.Content;

namespace Movaria.People.Outfit;

/// <summary>All that people can wear. A damaged piece is named when the file is read, not when somebody first puts it on.</summary>
public static partial class WardrobeFile
{
    private const string Address = "people/wardrobe";

    /// <summary>
    /// The # is optional: 1E5AA8 passes, while the short form #FFF fails.
    /// </summary>
    [GeneratedRegex("^#?[0-9A-Fa-f]{6}$")]
    private static partial Regex HexColour { get; }

    public static GarmentDesign[] Read(Assets assets)
    {
        var garments = assets.Read<GarmentDesign[]>(Address);
        var ids = new HashSet<string>();
        foreach (var (index, garment) in garments.Index())
        {
            // A null entry ends here too, so the checks below need no null test of their own.
            if (string.IsNullOrEmpty(garment?.Id))
                throw Damaged($"$[{index}]", "it has no id");
            if (!ids.Add(garment.Id))
                throw Damaged($"$[{index}].id", $"there is another \"{garment.Id}\"");
            foreach (var (slot, colour) in garment.Colours ?? throw Damaged($"$[{index}].colours", "it is null"))
                if (!HexColour.IsMatch(colour ?? ""))
                    throw Damaged($"$[{index}].colours.{slot}", $"\"{colour}\" is no colour such as #1E5AA8");
        }

        return garments;
    }

    private static InvalidDataException Damaged(string entry, string fault) => new($"{Address}.json, entry {entry}: {fault}.");
}
