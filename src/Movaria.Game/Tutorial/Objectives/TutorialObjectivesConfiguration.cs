using System.Text.Json.Serialization;

namespace Movaria.Game.Tutorial.Objectives;

[JsonConverter(typeof(JsonStringEnumConverter<TutorialObjectiveType>))]
public enum TutorialObjectiveType
{
    None,
    Reverse,
    Seatbelt,
    Blinkers,
    TrafficLight,
    Parking,
}

/// <param name="RewardAmount">Money.</param>
public readonly record struct ObjectiveData(TutorialObjectiveType ObjectiveType, int RewardAmount);

/// <summary>What each objective of the first drive pays.</summary>
public sealed record TutorialObjectivesConfiguration
{
    public ObjectiveData[] ObjectivesData { get; init; } = [];

    public ObjectiveData GetObjectiveData(TutorialObjectiveType objectiveType)
    {
        foreach (var data in ObjectivesData)
        {
            if (data.ObjectiveType == objectiveType)
                return data;
        }

        GameHost.Current.Log.Error($"Objective data not found for type: {objectiveType}");
        return default;
    }
}
