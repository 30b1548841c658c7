using System.Text;
using System.Text.Json.Nodes;
using Movaria.Cars.Design;
using Movaria.Game.Cars;
using Movaria.Game.Cars.Ownership;
using Movaria.Game.Cars.Performance;
using Movaria.Game.Livery.Documents;
using Movaria.Game.Looks.Paint;
using Movaria.Game.Looks.Parts;
using Movaria.Game.Multiplayer.Vehicles;
using Movaria.Game.Saving.Storage;

namespace Movaria.Game.Multiplayer.CarSales.Payload;

/// <summary>
/// Reads what another player's game says about a car. Nothing goes into the player's records that one of his own cars
/// couldn't have: parts that fit, tiers that exist, numbers within their range. What can't be read at all throws.
/// </summary>
internal sealed class SoldCarReader(CarPartRespository parts, CarRigs rigs, Log log)
{
    /// <param name="id">Under which the look will be saved.</param>
    public TuningData Look(string json, string id, CarDesign car)
    {
        var sent = Read<TuningData>(json);
        var look = new TuningData(id) { PlateData = { PlateString = CarAppearance.Printable(sent.PlateData.PlateString) } };
        foreach (var definition in sent.CarPartCollection.GetCarParts())
        {
            if (parts.GetPartById(definition.Id) is { } part && part.Suits(car) && !IsTaken(part.AnchorId))
                look.CarPartCollection.AddPart(new CarPartDefinition(definition) { Config = part.Data.Config });
        }

        foreach (var surface in PaintSurfaces.Of(car))
        {
            surface.Load(OnlyKnown(sent.PaintData.CarPartsColors.Find(paint => paint.AnchorName == surface.Anchor), surface), log);
            look.PaintData.CarPartsColors.Add(surface.ToStored());
        }

        return look;

        bool IsTaken(string anchor) => look.CarPartCollection.GetCarParts().Exists(mounted => parts.GetPartById(mounted.Id)!.AnchorId == anchor);
    }

    public PerformanceData Upgrades(string json, string id, CarDesign car) => new(id) { PerformanceSaveData = Rig(json, car).ToRecord() };

    /// <summary>Takes the record of a car, or the part of it that has the figures. Without any, the car is as it left the factory.</summary>
    public CarRig Rig(string json, CarDesign car)
    {
        var rig = rigs.Build(car);
        if (json is not { Length: > 0 })
            return rig;

        const string container = nameof(CarPerformanceSaveData.CarPerformanceContainer);
        var members = Parse(json);
        bool isWhole = members.ContainsKey(nameof(PerformanceData.PerformanceSaveData));
        if (!isWhole && !members.ContainsKey(container))
            throw new InvalidDataException("Performance payload must contain PerformanceSaveData or CarPerformanceContainer.");

        var record = isWhole ? members[nameof(PerformanceData.PerformanceSaveData)] as JsonObject : members;
        if (record?[container] is not JsonObject)
            throw new InvalidDataException($"{(isWhole ? "PerformanceData" : "CarPerformanceSaveData")} payload is missing {container}.");

        rig.ApplyData(((CarPerformanceSaveData)Json.Read(record, typeof(CarPerformanceSaveData))).CarPerformanceContainer);
        rig.ApplyCarUpgrades();
        return rig;
    }

    public static SuspensionTuningState Suspension(string json) => Read<SuspensionTuningState>(json);

    public string? Livery(string json) => LiverySaveData.FromJson(json, log)?.ToJson();

    private static CarPartColor OnlyKnown(CarPartColor paint, ColoredBodyPart surface) =>
        new()
        {
            AnchorName = surface.Anchor,
            FloatProperties = [.. (paint.FloatProperties ?? []).Where(property => surface.GetFloatProperty(property.PropertyName) is not null)],
            ColorProperties = [.. (paint.ColorProperties ?? []).Where(property => surface.GetColorProperty(property.PropertyName) is not null)],
        };

    private static T Read<T>(string json) => (T)Json.Read(Parse(json), typeof(T));

    private static JsonObject Parse(string json)
    {
        var members = Json.Read<JsonObject>(Encoding.UTF8.GetBytes(json));
        RecordFormat.DropNulls(members);
        return members;
    }
}
