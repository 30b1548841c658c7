using Movaria.City;
using Movaria.Game.Audio.Places;
using Movaria.Roads.Description;
using Movaria.Sound.Spatial;
using static Movaria.Game.Audio.AudioElementID;

namespace Movaria.Game.City.Sounds;

/// <summary>Gives a map what is heard in it, from what its description says about its places.</summary>
internal static class MapSounds
{
    public static void Furnish(SceneObject root, GeneratedCity city)
    {
        root.Add(new DistrictAmbience { Plan = city.Plan });
        root.AddChild("Traffic").Add(new TrafficSounds());
        foreach (var zone in city.Places.Zones)
        {
            var place = Place(root, zone.Kind.ToString(), zone.Centre);
            place.Transform.LookAt(zone.Centre + zone.Heading);
            if (zone.Kind == ZoneKind.Tunnel)
                place.Add(new ReverbZone { Size = 2 * zone.HalfSize, CityReverbZone = zone.HasOpenSides });
            else if (city.Plan.ToRiver(new Vector2(zone.Centre.X, zone.Centre.Z)) < 0)
                place.Add(
                    new PlayAudioBox
                    {
                        AudioSources = [_11Lake],
                        Loop = true,
                        Size = 2 * zone.HalfSize,
                        FalloffDistance = 25,
                        BaseVolume = 0.6f,
                    }
                );
        }

        foreach (var works in city.Plan.Map.Districts.Where(district => district.Use == LandUse.Industrial))
        {
            Place(root, "Works", new Vector3(works.X, 0, works.Z))
                .Add(
                    new PlayAudioSource
                    {
                        AudioSources = [Roadworks_1, Roadworks_2, Roadworks_3],
                        Loop = true,
                        Curve = new DistanceCurve(12, 180),
                    }
                );
        }
    }

    private static SceneObject Place(SceneObject root, string name, Vector3 position)
    {
        var place = root.AddChild(name);
        place.Transform.Position = position;
        return place;
    }
}
