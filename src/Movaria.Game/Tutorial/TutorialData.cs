using Movaria.Game.Cars.Ownership;
using Movaria.Game.Tutorial.Objectives;
using Movaria.Game.Tutorial.Panels;

namespace Movaria.Game.Tutorial;

/// <summary>What the first drive is driven in, and where.</summary>
public interface ITutorialData
{
    string TutorialCarId { get; }

    TuningDataContainer TutorialDataContainer { get; }

    string TutorialMapName { get; }
}

/// <summary>The file <c>content/tutorial/first-drive.json</c>: car, map, way and rewards of the first drive.</summary>
public sealed record TutorialData : ITutorialData
{
    public const string Address = "tutorial/first-drive";

    public required TuningDataContainer TutorialDataContainer { get; init; }

    public string TutorialCarId => TutorialDataContainer.BodyKitId is { Length: > 0 } kit ? kit : TutorialDataContainer.CarId;

    public string TutorialMapName { get; init; } = "Tutorial";

    /// <summary>The roads from the start to the bay.</summary>
    public required string[] Way { get; init; }

    /// <summary>In driving order.</summary>
    public TutorialPlace[] Checkpoints { get; init; } = [];

    /// <summary>Its lights turn red when the car comes along this road, from here on.</summary>
    public required TutorialPlace RedLight { get; init; }

    /// <summary>Where a learner who hasn't thought of something himself is told.</summary>
    public TutorialTip[] Tips { get; init; } = [];

    /// <summary>The marked bay next to this place is the end of the drive.</summary>
    public required TutorialPlace Bay { get; init; }

    /// <summary>Stands parked at the end of the way; empty for none.</summary>
    public string DreamCar { get; init; } = "";

    public TutorialObjectivesConfiguration Objectives { get; init; } = new();
}

/// <param name="Panel">ArrowControl stands for the tip on steering that suits the chosen controls.</param>
public sealed record TutorialTip(TutorialPlace Place, FirstTimeTutorialPopups Panel);

/// <summary>A place on the lane that runs the way the road is described.</summary>
/// <param name="Along">Metres from the beginning of the lane; past its end, straight on into the junction.</param>
public sealed record TutorialPlace(string Road, float Along);
