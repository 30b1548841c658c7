using Movaria.City;
using Movaria.Game.Audio;
using Movaria.Game.Audio.Places;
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

        foreach (var place in city.Places.LoudPlaces)
        {
            var (sounds, curve) = SoundOf(place.Kind);
            Place(root, place.Kind.ToString(), place.Position)
                .Add(
                    new PlayAudioSource
                    {
                        AudioSources = sounds,
                        Loop = true,
                        Curve = curve,
                    }
                );
        }
    }

    internal static (AudioElementID[] Sounds, DistanceCurve Curve) SoundOf(LoudPlaceKind kind) =>
        kind switch
        {
            LoudPlaceKind.Roadworks => ([Jackhammer], new(15, 200)),
            LoudPlaceKind.Church => ([ChurchBell], new(70, 900)),
            LoudPlaceKind.Stands => ([Audience], new(40, 350)),
            LoudPlaceKind.Fair => ([Carnaval], new(120, 700)),
            LoudPlaceKind.WindTurbine => ([Wind_Turbine], new(150, 800)),
            _ => ([Roadworks_1, Roadworks_2, Roadworks_3], new(12, 180)),
        };

    private static SceneObject Place(SceneObject root, string name, Vector3 position)
    {
        var place = root.AddChild(name);
        place.Transform.Position = position;
        return place;
    }
}
