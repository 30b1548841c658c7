using Movaria.Game.Cars;
using Movaria.Game.Lessons.Career;
using Movaria.Game.Lessons.Catalogue;
using Movaria.Game.Menus;
using Movaria.Game.States;

namespace Movaria.Game.Lessons;

public static class MissionUtils
{
    /// <summary>The running lesson.</summary>
    public static MissionConfiguration? GetMissionConfigFromCurrentGameState() =>
        LevelManager.InstanceOrNull is { } level ? GetMissionConfig(level.GameStateConfiguration.Journey) : null;

    /// <summary>Whether the running lesson is one.</summary>
    public static bool IsExam => GetMissionConfigFromCurrentGameState() is { IsExam: true };

    public static MissionConfiguration? GetMissionConfig(Journey journey) =>
        ProgressionMissionManager.InstanceOrNull?.GetMissionConfiguration(journey.VehicleType, journey.MapName, journey.MissionIndex);

    /// <summary>Whether the player has ever passed that lesson.</summary>
    public static bool IsPassed(Journey journey) =>
        GetMissionConfig(journey) is { } lesson && ProgressionMissionManager.Instance.HasMissionInfo(journey.VehicleType, journey.MapName, lesson.Id);

    /// <summary>The car that a lesson lends until it has been passed once.</summary>
    public static TestDriveCarData? GetLentCar(Journey journey) => IsPassed(journey) ? null : GetMissionConfig(journey)?.TestDriveCarData;

    /// <summary>The category of car that the lesson asks for.</summary>
    public static CarCategory GetCarCategory(Journey journey) =>
        GetMissionConfig(journey) is { RequiredCarCategory: not CarCategory.Default and var required } ? required : journey.VehicleType.ToCategory();

    /// <summary>As <see cref="Departure.SelectedCarLacks"/>. Where the lesson brings a car, the player's own needn't suit.</summary>
    public static string? SelectedCarLacks(Journey lesson) =>
        lesson.GivenCar != "" || GetLentCar(lesson) is not null ? null : Departure.SelectedCarLacks(lesson.MapName, GetCarCategory(lesson));

    /// <summary>
    /// The frame around a box in the world, in the units of a canvas whose origin is its middle: for a mission that marks its target
    /// on the screen. Lessons show it on the road.
    /// </summary>
    /// <param name="toViewport">From the world to (0, 0) at the bottom left of the picture and (1, 1) at the top right.</param>
    public static (Vector2 Corner, Vector2 Size) ToScreenSpace(
        Pose pose,
        Vector3 centre,
        Vector3 extents,
        Func<Vector3, Vector2> toViewport,
        Vector2 canvas,
        Vector2 minSize,
        Vector2 maxSize,
        Padding padding = default
    )
    {
        Vector2 low = new(float.MaxValue),
            high = new(float.MinValue);
        for (int corner = 0; corner < 8; corner++)
        {
            var side = new Vector3((corner & 1) * 2 - 1, (corner & 2) - 1, (corner & 4) / 2 - 1);
            var point = toViewport(pose.ToWorld(centre + extents * side));
            (low, high) = (Vector2.Min(low, point), Vector2.Max(high, point));
        }

        var size = Vector2.Clamp((high - low) * canvas, minSize, maxSize);
        var at = Vector2.Max(toViewport(pose.ToWorld(centre)) * canvas, canvas * new Vector2(0.5f, 0.55f)) - canvas / 2;
        return (at - new Vector2(padding.Left, padding.Bottom), size + new Vector2(padding.Left + padding.Right, padding.Bottom + padding.Top));
    }
}

public readonly record struct Padding(int Top, int Bottom, int Left, int Right);
