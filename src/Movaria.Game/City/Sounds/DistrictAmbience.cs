using Movaria.City.Plan;
using Movaria.Game.Audio;
using Movaria.Game.States;
using Movaria.Roads.Description;
using static Movaria.Game.Audio.AudioElementID;

namespace Movaria.Game.City.Sounds;

/// <summary>The murmur of the district, or of the open country, that the camera is in; at a border one fades into the next.</summary>
internal sealed class DistrictAmbience : Component
{
    private const float CrossFade = 3,
        LookEveryMetres = 30,
        DistrictReach = 350,
        BesideMotorway = 60,
        SurfReach = 400;

    private (Vector2 Place, DayTime Time)? _lookedAt;
    private AudioElementID? _wanted;
    private Guid _playing;

    public required CityPlan Plan { get; init; }

    /// <summary>None in the open country when it rains: there the rain is all that is heard.</summary>
    public AudioElementID? Current { get; private set; }

    internal static AudioElementID? SoundAt(CityPlan plan, Vector2 place, DayTime time) =>
        plan.DistrictAt(place, DistrictReach) is { } district ? SoundOf(district.Use, time)
        : plan.IsByMotorway(place, BesideMotorway) ? SoundOfMotorway(time)
        : SoundOf(plan.Map.Land?.Cover ?? default, isByTheSea: plan.Map.Sea?.Inland(place) < SurfReach, time);

    protected override void OnFrame()
    {
        if (AudioManager.InstanceOrNull is not { } audio)
            return;

        var eye = CityMap.Instance.Eye;
        var place = new Vector2(eye.X, eye.Z);
        var time = LevelManager.InstanceOrNull?.GameStateConfiguration.DayTime ?? DayTime.Day;
        if (_lookedAt is not { } last || last.Time != time || Vector2.Distance(last.Place, place) > LookEveryMetres)
            (_lookedAt, _wanted) = ((place, time), SoundAt(Plan, place, time));
        if (_wanted == Current && (_playing == Guid.Empty || audio.IsPlaying(_playing)))
            return;

        audio.Stop(_playing, CrossFade);
        (Current, _playing) = (_wanted, _wanted is { } sound ? audio.Play(sound, manner: new() { FadeIn = CrossFade, Loop = true }) : Guid.Empty);
    }

    protected override void OnDestroyed() => AudioManager.InstanceOrNull?.Stop(_playing);

    // No bird sings at night or in the rain.
    private static AudioElementID SoundOf(LandUse use, DayTime time) =>
        (use, time) switch
        {
            (LandUse.Industrial, _) => _05IndustrialDay,
            (LandUse.Harbour or LandUse.Water, DayTime.Night) => _10SeasideNight,
            (LandUse.Harbour or LandUse.Water, _) => _06OutsideUSA_CityDocksAmbiance,
            (LandUse.Park or LandUse.Suburb, DayTime.Night) => forest_night,
            (_, DayTime.Night or DayTime.Rain) => _01CityNight,
            (LandUse.Park or LandUse.Mall, _) => _07ForestDay,
            (LandUse.Suburb or LandUse.Rows, _) => _03CityParkDay_ResidentialDay,
            (LandUse.OldTown or LandUse.Plaza, _) => Town_1,
            (LandUse.Business, _) => city_loop_4,
            _ => _02CityDay,
        };

    private static AudioElementID SoundOfMotorway(DayTime time) =>
        time switch
        {
            DayTime.Night => Highway_Traffic_1,
            DayTime.Rain => Highway_Traffic_2,
            _ => Highway_Traffic_3,
        };

    // The barer the land, the fewer birds and the more wind.
    private static AudioElementID? SoundOf(LandCover cover, bool isByTheSea, DayTime time) =>
        (cover, time) switch
        {
            (LandCover.Quay, not DayTime.Night) => _06OutsideUSA_CityDocksAmbiance,
            (_, DayTime.Night or DayTime.Rain) when isByTheSea => _10SeasideNight,
            _ when isByTheSea => _09SeasideDay,
            (_, DayTime.Night) => forest_night,
            (_, DayTime.Rain) => null,
            (LandCover.Birches or LandCover.Autumn, _) => forest_1,
            (LandCover.Meadow, _) => forest_2,
            (LandCover.Fields, _) => forest_3,
            (LandCover.Alpine or LandCover.Coast, _) => forest_4,
            _ => forest_5,
        };
}
