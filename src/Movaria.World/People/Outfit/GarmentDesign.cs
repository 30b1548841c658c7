using System.Text.Json.Serialization;
using Movaria.People.Figure;

namespace Movaria.People.Outfit;

[JsonConverter(typeof(JsonStringEnumConverter<Category>))]
public enum Category
{
    Hair,
    Beard,
    Top,
    Jacket,
    Bottom,
    Shoes,
    Gloves,
    Hat,
}

[JsonConverter(typeof(JsonStringEnumConverter<Collar>))]
public enum Collar
{
    Crew,
    Vee,
    Shirt,
    High,
    Hood,
    Wide,
}

[JsonConverter(typeof(JsonStringEnumConverter<HatStyle>))]
public enum HatStyle
{
    Cap,
    Beanie,
    Helmet,
}

[JsonConverter(typeof(JsonStringEnumConverter<Front>))]
public enum Front
{
    Closed,
    Buttons,
    Zip,
    Open,
}

[JsonConverter(typeof(JsonStringEnumConverter<Fabric>))]
public enum Fabric
{
    Cotton,
    Knit,
    Denim,
    Smooth,
    Leather,
}

/// <summary>Something to wear, or a head of hair. Only the values of its category matter.</summary>
[JsonUnmappedMemberHandling(JsonUnmappedMemberHandling.Disallow)]
public sealed record GarmentDesign(string Id, Category Category)
{
    /// <summary>The material slot of its largest part.</summary>
    public string Slot =>
        Category switch
        {
            Category.Shoes => "Shoe",
            Category.Gloves => "Glove",
            Category.Beard => "Hair",
            _ => Category.ToString(),
        };

    /// <summary>Default colours by slot, such as "Top" and "TopTrim".</summary>
    public Dictionary<string, string> Colours { get; init; } = [];

    /// <summary>What it is made of.</summary>
    public Fabric Fabric { get; init; }

    public HairStyle Hair { get; init; }
    public HatStyle Hat { get; init; }

    /// <summary>Tops: 0 none, 1 to the wrist. Gloves: 1 covers the fingers.</summary>
    public float Sleeve { get; init; } = .42f;

    /// <summary>Tops: below the hips in metres. Beards: 0 moustache, then how full. Trousers and skirts: 1 reaches the ankle. Shoes: height of the shaft.</summary>
    public float Length { get; init; }

    /// <summary>0 tight, 1 wide.</summary>
    public float Loose { get; init; } = .4f;

    /// <summary>Thickness of the cloth over what is worn below, in metres.</summary>
    public float Thick { get; init; } = .008f;
    public Collar Collar { get; init; }
    public Front Front { get; init; }

    /// <summary>Knitted edges in the trim colour.</summary>
    public bool Cuffs { get; init; }

    /// <summary>A band of the trim colour across the chest or down the leg.</summary>
    public bool Stripe { get; init; }
    public bool Pockets { get; init; }

    /// <summary>Bottoms: a skirt that gets wider by this factor.</summary>
    public float Skirt { get; init; }

    /// <summary>Shoes: thickness of the sole.</summary>
    public float Sole { get; init; } = .022f;
}
