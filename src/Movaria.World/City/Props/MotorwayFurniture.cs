using Movaria.City.Plan;
using Movaria.City.Signs;
using Movaria.Roads.Description;

namespace Movaria.City.Props;

/// <summary>Tall lamps between the carriageways, and boards before the exits.</summary>
internal static class MotorwayFurniture
{
    private const float LampSpacing = 36;

    /// <summary>So far daylight reaches into a tunnel.</summary>
    private const float TunnelMouth = 16;

    public static void Lamps(CityChunk chunk, RoadShape road, float from, float to)
    {
        if (road.Kind.Style != RoadStyle.Highway)
            return;
        for (var s = MathF.Ceiling(from / LampSpacing) * LampSpacing; s < to; s += LampSpacing)
        {
            if (road.IsInTunnel(s, margin: 6))
            {
                // The strips in its ceiling.
                foreach (var along in (float[])[s - LampSpacing / 4, s + LampSpacing / 4])
                {
                    var place = road.Place(along, road.Middle) + new Vector3(0, 4.6f, 0);
                    if (road.IsInTunnel(along, margin: -TunnelMouth))
                        chunk.Lamps.Add(new StreetLamp(place, Place.Cool * .55f, 18, IsInTunnel: true));
                }
                continue;
            }
            // Each carriageway lights itself; the masts of both stand back to back.
            var d = road.Direction(s);
            chunk.Lamp(road.Place(s, -1.4f) + new Vector3(0, .5f, 0), new Vector2(d.Y, -d.X), Place.Cool * 1.9f, range: 25);
        }
    }

    /// <summary>A gantry over the carriageway, before the exit it announces.</summary>
    public static void Board(CityChunk chunk, RoadShape ramp, CityPlan plan, SignAtlas signs)
    {
        if (
            ramp.Road.Name?.Contains("Exit") != true
            || plan.Roads.FirstOrDefault(road => road.Kind.Style == RoadStyle.Highway && road.Road.To == ramp.Road.From) is not { } highway
        )
            return;
        var s = highway.Length - 55;
        // On the ground it stands behind the guard rails, and spans the carriageway.
        var isOpen = highway.Kind.IsOpen;
        var right = highway.Kerb(1) + (isOpen ? 1.6f : .6f);
        var left = isOpen ? highway.Kerb(-1) - 1.4f : right - 9;
        var mesh = chunk.SolidBuilder;
        var frame = new Frame(highway.Place(s, 0), highway.Direction(s));
        mesh.Tint = new Vector3(.42f, .44f, .45f);
        mesh.Box("PaintedMetal", frame, new Vector3(right - .2f, -.5f, -.2f), new Vector3(right + .2f, 7.6f, .2f));
        if (isOpen)
            mesh.Box("PaintedMetal", frame, new Vector3(left - .2f, -.5f, -.2f), new Vector3(left + .2f, 7.6f, .2f));
        foreach (var y in new[] { 6.2f, 7.4f })
            mesh.Box("PaintedMetal", frame, new Vector3(left, y - .1f, -.12f), new Vector3(right, y + .1f, .12f), bottom: true);
        mesh.Box("PaintedMetal", frame, new Vector3(right - 7.7f, 5.45f, -.16f), new Vector3(right - .9f, 8.95f, -.1f), bottom: true);
        mesh.Tint = Vector3.One;
        mesh.Text("RoadSign", frame.At(right - 7.6f, 5.55f, -.18f), frame.At(right - 1, 5.55f, -.18f), 3.3f, signs.Find(ramp.Road.Name));
    }
}
