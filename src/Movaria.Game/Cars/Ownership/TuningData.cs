using System.Text.Json.Serialization;

namespace Movaria.Game.Cars.Ownership;

/// <summary>The looks of one car, as they are saved: parts, paint and plate.</summary>
public sealed class TuningData(string id)
{
    [JsonPropertyName("_id"), JsonPropertyOrder(-1)]
    public string Id { get; } = id;

    public CarPaintData PaintData = new();
    public CarPartCollection CarPartCollection = new();
    public CarPlateData PlateData = new();
}

public sealed class CarPlateData
{
    public string PlateString = "";
}

public interface ITuningDataProvider
{
    /// <summary>Answers with the stored object itself, or with null.</summary>
    void LoadData(string path, Action<TuningData?>? onComplete);

    bool SaveData(string path, TuningData tuningData);
}
