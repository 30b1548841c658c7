using Movaria.Game.Cars;
using Movaria.Game.Garage;
using Movaria.Game.Lessons;
using Movaria.Game.Lessons.Career;
using Movaria.Game.Lessons.Catalogue;
using Movaria.Game.Lessons.Choosing;
using Movaria.Game.Menus;
using Movaria.Game.Menus.Popups;
using Movaria.Game.Menus.Screens;
using Movaria.Game.Startup;
using Movaria.Game.States;
using Movaria.Game.Tests.Menus;
using Movaria.Game.Texts;
using Movaria.Plays.Lessons;

namespace Movaria.Game.Tests.Lessons;

public sealed class LessonChoiceTests : IDisposable
{
    private readonly MenuGame _game = new();

    private static Journey Level => GameStateManager.Instance.Plan;

    public void Dispose() => _game.Dispose();

    [Theory]
    [InlineData(0)]
    [InlineData(4)]
    [InlineData(1000)]
    public void TheListBeginsAtTheLessonToPassNext(int passed)
    {
        var lessons = (MissionConfiguration[])_game.Host.Get<MissionsCatalog>().GetMissions(VehicleType.Car, LevelManager.DEFAULT_MAP_NAME);
        int count = lessons.Length;
        passed = Math.Min(passed, count);
        int chosen = Math.Min(passed + 1, count);
        // Whatever the last one may ask for, the player drives it in his car and at his time.
        lessons[chosen - 1] = lessons[chosen - 1] with { RequiredCarCategory = CarCategory.Default, DayTime = null };
        Pass(passed, stars: 1);
        _game.Go("Singleplayer", "Missions");
        Assert.Equal(($"Lesson{chosen}", 0), (_game.Root.Focus.Current?.Name, Level.Mission));

        _game.Press(UiKey.PageRight);
        _game.Press(UiKey.Accept);
        Assert.True(GameStateManager.Instance.CurrentState is MissionGameState);
        Assert.Equal(passed, ProgressionMissionManager.Instance.GetTotalMissionsCompleted());
        Assert.Equal((chosen, count, DayTime.Sunset), (Level.Mission, Level.NumberOfMissions, Level.DayTime));
    }

    [Fact]
    public void WhoStepsBackJustAsALessonBeginsStillDrivesIt()
    {
        _game.Go("Singleplayer", "Missions");
        _game.Press(UiKey.PageRight);
        _game.Press(UiKey.Accept);
        UIMainFlow.GoBackGarage();
        Assert.IsType<MainMenuScreen>(UIManager.Instance.CurrentScreen);
        Assert.Equal((1, LevelManager.DEFAULT_MAP_NAME), (Level.Mission, Level.MapName));
        Assert.NotNull(MissionUtils.GetMissionConfigFromCurrentGameState());
    }

    [Fact]
    public void ALockedLessonCanBeReadAboutButNotStarted()
    {
        _game.Go("Singleplayer", "Missions");
        _game.Press(UiKey.Down);
        _game.Press(UiKey.Accept);
        _game.Go("Play");
        _game.AssertOnly<MissionSelectionScreen>();
        Assert.Equal(("Lesson2", 0), (_game.Root.Focus.Current?.Name, Level.Mission));
    }

    [Fact]
    public void InTheRainALessonPromisesItsBonusToo()
    {
        _game.Go("Singleplayer", "Missions");
        int most = MissionManager.WithStars(
            _game.Host.Get<MissionsCatalog>().GetMissions(VehicleType.Car, LevelManager.DEFAULT_MAP_NAME)[0].MaxCredits,
            3
        );
        foreach (var (time, pay) in ((string, int)[])[("Rain", most + 50), ("Sunset", most)])
        {
            _game.Go(time);
            Assert.EndsWith(NumberFormatter.Format(pay), _game.Find<Label>("Pay")!.Text);
        }
    }

    [Fact]
    public void TheTimesOfDayAreBelowTheMaps()
    {
        Pass(4, stars: 1);
        _game.Go("Singleplayer", "Missions");
        foreach (var (map, time) in ((string, string)[])[("PreviousMap", "Day"), ("WashingtonDC", "Sunset")])
        {
            _game.Root.Focus.Set(_game.Find<Element>(map));
            _game.Press(UiKey.Down);
            Assert.Equal(time, _game.Root.Focus.Current?.Name);
        }
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void LeftOfTheTimesOfDayIsTheChosenLesson(bool isExam)
    {
        int lesson = isExam ? _game.Host.Get<MissionsCatalog>().CarLessons.Exam : 1;
        Pass(lesson - 1, stars: 1);
        _game.Go("Singleplayer", "Missions");
        _game.Root.Focus.Set(_game.Find<Element>("Sunset"));
        _game.Press(UiKey.Left);
        Assert.Equal("Day", _game.Root.Focus.Current?.Name);
        _game.Press(UiKey.Left);
        Assert.Equal($"Lesson{lesson}", _game.Root.Focus.Current?.Name);
    }

    [Fact]
    public void VansOpenWithTheThirtiethStarAndAskForAVan()
    {
        Pass(9, stars: 3);
        _game.Go("Singleplayer", "Missions");
        _game.AssertOnly<MissionSelectionScreen>();

        Pass(10, stars: 3);
        _game.Go("Back", "Missions", "TruckLessons");
        _game.AssertOnly<VehicleTypeSelectionScreen>();

        _game.Go("VanLessons", "Play");
        Assert.IsType<PopupMinimumTier>(UIManager.Instance.CurrentPanel);
        Assert.Equal((1, 2), (Level.Mission, Level.NumberOfMissions));
        string van = _game.Host.World.Find<UIGarage>()!.CurrentCar;
        Assert.Equal(CarCategory.Van, CarsManager.Instance.GetCarCategory(van));

        // The shop shows cars of all kinds.
        _game.Go("PopupYes", "TopShop", "ShopOffers", "See tarn");
        Assert.IsType<PopupMinimumTier>(UIManager.Instance.CurrentPanel);
        Assert.Equal(van, _game.Host.World.Find<UIGarage>()!.CurrentCar);

        GameStateManager.Instance.LoadMainMenu();
        _game.Host.Finish(new GarageOpening().Open(_game.Host));
        _game.Settle();
        _game.Go("Singleplayer", "Missions");
        Assert.Equal("VanLessons", _game.Root.Focus.Current?.Name);
    }

    [Theory]
    [InlineData("", VehicleType.Van, VehicleType.Truck)]
    [InlineData("\"openedBefore\": [],", VehicleType.Car, VehicleType.Van)]
    public void WhatFewerStarsHadOpenedStaysOpen(string since, VehicleType last, VehicleType next)
    {
        var saves = Directory.CreateTempSubdirectory("movaria-saves-");
        string record =
            $$"""{ {{since}} "currentMissions": { "WashingtonDC": [{{string.Join(",", Enumerable.Range(0, 6).Select(id => $$"""{ "MissionId": {{id}}, "NumberOfStars": 3 }"""))}}] } }""";
        File.WriteAllText(Path.Combine(saves.FullName, "ProgressData.json"), $$"""{ "Version": 1, "ProgressData": {{record}} }""");

        using (new StartedGame(new GarageOpening(), new GameOptions { SaveFolder = saves.FullName }))
        {
            Assert.Equal(last, Enum.GetValues<VehicleType>().Last(VehicleUnlocks.IsOpen));
            Assert.Equal(next, VehicleUnlocks.NextToOpen(ProgressionMissionManager.Instance.GetTotalStars())?.Type);
        }

        saves.Delete(recursive: true);
    }

    private void Pass(int lessons, int stars)
    {
        foreach (var lesson in _game.Host.Get<MissionsCatalog>().GetMissions(VehicleType.Car, LevelManager.DEFAULT_MAP_NAME).Take(lessons))
            ProgressionMissionManager.Instance.AddMissionInfo(VehicleType.Car, LevelManager.DEFAULT_MAP_NAME, new(lesson.Id, stars));
    }
}
