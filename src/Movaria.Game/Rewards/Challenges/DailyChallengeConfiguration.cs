using System.Text.Json.Serialization;
using Movaria.Game.Economy;
using Movaria.Game.Looks.Customize;
using Movaria.Game.Texts;

namespace Movaria.Game.Rewards.Challenges;

/// <summary>What a challenge counts, and in which unit its target is.</summary>
[JsonConverter(typeof(JsonStringEnumConverter))]
public enum DailyChallengeType
{
    None = 0,

    /// <summary>Frames.</summary>
    LogIntoGame = 1,

    /// <summary>Minutes, as all play times.</summary>
    PlayTime = 2,
    CompleteMissions = 3,

    /// <summary>Kilometres, as all distances.</summary>
    DriveDistance = 4,
    JoinMultiplayer = 5,
    CompeteInDragRace = 6,
    WinDragRace = 7,
    ChangeCarColor = 8,
    EarnMoney = 9,
    CompleteRaceTracks = 10,
    InviteFriend = 12,
    CustomizeCar = 13,
    DanceInMultiplayer = 15,
    ShowEmotesInMultiplayer = 16,
    CompleteMissionsOnMap = 17,
    PlayTimeMultiplayer = 18,
    DriveDistanceMultiplayer = 19,
    PlayTimeOnMap = 20,
}

/// <summary>A task that a day may bring. The remote configuration changes four of its members for the run.</summary>
public sealed class DailyChallengeConfiguration
{
    /// <summary>The id by which saves and the remote configuration know it.</summary>
    public required string Id { get; init; }

    public DailyChallengeType ChallengeType { get; init; }

    /// <summary>The key of the task: {0} is the target, {1} the map or the part of the car.</summary>
    public required string Text { get; init; }

    /// <summary>The place on the car that has to change, if only one counts.</summary>
    public string? AnchorId { get; init; }

    /// <summary>Where it has to be done, if only one map counts.</summary>
    public string? MapName { get; init; }

    public double Target { get; set; }

    public int RewardAmount { get; set; }

    public CurrencyType RewardType { get; set; }

    /// <summary>How often it is drawn, beside the others of its tier; 0 for never.</summary>
    public double Weight { get; set; } = 1;

    /// <summary>The number of its tier, from 1.</summary>
    [JsonIgnore]
    public int Tier { get; internal set; }

    [JsonIgnore]
    public Symbol Symbol =>
        ChallengeType switch
        {
            DailyChallengeType.LogIntoGame => Symbol.Power,
            DailyChallengeType.PlayTime or DailyChallengeType.PlayTimeMultiplayer => Symbol.TimerOutline,
            DailyChallengeType.PlayTimeOnMap => Symbol.Map,
            DailyChallengeType.CompleteMissions or DailyChallengeType.CompleteMissionsOnMap => Symbol.School,
            DailyChallengeType.DriveDistance or DailyChallengeType.DriveDistanceMultiplayer => Symbol.RoadVariant,
            DailyChallengeType.EarnMoney => Symbol.Cash,
            DailyChallengeType.CompleteRaceTracks or DailyChallengeType.CompeteInDragRace or DailyChallengeType.WinDragRace => Symbol.FlagCheckered,
            DailyChallengeType.ChangeCarColor => Symbol.Spray,
            DailyChallengeType.CustomizeCar => Symbol.Wrench,
            DailyChallengeType.JoinMultiplayer or DailyChallengeType.InviteFriend => Symbol.AccountMultiple,
            DailyChallengeType.DanceInMultiplayer or DailyChallengeType.ShowEmotesInMultiplayer => Symbol.HumanHandsup,
            _ => Symbol.Target,
        };

    public string Description(Strings strings) => strings.Get(Text, NumberFormatter.PrettyFormatValue((float)Target), Place(strings));

    private string Place(Strings strings) =>
        AnchorId is not null ? strings.Get(CustomizationAnchorsDisplayData.NameKeyOf(AnchorId))
        : MapName is not null ? strings.Get($"MAP_{MapName}")
        : "";
}
