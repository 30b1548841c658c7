using Movaria.Game.Looks.Parts;

namespace Movaria.Game.Looks.Customize.Buttons;

/// <summary>The parts behind one tile, and which of them it stands for at the moment.</summary>
public sealed class CarPartDataUI(CarPartGroup group)
{
    public List<string> CarParts { get; } = [.. group.CarParts.Select(part => part.Id)];

    public int SelectedPartIndex { get; set; }

    public bool IsSelected { get; set; }

    public bool HasVariation => group.HasVariation;

    public string FirstPart => CarParts[0];

    /// <param name="index">Its place among them; -1 if it isn't there.</param>
    public bool HasPart(string partId, out int index) => (index = CarParts.IndexOf(partId)) >= 0;

    public CarPartData GetSelectedPart() => group.CarParts[SelectedPartIndex];
}
