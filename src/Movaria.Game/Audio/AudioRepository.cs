using Movaria.Game.Core;
using static Movaria.Game.Audio.AudioCategoryID;
using static Movaria.Game.Audio.AudioElementID;

namespace Movaria.Game.Audio;

/// <summary>The table of all sounds: the category of each id, and its file in <c>content/sounds</c>.</summary>
public sealed class AudioRepository() : Repository<AudioElement>(Table())
{
    private static readonly AudioElementValues Varied = new(1, 0.9f, 1.1f);

    public AudioElement? Get(AudioElementID id)
    {
        for (int i = GetSize() - 1; i >= 0; i--)
        {
            if (Get(i).Id == id)
                return Get(i);
        }

        return null;
    }

    public void Update(AudioElementID id, AudioElement element) => Update(id.ToString(), element);

    public void Remove(AudioElementID id) => Remove(id.ToString());

    public IReadOnlyList<AudioElement> GetByCategory(AudioCategoryID category) => [.. this.Where(element => element.AudioCategory == category)];

    // Made anew for each game: a language changes the files in it.
    private static AudioElement[] Table() =>
        [
            new(Garage_Music_Intro, MenuMusic, "interface/level-start"),
            new(Garage_Music_Loop, MenuMusic, "music/menu/garage-at-dusk"),
            new(Garage_Hip_Hop_Street, MenuMusic, "music/menu/concrete-floor"),
            new(UI_Menu_Music_1, MenuMusic, "music/menu/first-light-on-chrome"),
            new(UI_Menu_Music_2, MenuMusic, "music/menu/showroom-blue"),
            new(UI_Menu_Music_3, MenuMusic, "music/menu/slow-lane"),
            new(UI_Menu_Music_4, MenuMusic, "music/menu/paper-lanterns"),
            new(UI_Menu_Music_5, MenuMusic, "music/menu/open-roof"),
            new(UI_Menu_Music_6, MenuMusic, "music/menu/rain-on-the-skylight"),
            new(UI_Menu_Music_7, MenuMusic, "music/menu/tall-windows"),
            new(UI_Menu_Music_8, MenuMusic, "music/menu/late-checkout"),
            new(UI_Menu_XMas_Music_1, MenuMusic, "music/winter/first-snow"),
            new(UI_Menu_XMas_Music_2, MenuMusic, "music/winter/lights-on-the-square"),
            new(UI_Menu_XMas_Music_3, MenuMusic, "music/winter/sleigh-in-third-gear"),
            new(UI_Menu_XMas_Music_4, MenuMusic, "music/winter/home-by-midnight"),
            new(Radio1, RadioMusic, "music/afterglow/afterglow-ident"),
            new(Radio2, RadioMusic, "music/velvet/velvet-ident"),
            new(Radio3, RadioMusic, "music/gravel/gravel-ident"),
            new(Radio_1_Music_1, RadioMusic, "music/afterglow/glass-tunnel"),
            new(Radio_1_Music_2, RadioMusic, "music/afterglow/ultraviolet-coast"),
            new(Radio_1_Music_3, RadioMusic, "music/afterglow/static-hearts"),
            new(Radio_1_Music_4, RadioMusic, "music/afterglow/last-exit-before-dawn"),
            new(Radio_1_Music_5, RadioMusic, "music/afterglow/circuit-runner"),
            new(Radio_1_Music_6, RadioMusic, "music/afterglow/postcard-sky"),
            new(Radio_1_Music_7, RadioMusic, "music/afterglow/redline-horizon"),
            new(Radio_1_Music_8, RadioMusic, "music/afterglow/sodium-lights"),
            new(Radio_2_Music_1, RadioMusic, "music/velvet/butter-on-the-bassline"),
            new(Radio_2_Music_2, RadioMusic, "music/velvet/roller-rink-saturday"),
            new(Radio_2_Music_3, RadioMusic, "music/velvet/slow-honey"),
            new(Radio_2_Music_4, RadioMusic, "music/velvet/corner-shop-strut"),
            new(Radio_2_Music_5, RadioMusic, "music/velvet/good-news-red-car"),
            new(Radio_2_Music_6, RadioMusic, "music/velvet/midnight-laundry"),
            new(Radio_2_Music_7, RadioMusic, "music/velvet/sunday-boulevard"),
            new(Radio_2_Music_8, RadioMusic, "music/velvet/green-wave"),
            new(Radio_3_Music_1, RadioMusic, "music/gravel/dust-on-the-mirror"),
            new(Radio_3_Music_2, RadioMusic, "music/gravel/paper-maps"),
            new(Radio_3_Music_3, RadioMusic, "music/gravel/thunderhead"),
            new(Radio_3_Music_4, RadioMusic, "music/gravel/half-a-tank"),
            new(Radio_3_Music_5, RadioMusic, "music/gravel/postcards-from-the-coast"),
            new(Radio_3_Music_6, RadioMusic, "music/gravel/ninety-miles-of-morning"),
            new(Radio_3_Music_7, RadioMusic, "music/gravel/cattle-grid"),
            new(Radio_3_Music_8, RadioMusic, "music/gravel/spare-wheel-blues"),
            new(Radio_3_Music_9, RadioMusic, "music/gravel/county-line"),
            new(Radio_XMas_Music1, RadioMusic, "music/winter/first-snow"),
            new(Radio_XMas_Music2, RadioMusic, "music/winter/lights-on-the-square"),
            new(Radio_XMas_Music3, RadioMusic, "music/winter/sleigh-in-third-gear"),
            new(Radio_XMas_Music4, RadioMusic, "music/winter/home-by-midnight"),
            new(_01CityNight, Ambient, "city/city-night"),
            new(_02CityDay, Ambient, "city/city-day"),
            new(_03CityParkDay_ResidentialDay, Ambient, "places/residential"),
            new(_05IndustrialDay, Ambient, "places/industry"),
            new(_06OutsideUSA_CityDocksAmbiance, Ambient, "places/docks"),
            new(_07ForestDay, Ambient, "places/forest-1"),
            new(_09SeasideDay, Ambient, "places/seaside-day"),
            new(_10SeasideNight, Ambient, "places/seaside-night"),
            new(_11Lake, Ambient, "places/lake"),
            new(Ambient_Park_Area, Ambient, "city/birds"),
            new(SuchANicePartOfTown, Ambient, "places/residential"),
            new(city_loop_1, Ambient, "city/city-day"),
            new(city_loop_2, Ambient, "places/town"),
            new(city_loop_4, Ambient, "places/main-street"),
            new(city_loop_5, Ambient, "city/city-night"),
            new(forest_1, Ambient, "places/forest-1"),
            new(forest_2, Ambient, "places/forest-2"),
            new(forest_3, Ambient, "places/forest-3"),
            new(forest_4, Ambient, "places/forest-4"),
            new(forest_5, Ambient, "places/forest-5"),
            new(forest_night, Ambient, "places/forest-night"),
            new(Rain1, Ambient, "weather/rain-light"),
            new(Rain2, Ambient, "weather/rain-medium"),
            new(Rain3, Ambient, "weather/rain-heavy"),
            new(LightningStrike, Ambient, "weather/thunder-near"),
            new(Town_1, Ambient, "places/town"),
            new(Carnaval, Ambient, "places/carnival"),
            new(ChurchBell, Ambient, "city/church-bell") { Volume = new(1.6f) },
            new(Highway_Traffic_1, Ambient, "places/highway-1"),
            new(Highway_Traffic_2, Ambient, "places/highway-2"),
            new(Highway_Traffic_3, Ambient, "places/highway-3"),
            new(Jackhammer, Ambient, "machines/jackhammer") { Volume = new(2) },
            new(Pumpjack, Ambient, "machines/pumpjack"),
            new(Roadworks_1, Ambient, "machines/roadworks-1"),
            new(Roadworks_2, Ambient, "machines/roadworks-2"),
            new(Roadworks_3, Ambient, "machines/roadworks-3"),
            new(Wind_Turbine, Ambient, "machines/wind-turbine") { Volume = new(1.5f) },
            new(Helicopter, Ambient, "machines/helicopter"),
            new(PlanePropeller, Ambient, "machines/propeller"),
            new(Audience, Ambient, "places/stands") { Volume = new(2) },
            new(UI_Click, UI, "interface/click"),
            new(UI_Notification, UI, "interface/notification"),
            new(UI_Pop_Up_In, UI, "interface/popup-open"),
            new(UI_Pop_Up_Out, UI, "interface/popup-close"),
            new(UI_Play, UI, "interface/level-start"),
            new(UI_Win, UI, "interface/mission-passed"),
            new(UI_Defeat, UI, "interface/mission-failed"),
            new(UI_Congrats, UI, "interface/new-car"),
            new(Buy_Button_Positive, UI, "interface/confirm"),
            new(UI_Buy, UI, "interface/purchase"),
            new(UI_Upgrade, UI, "interface/fit-part"),
            new(UI_BuyPaint, UI, "interface/spray-paint"),
            new(UI_Buy_Top, UI, "interface/jacket"),
            new(UI_Buy_Bottom, UI, "interface/zip"),
            new(UI_Buy_Hair, UI, "interface/scissors"),
            new(UI_Voucher_Win, UI, "interface/level-up"),
            new(UI_Voucher_Collect, UI, "interface/star-2"),
            new(UI_TickingClock, UI, "interface/ticking-clock"),
            new(UI_Reward_Coins, UI, "interface/coins"),
            new(UI_Reward_Money, UI, "interface/banknotes"),
            new(UI_Seatbelts_ON, UI, "car/seat-belt"),
            new(UI_Seatbelts_OFF, UI, "car/seat-belt-off"),
            // Chimes for every language that has no spoken line.
            new(Mission_Negative_1, AnnouncerVoice, "interface/penalty"),
            new(Mission_Negative_2, AnnouncerVoice, "interface/penalty"),
            new(Mission_Negative_3, AnnouncerVoice, "interface/penalty"),
            new(Mission_Negative_4, AnnouncerVoice, "interface/penalty"),
            new(Mission_Negative_5, AnnouncerVoice, "interface/penalty"),
            new(Mission_Positive_1, AnnouncerVoice, "interface/checkpoint"),
            new(Mission_Positive_2, AnnouncerVoice, "interface/star-1"),
            new(Mission_Positive_3, AnnouncerVoice, "interface/lap"),
            new(Mission_Positive_4, AnnouncerVoice, "interface/star-3"),
            new(Mission_License, AnnouncerVoice, "interface/mission-passed"),
            new(Gameplay_Seatbeltbeep, Gameplay, "car/seat-belt-chime"),
            new(Car_Parking_Sensor_Slow, Gameplay, "car/parking-slow"),
            new(Car_Parking_Sensor_Medium, Gameplay, "car/parking-medium"),
            new(Car_Parking_Sensor_Fast, Gameplay, "car/parking-fast"),
            new(Car_alarm, Gameplay, "city/car-alarm"),
            new(Car_skid, Gameplay, "car/skid"),
            new(Car_wind, Gameplay, "car/wind"),
            new(ext_tires_grass, Gameplay, "car/tyres-grass"),
            new(ext_tires_gravel, Gameplay, "car/tyres-gravel"),
            new(Police_Siren, Gameplay, "city/siren-wail"),
            new(Police_Siren_2, Gameplay, "city/siren-yelp"),
            new(Police_Siren_3, Gameplay, "city/siren-high-low"),
            new(Ambulance_Siren, Gameplay, "city/siren"),
            new(Crash_High_Speed_amp10, InteractionSFX, "car/collision-heavy") { Pitch = Varied },
            new(Crash_High_Speed_original, InteractionSFX, "car/collision-heavy") { Volume = new(0.5f), Pitch = Varied },
            new(Crash_Low_Speed_amp10, InteractionSFX, "car/collision-medium") { Pitch = Varied },
            new(Crash_Low_Speed_original, InteractionSFX, "car/collision-light") { Pitch = Varied },
            new(Scrape, InteractionSFX, "car/scrape") { Pitch = Varied },
            new(Footstep_4, InteractionSFX, "city/footstep") { Pitch = Varied },
        ];
}
