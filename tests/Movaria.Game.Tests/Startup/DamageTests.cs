/*
 * Starts the game on a copy of its content and on saves written by hand, and checks what survives
 * when something in them is damaged or added. Files are written first and Start then opens the
 * game on both temporary folders; only the map test damages a file while the game runs. Two
 * further tests deal with the numbers in saves: one reads values out of range through the saving
 * feature alone, the other walks the saved types by reflection to find numbers that declare no
 * range.
 */
using System.ComponentModel.DataAnnotations;
using System.Reflection;
using System.Text.Json.Nodes;
using System.Text.Json.Serialization;
using Movaria.Game.Cars;
using Movaria.Game.Cars.Ownership;
using Movaria.Game.City;
using Movaria.Game.Lessons;
using Movaria.Game.Lessons.Catalogue;
using Movaria.Game.Lessons.Choosing;
using Movaria.Game.Menus.Maps;
using Movaria.Game.Menus.Screens;
using Movaria.Game.Progress;
using Movaria.Game.Saving;
using Movaria.Game.Startup;
using Movaria.Game.States;
using Movaria.Game.Tests.Menus;
using Movaria.Plays.Lessons;

namespace Movaria.Game.Tests.Startup;

/// <summary>Whatever file is damaged, the game reaches the garage, says what is wrong, and keeps the rest. A new file takes nothing away.</summary>
public sealed class DamageTests : IDisposable
{
    private const string Map = LevelManager.DEFAULT_MAP_NAME;

    /// <summary>
    /// xUnit makes a new instance of the class for each test case, so each case has two folders of
    /// its own to damage.
    /// </summary>
    private readonly DirectoryInfo _content = Directory.CreateTempSubdirectory("movaria-content-"),
        _saves = Directory.CreateTempSubdirectory("movaria-saves-");

    /// <summary>
    /// Runs after the test method, whose using has by then disposed of the game that works in these
    /// folders.
    /// </summary>
    public void Dispose()
    {
        _content.Delete(recursive: true);
        _saves.Delete(recursive: true);
    }

    [Theory]
    [InlineData("cars/models/flint", "{ \"base\": [\"cou", "a car that nobody owns")]
    [InlineData("cars/models/flint", "{ \"base\": \"flint\" }", "a car that is based on itself")]
    [InlineData("cars/models/flint", "{ \"category\": \"zeppelin\" }", "a car of an unknown kind")]
    [InlineData("cars/models/tumble", "", "the car that the player owns and has selected")]
    [InlineData("cars/makes/velarro", "[]", "a file that several cars are based on")]
    [InlineData("lessons/" + Map + "/Car/03-*", "{ \"name\": \"TRAF", "a lesson")]
    [InlineData("maps/outsideGermany", "{ \"roads\": [ {", "a map")]
    public void ADamagedFileOfTheGameCostsOnlyWhatItDescribes(string address, string bytes, string what)
    {
        CopyContent();
        // The address of the lesson case holds a wildcard. Assert.Single makes sure that it
        // matches exactly one file, so that the damage hits what the case describes.
        string path = Assert.Single(Directory.GetFiles(_content.FullName, $"{address}.json"));
        File.WriteAllText(path, bytes);
        // The game names its files relative to the content folder and with forward slashes, so a
        // Windows path is brought into that form before it is compared.
        string file = Path.GetRelativePath(_content.FullName, path).Replace('\\', '/');
        // MissionId 1 belongs to the lesson at place 2, which is why the two stars are looked for
        // there below. Progress is stored by id, not by place.
        Save("ProgressData", """{ "selectedCarName": "tumble", "currentMissions": { "WashingtonDC": [{ "MissionId": 1, "NumberOfStars": 2 }] } }""");
        Save("InventoryData", """{ "CarParts": { "tumble": ["rim 7"] }, "ExplicitlyOwnedCars": ["tumble"], "ExplicitOwnershipMigrated": true }""");

        using var game = Start();

        Assert.True(GameStateManager.Instance.IsGarageState, what);
        Assert.Contains(file, MessageShown(game)!);
        // The last five characters, ".json", are cut off, so an entry matches whether or not it
        // gives the extension.
        Assert.Contains(game.Complaints, entry => $"{entry}".Contains(file[..^5]));
        // One case empties the file of tumble itself. What the player owns of that car must still
        // be in the inventory then.
        Assert.Contains("rim 7", InventoryManager.Instance.GetCurrentInventory().CarParts["tumble"]);
        Assert.NotEmpty(CarsManager.Instance.GetGarageCars());
        var lessons = UIMissionInfoData.AllOf(VehicleType.Car, Map);
        Assert.Equal(2, lessons.Single(lesson => lesson.Mission.Place == 2).Stars);
        // The lesson after the last one passed is open, also if one in between is missing.
        Assert.Equal(MissionState.Unlocked, lessons.First(lesson => lesson.Mission.Place > 2).MissionState);
        Assert.NotEmpty(MapsListsContainer.From(game.Host.Get<Assets>()).GetMapsList(GameStateID.FreeRide));
    }

    [Theory]
    [InlineData(true, MissionState.Completed)]
    [InlineData(false, MissionState.Unlocked)]
    public void ALessonAddedBeforeTheExamCostsNobodyTheExam(bool hasPassed, MissionState state)
    {
        CopyContent();
        var catalog = new MissionsCatalog(new Assets(new GameOptions { ContentFolder = _content.FullName }, new Log()));
        var (lessons, exam) = (catalog.GetMissions(VehicleType.Car, Map), catalog.CarLessons.Exam);
        // Exam counts places from one and the list from zero. With an exam at place 10, lessons[9]
        // is the exam and lessons[8] the lesson before it. The copy of that lesson takes index 9
        // and moves the exam to index 10.
        var last = lessons[exam - 2];
        string file = Path.Combine(_content.FullName, last.MissionReference);
        // The copy needs an id that no lesson has, or it would share the saved stars of its model.
        // The replacement finds only this exact spelling, with one space and a comma; in a file
        // written differently it would change nothing.
        string copy = File.ReadAllText($"{file}.json").Replace($"\"id\": {last.Id},", $"\"id\": {lessons.Max(lesson => lesson.Id) + 1},");
        File.WriteAllText($"{file}-again.json", copy);
        // Taking exam lessons includes the exam itself, one fewer stops just before it.
        var passed = lessons.Take(hasPassed ? exam : exam - 1).Select(lesson => $$"""{ "MissionId": {{lesson.Id}}, "NumberOfStars": 3 }""");
        Save("ProgressData", $$"""{ "currentMissions": { "{{Map}}": [{{string.Join(",", passed)}}] } }""");

        using var game = Start();

        // The new lesson has the exam's former place.
        var after = UIMissionInfoData.AllOf(VehicleType.Car, Map);
        // With an exam at place 10 this expects nine times three stars, none for the new lesson,
        // and then the exam's own result, which has moved along with its id.
        Assert.Equal([.. Enumerable.Repeat(3, exam - 1), 0, hasPassed ? 3 : 0], after.Take(exam + 1).Select(lesson => lesson.Stars));
        Assert.Equal((MissionState.Unlocked, state), (after[exam - 1].MissionState, after[exam].MissionState));
        Assert.True(after[exam].Mission.IsExam);
        // Who has passed it gets no second prize.
        Assert.Equal(hasPassed, MissionUtils.IsPassed(new Journey { MapName = Map, Mission = exam + 1 }));
    }

    [Fact]
    public void AVehicleWhoseLessonsAreAllDamagedStillHasItsScreen()
    {
        CopyContent();
        // Going by the name of the parent folder empties the car lessons of each map and leaves
        // those of other vehicles whole.
        foreach (string lesson in Directory.GetFiles(Path.Combine(_content.FullName, "lessons"), "*.json", SearchOption.AllDirectories))
            if (Path.GetFileName(Path.GetDirectoryName(lesson)) == "Car")
                File.WriteAllText(lesson, "");

        using var game = new MenuGame(Start());
        // The start reports the damaged files in a popup, which is answered before the menu is
        // used.
        game.Go("PopupYes", "Singleplayer", "Missions");
        Assert.NotNull(game.Find<Label>("NoLessons"));

        game.Go("Back");
        game.AssertOnly<GameModeSelectScreen>();
    }

    /// <summary>
    /// A number beyond its range goes to the nearer end, so a Quality of -7 becomes 0 and Money too
    /// large for an int becomes 2147483647. NaN is near neither end and becomes 0.5, and the
    /// undefined Units value 12 becomes 0.
    /// </summary>
    [Theory]
    [InlineData("SettingsData", "settings.TrafficDensity", "1e30", "1")]
    [InlineData("SettingsData", "settings.MusicVolume", "\"NaN\"", "0.5")]
    [InlineData("SettingsData", "settings.Quality", "-7", "0")]
    [InlineData("SettingsData", "settings.Units", "12", "0")]
    [InlineData("EconomyData", "Money", "-2147483648", "0")]
    [InlineData("EconomyData", "Money", "99999999999", "2147483647")]
    [InlineData("LeaderboardData", "distanceDriven", "1e308", "1000000000")]
    [InlineData("BestRaceTimesData", "Times", """{ "x": 1e300 }""", """{"x":1000000}""")]
    [InlineData(
        "ProgressData",
        "currentMissions",
        """{ "x": [{ "MissionId": 0, "NumberOfStars": 900 }] }""",
        """{"x":[{"MissionId":0,"NumberOfStars":3}]}"""
    )]
    public void ANumberOfASaveIsBroughtIntoItsRange(string record, string member, string damaged, string expected)
    {
        string[] path = member.Split('.');
        // Wraps the value from the innermost name outwards: settings.Quality with -7 first becomes
        // { "Quality": -7 } and then { "settings": { "Quality": -7 } }.
        Save(record, path.Reverse().Aggregate(damaged, (value, name) => $$"""{ "{{name}}": {{value}} }"""));

        using var game = new GameHost(new SavingFeature().AddServices, new GameOptions { SaveFolder = _saves.FullName });
        // The record is written back to JSON, so that one comparison of text serves numbers, enums
        // and whole dictionaries alike.
        var read = JsonNode.Parse(Json.Write<object>(game.Get<PersistentDataManager>().Data[record]))!;

        Assert.Equal(expected, path.Aggregate(read, (node, name) => node[name]!).ToJsonString());
    }

    [Fact]
    public void NoNumberOfASaveIsWithoutARange()
    {
        var game = typeof(IPersistentData).Assembly;
        var types = new Queue<Type>(Feature.FindAll<IPersistentData>(game).Select(record => record.GetType()));
        var (seen, faults) = (new HashSet<Type>(), new List<string>());
        // Goes from the saved records through the types of their members. A type already seen is
        // skipped, which also ends the walk where types refer to each other.
        while (types.TryDequeue(out var type))
        {
            if (!seen.Add(type))
                continue;

            const BindingFlags Own = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic;
            // The private backing field of an automatic property is not marked with JsonInclude,
            // so IsSaved drops it and the property is checked only once, as a property.
            var fields = type.GetFields(Own).Where(IsSaved).Select(field => ((MemberInfo)field, field.FieldType));
            var properties = type.GetProperties(Own)
                .Where(property => property.CanWrite)
                .Select(property => ((MemberInfo)property, property.PropertyType));
            foreach (var (member, memberType) in fields.Concat(properties))
            {
                // An array counts by its element, a generic type by itself and its arguments:
                // List<int> gives the list and int, so a list of numbers needs a range too.
                Type[] parts = memberType.HasElementType ? [memberType.GetElementType()!] : [memberType, .. memberType.GetGenericArguments()];
                bool hasRange = member.IsDefined(typeof(RangeAttribute)) || member.IsDefined(typeof(EnumDataTypeAttribute));
                if (!hasRange && parts.Any(IsNumber))
                    faults.Add($"{type.Name}.{member.Name}");
                // Opens one more level of generic arguments, so a Dictionary<string,
                // List<MissionInfo>> leads to MissionInfo. Only types of the game's own assembly
                // are followed.
                foreach (
                    var part in parts
                        .SelectMany(part => part.GetGenericArguments().Prepend(part))
                        .Where(part => part.Assembly == game && !part.IsEnum)
                )
                    types.Enqueue(part);
            }
        }

        // Had the walk ended too early, the list of faults would be empty without proving
        // anything.
        Assert.Contains(typeof(MissionInfo), seen);
        Assert.Empty(faults);

        static bool IsSaved(FieldInfo field) => field.IsPublic || field.IsDefined(typeof(JsonIncludeAttribute));
        // GetTypeCode gives an enum the code of its underlying number, so enums are ruled out
        // first. The codes from SByte to Decimal hold the integers and floating-point types, but
        // not bool, char, DateTime or string.
        static bool IsNumber(Type type) => !type.IsEnum && Type.GetTypeCode(type) is >= TypeCode.SByte and <= TypeCode.Decimal;
    }

    /// <summary>
    /// Steps the game until the popup can be seen and returns its text, or null if StepUntil gives
    /// up before that.
    /// </summary>
    private static string? MessageShown(StartedGame game)
    {
        var player = new Player(game.Host, new PlayReport(TextWriter.Null), "", null);
        return game.Host.StepUntil(() => player.Sees("PopupMessage")) ? ((Label)player.Find("PopupMessage")!).Text : null;
    }

    [Fact]
    public void AMapThatCouldNotBeReadIsMadeOnceItCan()
    {
        CopyContent();
        using var game = Start();
        var maps = game.Host.Get<MapMaker>();
        string path = Path.Combine(_content.FullName, "maps", "Drag_Strip.json"),
            sound = File.ReadAllText(path);
        // The file was whole when the game started, so the damage is first met when the map is
        // asked for.
        File.WriteAllText(path, "{");
        Assert.ThrowsAny<Exception>(() => game.Host.Finish(maps.Get("Drag_Strip")));

        File.WriteAllText(path, sound);
        // The same MapMaker is asked again. If it had kept the failed attempt as its result for
        // this map, this call would throw.
        game.Host.Finish(maps.Get("Drag_Strip"));
    }

    private StartedGame Start() => new(new GarageOpening(), new GameOptions { SaveFolder = _saves.FullName, ContentFolder = _content.FullName });

    /// <summary>
    /// The record's name serves both as the file name and as the member that holds the data, beside
    /// the version.
    /// </summary>
    private void Save(string record, string members) =>
        File.WriteAllText(Path.Combine(_saves.FullName, $"{record}.json"), $$"""{ "Version": 1, "{{record}}": {{members}} }""");

    // Without pictures and sounds, which a game without a window needs none of.
    private void CopyContent()
    {
        string from = new GameOptions().ContentFolder;
        foreach (string file in Directory.GetFiles(from, "*.json", SearchOption.AllDirectories))
        {
            var copy = new FileInfo(Path.Combine(_content.FullName, Path.GetRelativePath(from, file)));
            // File.Copy creates no folders, so the one for the copy has to exist first.
            copy.Directory!.Create();
            File.Copy(file, copy.FullName);
        }
    }
}
