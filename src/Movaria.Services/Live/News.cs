using System.Text.Json.Nodes;

namespace Movaria.Services.Live;

/// <summary>A change of a watched value.</summary>
/// <param name="Path">Such as "friends/anna/timeupdated".</param>
/// <param name="Version">Grows with each change of the value; news may overtake each other. 0 for what isn't kept, such as messages.</param>
/// <param name="EndsFor">Not a value: this user or session may watch the path no longer, or nothing any more if it is empty.</param>
public sealed record News(string Path, JsonNode? Value, long Version, string? EndsFor = null);
