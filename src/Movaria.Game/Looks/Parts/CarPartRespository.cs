using Movaria.Cars.Design;

namespace Movaria.Game.Looks.Parts;

/// <summary>All parts that can be mounted on any car.</summary>
public sealed class CarPartRespository
{
    public const string CARBON_FIBER = "_CarbonFiber";

    private readonly List<CarPartData> _carParts = [.. PartKind.All.SelectMany(PartsOf)];
    private readonly Dictionary<string, int> _indexes;

    public CarPartRespository() => _indexes = _carParts.Index().ToDictionary(part => part.Item.Id, part => part.Index);

    public IReadOnlyList<CarPartData> GetAllParts() => _carParts;

    public IEnumerable<CarPartData> GetAllPartsByType(CarPartType type) => _carParts.Where(part => part.PartType == type);

    public IEnumerable<CarPartData> GetAllPartsByAnchorIdAndType(string anchorId, CarPartType type) =>
        GetAllPartsByType(type).Where(part => part.AnchorId == anchorId);

    /// <summary>-1 for an unknown id.</summary>
    public int GetPartIndex(string? partId) => _indexes.GetValueOrDefault(partId ?? "", -1);

    public CarPartData? GetPartById(string? id) => GetPartIndex(id) is >= 0 and var index ? _carParts[index] : null;

    /// <summary>The places in the list of the parts that a car accepts. They hold for this run only: never save them.</summary>
    public int[] GetCompatibleIndexes(CarDesign car) => [.. _carParts.Index().Where(part => part.Item.Suits(car)).Select(part => part.Index)];

    public IEnumerable<CarPartData> GetFilteredPartsByAnchorId(string anchorName, IEnumerable<int> compatibleIndexes) =>
        compatibleIndexes.Select(index => _carParts[index]).Where(part => part.AnchorId == anchorName);

    private static IEnumerable<CarPartData> PartsOf(PartKind kind) =>
        [
            new(kind, null),
            .. kind.Variants.Select(variant => new CarPartData(kind, variant)),
            .. kind.AlsoInCarbon.Select(variant => new CarPartData(kind, variant, IsCarbon: true)),
        ];
}
