using System.ComponentModel.DataAnnotations;

namespace Movaria.Game.Progress;

/// <summary>A passed lesson, as it is saved.</summary>
/// <param name="MissionId">Its place among the lessons of its map and vehicle type, from 0.</param>
/// <param name="NumberOfStars">The best result so far.</param>
public record struct MissionInfo([property: Range(0, 1_000)] int MissionId, [property: Range(0, 3)] int NumberOfStars);
