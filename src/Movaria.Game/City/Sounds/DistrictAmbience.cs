using Movaria.City.Plan;
using Movaria.Game.Audio;
using Movaria.Game.City;
using Movaria.Game.States;
using Movaria.Roads.Description;
using static Movaria.Game.Audio.AudioElementID;

namespace Movaria.Game.City.Sounds;

/// <summary>The murmur of the district that the camera is in; at a border one fades into the next.</summary>
internal sealed class DistrictAmbience : Component
{
    private const float CrossFade = 3,
        LookEveryMetres = 30;

    private Vector2? _lookedAt;
    private LandUse _use;
    private Guid _playing;

    public required CityPlan Plan { get; init; }

    public AudioElementID Current { get; private set; }

    protected override void OnFrame()
    {
        if (AudioManager.InstanceOrNull is not { } audio)
            return;

        var eye = CityMap.Instance.Eye;
        var place = new Vector2(eye.X, eye.Z);
        if (_lookedAt is not { } last || Vector2.Distance(last, place) > LookEveryMetres)
            (_lookedAt, _use) = (place, Plan.UseAt(place));

        var wanted = SoundOf(_use, LevelManager.InstanceOrNull?.GameStateConfiguration.DayTime ?? DayTime.Day);
        if (wanted == Current && (_playing == Guid.Empty || audio.IsPlaying(_playing)))
            return;

        audio.Stop(_playing, CrossFade);
        (Current, _playing) = (wanted, audio.Play(wanted, fadeIn: CrossFade, loop: true));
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
}
