/*
 * Turns the saved state of a car into candidates for pricing. Extract joins parts, paints, body
 * kit, plate, livery layers and performance upgrades in that order. What matches the factory's
 * data stays in the list as skipped, with a reason, so that a caller can still report it;
 * ExtractCustomizationPriceIds filters those out and returns bare ids. Without factory data there
 * is nothing to match, and everything found is priced.
 */
using System.Text.Json;
using Movaria.Game.Cars;
using Movaria.Game.Cars.Ownership;
using Movaria.Game.Livery.Documents;
using static Movaria.Game.Garage.Resale.MultiplayerCarSalePriceCandidate;

namespace Movaria.Game.Garage.Resale;

/// <summary>Which price ids the saved looks and upgrades of a car stand for. An id that occurs twice was paid for twice.</summary>
public static class CustomizationPrices
{
    /// <summary>The one price of any plate.</summary>
    public const string LicensePlateItemId = "License_Plate";

    /// <summary>
    /// EqualColours bounds a squared distance, so colours may lie about 0.00001 apart: a single
    /// channel that is off by 0.000005 gives 2.5e-11 and is equal, one that is off by 0.00002 gives
    /// 4e-10 and is not.
    /// </summary>
    private const float EqualColours = 9.99999944e-11f,
        Tolerance = 0.000001f;

    /// <summary>The ids alone, of a car about whose factory nothing is known.</summary>
    public static IEnumerable<string> ExtractCustomizationPriceIds(
        string? baseCarId,
        string? variationId,
        TuningData? tuningData,
        string? selectedBodyKit,
        string? liveryJson,
        PerformanceData? performanceData,
        Log log
    ) => ExtractCustomizationPriceIds(baseCarId, variationId, variationId, tuningData, null, selectedBodyKit, liveryJson, performanceData, log);

    /// <summary>The ids alone, without those of what the factory has put on.</summary>
    public static IEnumerable<string> ExtractCustomizationPriceIds(
        string? baseCarId,
        string? factoryVariationId,
        string? activeVariationId,
        TuningData? tuningData,
        TuningData? factoryTuningData,
        string? selectedBodyKit,
        string? liveryJson,
        PerformanceData? performanceData,
        Log log
    ) =>
        Extract(baseCarId, factoryVariationId, activeVariationId, tuningData, factoryTuningData, selectedBodyKit, liveryJson, performanceData, log)
            .Where(candidate => candidate.HasPriceData && !string.IsNullOrWhiteSpace(candidate.Id))
            .Select(candidate => candidate.Id);

    /// <summary>Those that are still to be priced have a price of 0.</summary>
    internal static IEnumerable<MultiplayerCarSalePriceCandidate> Extract(
        string? baseCarId,
        string? factoryVariationId,
        string? activeVariationId,
        TuningData? tuningData,
        TuningData? factoryTuningData,
        string? selectedBodyKit,
        string? liveryJson,
        PerformanceData? performanceData,
        Log log,
        string? factoryLiveryJson = null
    ) =>
        [
            .. PartsOf(tuningData, factoryTuningData),
            .. PaintsOf(tuningData, factoryTuningData),
            .. ResolveBodyKitPriceId(baseCarId, factoryVariationId, activeVariationId, selectedBodyKit) is { } kit ? [Priced("BodyKit", kit)] : None,
            .. PlateOf(tuningData, factoryTuningData),
            .. LayersOf(liveryJson, factoryLiveryJson, log),
            .. PerformancePrices.Extract(baseCarId, performanceData).Select(id => Priced("Performance", id)),
        ];

    /// <summary>The kit that the car wears, or else the one that is chosen for it.</summary>
    internal static string? ResolveBodyKitPriceId(string? baseCarId, string? factoryVariationId, string? activeVariationId, string? selectedBodyKit)
    {
        // At most one kit is priced. If the car wears K1 while K2 is chosen for it, K1 counts; if
        // it wears only its base variation, K2 does.
        return IsCustom(activeVariationId) ? activeVariationId
            : IsCustom(selectedBodyKit) ? selectedBodyKit
            : null;

        // The base car and the factory's variation came with the car and are no purchase. The
        // shorter overload passes one variation as both factory and active, so there only the
        // selected kit can count.
        bool IsCustom(string? variation) => !string.IsNullOrWhiteSpace(variation) && variation != baseCarId && variation != factoryVariationId;
    }

    private static MultiplayerCarSalePriceCandidate[] None => [];

    private static IEnumerable<MultiplayerCarSalePriceCandidate> PartsOf(TuningData? looks, TuningData? factory)
    {
        var known = factory?.CarPartCollection?.GetCarParts() ?? [];
        // A part matches only if id, material index and config all agree, so a factory part with
        // another config is priced. One factory part covers all saved parts equal to it, unlike a
        // livery layer, which covers just one.
        return (looks?.CarPartCollection?.GetCarParts() ?? [])
            .Where(part => !string.IsNullOrWhiteSpace(part?.Id))
            .Select(part =>
                known.Exists(other => (other.Id, other.MaterialIndex, other.Config) == (part.Id, part.MaterialIndex, part.Config))
                    ? Skipped("VisualPart", part.Id, "Matches factory visual part")
                    : Priced("VisualPart", part.Id)
            );
    }

    /// <summary>Paint is paid by the surface.</summary>
    private static IEnumerable<MultiplayerCarSalePriceCandidate> PaintsOf(TuningData? looks, TuningData? factory)
    {
        var known = factory?.PaintData?.CarPartsColors ?? [];
        // The price id is the surface's name, so a surface costs the same whatever its colour and
        // however many of its properties were changed.
        return (looks?.PaintData?.CarPartsColors ?? [])
            .Where(paint => !string.IsNullOrWhiteSpace(paint.AnchorName))
            .Select(paint =>
                IsFactoryPaint(paint, known) ? Skipped("Paint", paint.AnchorName, "Matches factory paint") : Priced("Paint", paint.AnchorName)
            );
    }

    private static bool IsFactoryPaint(CarPartColor paint, List<CarPartColor> factory)
    {
        // The first factory paint of the same surface is the one compared. Colour, float
        // properties and colour properties must all match; a single difference makes the whole
        // paint a priced one.
        int index = factory.FindIndex(other => other.AnchorName == paint.AnchorName);
        return index >= 0
            && AreEqual(paint.Color, factory[index].Color)
            && Match(paint.FloatProperties, factory[index].FloatProperties, AreEqual)
            && Match(paint.ColorProperties, factory[index].ColorProperties, AreEqual);

        // Two missing lists match, but a missing and an empty one don't. The counts are compared
        // first because Zip stops at the shorter list and would overlook the rest. Properties are
        // paired by position, so the same ones in another order count as different.
        static bool Match<T>(IReadOnlyList<MaterialProperty<T>>? ones, IReadOnlyList<MaterialProperty<T>>? others, Func<T, T, bool> areEqual)
            where T : struct =>
            ones is null || others is null
                ? ones == others
                : ones.Count == others.Count
                    && ones.Zip(others)
                        .All(pair => pair.First.PropertyName == pair.Second.PropertyName && areEqual(pair.First.Value, pair.Second.Value));
    }

    private static bool AreEqual(StoredColor one, StoredColor other) =>
        new Vector4(one.R - other.R, one.G - other.G, one.B - other.B, one.A - other.A).LengthSquared() < EqualColours;

    /// <summary>
    /// The tolerance grows with the values: near 100 they may differ by just under 0.0001. The tiny
    /// lower bound is for zeros, because two of them differ by 0, and 0 is not less than 0.
    /// </summary>
    private static bool AreEqual(float one, float other) =>
        MathF.Abs(one - other) < MathF.Max(Tolerance * MathF.Max(MathF.Abs(one), MathF.Abs(other)), 8 * float.Epsilon);

    /// <summary>
    /// A blank plate yields nothing at all, while the factory's own text yields a skipped entry.
    /// The texts are compared exactly, so a change of case alone is priced.
    /// </summary>
    private static IEnumerable<MultiplayerCarSalePriceCandidate> PlateOf(TuningData? looks, TuningData? factory) =>
        looks?.PlateData?.PlateString is not { } plate || string.IsNullOrWhiteSpace(plate) ? None
        : plate == factory?.PlateData?.PlateString ? [Skipped("LicensePlate", LicensePlateItemId, "Matches factory license plate")]
        : [Priced("LicensePlate", LicensePlateItemId)];

    /// <summary>Who changes the factory's livery saves its layers with his own, and has paid only for those.</summary>
    private static IEnumerable<MultiplayerCarSalePriceCandidate> LayersOf(string? liveryJson, string? factoryLiveryJson, Log log)
    {
        // The list is used up as layers are matched: with a and b from the factory and a, a and c
        // saved, the first a is skipped, and the second a and c are priced. The query below is
        // lazy and changes this list, so its result must be enumerated only once, as Extract does;
        // a second pass would price the factory's layers.
        var factory = LayerIdsOf(factoryLiveryJson, log).ToList();
        return LayerIdsOf(liveryJson, log).Select(id => factory.Remove(id) ? Skipped("Livery", id, "Matches factory livery") : Priced("Livery", id));
    }

    private static IEnumerable<string> LayerIdsOf(string? liveryJson, Log log)
    {
        // Only the parsing happens inside this block. The query that is returned runs later, when
        // the caller enumerates it, so nothing that may throw a JsonException belongs in its
        // lambdas.
        try
        {
            // All text layers share one id, whatever they say. Missing layers and those without an
            // id drop out.
            return (LiverySaveData.FromJson(liveryJson, log)?.layers ?? [])
                .Select(layer => layer?.isText == true ? "Text Layer" : layer?.s)
                .OfType<string>()
                .Where(id => !string.IsNullOrWhiteSpace(id));
        }
        catch (JsonException)
        {
            // An unreadable livery adds no candidates, and the rest of the car is still listed. If
            // it is the factory's, every saved layer is priced.
            return [];
        }
    }
}
