using Movaria.Game.Characters.Catalogue;
using Movaria.Game.Looks;
using Movaria.Game.Progress.Achievements;
using Movaria.Game.Saving;
using Movaria.Game.Startup;
using static Movaria.Game.Progress.Achievements.AchievementsId;

namespace Movaria.Game.Tests.Progress;

public sealed class AchievementTests : IDisposable
{
    private readonly GameHost _game = GameSetup.Create();
    private readonly AchievementsManager _achievements = AchievementsManager.InitGO();
    private readonly List<AchievementsId> _granted = [];

    public AchievementTests() => _game.Get<Messenger>().Subscribe(Topics.Achievements.ACHIEVEMENT_GRANTED, _granted.Add);

    public void Dispose() => _game.Dispose();

    [Fact]
    public void Every_achievement_can_be_reached_and_is_told_in_words()
    {
        Assert.Equal(Enum.GetValues<AchievementsId>(), _achievements.Definitions.Select(info => info.AchievementId).Order());
        var strings = _game.Get<Strings>();
        Assert.All(_achievements.Definitions, info => Assert.NotEqual(info.Text, strings.Get(info.Text, info.Goal)));
        Assert.All(_achievements.Definitions, info => Assert.True(info.Goal > 0 != info.Categories?.Count > 0));

        string[] places = [.. typeof(AnchorNames).GetFields().Select(field => (string)field.GetRawConstantValue()!)];
        string[] known = [.. places, .. Enum.GetNames<OutfitCategory>(), "RaceTrack_01", "RaceTrack_02", "RaceTrack_03"];
        Assert.Subset(known.ToHashSet(), _achievements.Definitions.SelectMany(info => info.Categories ?? []).ToHashSet());
    }

    [Fact]
    public void Deeds_add_up_and_grant_once()
    {
        _achievements.CompleteMissions(4, inRain: true, atNight: false, inManual: false);
        Assert.Empty(_granted);
        _achievements.CompleteMissions(30, inRain: true, atNight: true, inManual: false);
        _achievements.CompleteMissions(1, inRain: true, atNight: true, inManual: false);

        Assert.Equal(
            [Complete_5_Missions, Complete_10_Missions, Complete_20_Missions, Complete_25_Missions_In_Rain, Complete_25_Missions_At_Night],
            _granted
        );
        Assert.Equal((34, 35), (_achievements.Find(Complete_5_Missions)!.Progress, _achievements.Find(Complete_50_Missions)!.Progress));

        // Metre by metre, as they are driven.
        for (int metre = 0; metre < 101_000; metre++)
            _achievements.DistanceDriven(0.001);
        Assert.Equal(Drive_100, _granted[^1]);
        Assert.Equal(101, _achievements.Find(Drive_10000)!.Progress, precision: 6);
    }

    [Fact]
    public void Each_category_counts_once_and_progress_outlives_an_import()
    {
        foreach (string track in (string[])["RaceTrack_01", "RaceTrack_01", "Washington", "RaceTrack_03"])
            _achievements.CompletedAllRacetrack(track);
        string copy = PersistentDataManager.Instance.GetCloudData();
        Assert.Empty(_granted);

        PersistentDataManager.Instance.DeleteAllData();
        _achievements.CompletedAllRacetrack("RaceTrack_02");
        Assert.Empty(_granted);
        PersistentDataManager.Instance.LoadCloudData(copy);
        _achievements.CompletedAllRacetrack("RaceTrack_02");
        Assert.Equal([Completed_Every_Racetrack], _granted);
    }
}
