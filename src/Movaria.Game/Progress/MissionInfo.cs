using System.ComponentModel.DataAnnotations;

namespace Movaria.Game.Progress;

/// <summary>A passed lesson, as it is saved.</summary>
/// <param name="MissionId">The number in the lesson's file.</param>
/// <param name="NumberOfStars">The best result so far.</param>
public record struct MissionInfo([property: Range(0, int.MaxValue)] int MissionId, [property: Range(0, 3)] int NumberOfStars);
