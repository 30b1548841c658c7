using System.Text.Json.Serialization;

namespace Movaria.Roads.Description;

/// <summary>A place worth a picture. The first is on the map's card in the menus.</summary>
/// <param name="Eye">[x, height above the ground, z].</param>
/// <param name="To">What the camera looks at, likewise.</param>
/// <param name="Time">Day, Sunset, Night or Rain.</param>
/// <param name="Wide">Degrees from the lower to the upper edge.</param>
[JsonUnmappedMemberHandling(JsonUnmappedMemberHandling.Disallow)]
public sealed record MapView(string Name, float[] Eye, float[] To, string Time = "Day", float Wide = 55);
