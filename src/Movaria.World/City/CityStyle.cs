/*
 * Resolves a map's CityLook once into ready arrays of colours, house looks and tree numbers, which
 * are read while chunks are built. Colours picks the map's own list for a name, or else the usual
 * palette. Property names double as the keys a description may use, so renaming a Vector3[]
 * property changes what maps can say. No property is set after construction, and one style serves
 * chunks built side by side.
 */
using Movaria.City.Buildings;
using Movaria.Rendering.Materials;
using Movaria.Roads.Description;

namespace Movaria.City;

/// <summary>Colours, fronts and trees of one map's towns: what its description says, and else those of the first city.</summary>
internal sealed class CityStyle
{
    public static readonly CityStyle Usual = new(new CityLook());

    private readonly CityLook _look;

    public CityStyle(CityLook look)
    {
        _look = look;
        OldTown = Colours(nameof(OldTown), Palette.OldTown);
        Rows = Colours(nameof(Rows), Palette.Rows);
        Brick = Colours(nameof(Brick), Palette.Brick);
        Concrete = Colours(nameof(Concrete), Palette.Concrete);
        Stone = Colours(nameof(Stone), Palette.Stone);
        Glass = Colours(nameof(Glass), Palette.Glass);
        Suburb = Colours(nameof(Suburb), Palette.Suburb);
        Roof = Colours(nameof(Roof), Palette.Roof);
        RoofDark = Colours(nameof(RoofDark), Palette.RoofDark);
        Flats = Array.ConvertAll(look.Flats, name => Apartments.Looks[name]);
        Towers = Array.ConvertAll(look.Towers, name => Tower.Looks[name]);
        Trees = Array.ConvertAll(look.Trees, tree => (int)tree);
        Ornament = (int)look.Ornament;
        // Needs Trees and Ornament to be set already.
        AllTrees = [.. Trees, Ornament];
    }

    /// <summary>The names by which a description may change the colours.</summary>
    public static IEnumerable<string> ColourNames =>
        typeof(CityStyle).GetProperties().Where(property => property.PropertyType == typeof(Vector3[])).Select(property => property.Name);

    public Vector3[] OldTown { get; }
    public Vector3[] Rows { get; }
    public Vector3[] Brick { get; }
    public Vector3[] Concrete { get; }
    public Vector3[] Stone { get; }
    public Vector3[] Glass { get; }
    public Vector3[] Suburb { get; }
    public Vector3[] Roof { get; }
    public Vector3[] RoofDark { get; }

    public Apartments.Look[] Flats { get; }
    public Tower.Look[] Towers { get; }

    public HouseStyle Houses => _look.Houses;
    public bool HasSunshades => _look.Sunshades;
    public bool HasOutsideStairs => _look.OutsideStairs;
    public bool HasPotholes => _look.Potholes;

    /// <summary>
    /// The description must give two numbers, the fewest first.
    /// </summary>
    public (int Fewest, int Most) FlatStoreys => (_look.FlatStoreys[0], _look.FlatStoreys[1]);

    /// <summary>Numbers of tree models.</summary>
    public int[] Trees { get; }
    public int Ornament { get; }
    public int[] AllTrees { get; }

    /// <summary>
    /// Upper and lower case count as equal. With no match, FirstOrDefault gives an empty pair whose
    /// Value is null, which leads to the usual colours. Own colours are hexadecimal text without a
    /// leading #, such as ff8000; other text makes the conversion throw.
    /// </summary>
    private Vector3[] Colours(string name, Vector3[] usual) =>
        _look.Colours.FirstOrDefault(colours => colours.Key.Equals(name, StringComparison.OrdinalIgnoreCase)).Value is { } own
            ? Array.ConvertAll(own, hex => Colour.Hex(Convert.ToInt32(hex, 16)))
            : usual;
}
