using Movaria.People.Face;
using Movaria.People.Figure;

namespace Movaria.People;

/// <summary>A piece somebody wears, with colours that differ from the design's.</summary>
public sealed record Worn(string Id)
{
    public Dictionary<string, string> Colours { get; init; } = [];

    /// <inheritdoc cref="Dye"/>
    public float Smoothness { get; init; }
}

/// <summary>Everything that makes up a person.</summary>
public sealed record CharacterRecord(string Name)
{
    public BodyType Body { get; init; }

    /// <summary>Metres.</summary>
    public float Height { get; init; } = 1.78f;
    public float Weight { get; init; }
    public float Muscle { get; init; } = .5f;
    public FaceShape Face { get; init; } = new();
    public string Skin { get; init; } = "#E0AC8A";
    public string Eyes { get; init; } = "#5A7E96";
    public string Hair { get; init; } = "#4A3222";
    public string? Lips { get; init; }
    public Worn[] Outfit { get; init; } = [];

    /// <summary>The same in no particular colours: all who are alike here share one mesh.</summary>
    public CharacterRecord Uncoloured() =>
        this with
        {
            Name = "",
            Skin = "",
            Eyes = "",
            Hair = "",
            Lips = null,
            Outfit = [.. Outfit.Select(worn => new Worn(worn.Id))],
        };
}
