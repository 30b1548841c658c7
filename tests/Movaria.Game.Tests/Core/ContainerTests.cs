using Movaria.Game.Core;
using Movaria.Game.Startup;

namespace Movaria.Game.Tests.Core;

public class ContainerTests
{
    [Fact]
    public void EverySetOfAModelsObservablesMakesItDirty()
    {
        var repository = new Repository();
        var trip = repository.Get<Trip>();
        int dirty = 0;
        trip.OnDirty += () => dirty++;
        Assert.Equal((true, false), (trip.Stops.IsSet, trip.IsOver.IsSet));

        trip.Stops.Set(3);
        trip.IsOver.Set(false);

        Assert.Equal(2, dirty);
        Assert.True(repository.Get<Trip>().IsOver.IsSet);
    }

    [Fact]
    public void AModelMemberThatCanNotBeBoundDoesNotKeepTheOthers()
    {
        using var game = GameSetup.Create();
        var log = new List<string>();
        game.Log.Written += entry => log.Add(entry.Message);

        var broken = new Broken();

        Assert.StartsWith("Failed to bind property", Assert.Single(log));
        int dirty = 0;
        broken.OnDirty += () => dirty++;
        broken.Works.Set(1);
        Assert.Equal(1, dirty);
    }

    [Fact]
    public void DrawsFollowTheWeights()
    {
        var list = new WeightedList<string>(new Random(1));
        list.AddEntry("day", 3);
        list.AddEntry("night", 0);
        list.AddEntry("sunset", 1);

        var draws = Enumerable.Range(0, 2_000).Select(_ => list.GetRandom()).ToList();
        Assert.InRange(draws.Count(drawn => drawn == "day"), 1_420, 1_580);
        Assert.DoesNotContain("night", draws);
        Assert.Equal(0.25f, list.GetPercentage("sunset"));

        list.Clear();
        Assert.True(list.IsEmpty());
        Assert.Null(list.GetRandom());
        list.AddEntry("rain", 2);
        Assert.Equal(1, list.GetPercentage("rain"));
    }

    [Fact]
    public void ElementsLeaveTheBufferOldestFirstOnceTheyAreTooOld()
    {
        var buffer = new TimedBuffer<Sample>();
        var left = new List<(int Value, int Remaining)>();
        buffer.OnElementRemoved = sample => left.Add((sample.Value, buffer.Count));
        buffer.Update(1);
        buffer.AddElement(new Sample(1));
        buffer.AddElement(new Sample(2));

        buffer.Update(0.5f);
        Assert.Empty(left);
        buffer.AddElement(new Sample(3));
        buffer.Update(0.25f);
        Assert.Equal([(1, 2), (2, 1)], left);
    }

    [Fact]
    public void AnIdMeansTheLastElementWithThatText()
    {
        var store = new Repository<object>([7, "b", "7"]);
        var view = store.GetAll();

        store.Update("7", (object)"c");
        store.Update(9, "d");
        store.Remove("nobody");

        Assert.Equal([7, "b", "c", "d"], view);
        Assert.False(store.Get("B", out _));
        Assert.Throws<ArgumentOutOfRangeException>(() => store.Update(-1, "e"));
    }

    [Theory]
    [InlineData("item2", "item10")]
    [InlineData("file 01", "file 1")]
    [InlineData("a007", "a8")]
    [InlineData("x0", "x5")]
    [InlineData("car", "car 2")]
    public void NamesSortAsPeopleExpect(string first, string second)
    {
        Assert.True(new AlphanumComparatorFast().Compare(first, second) < 0);
        Assert.True(new AlphanumComparatorFast().Compare(second, first) > 0);
    }

    [Fact]
    public void AValueWithoutListenersTellsEachChangeOnce()
    {
        var speed = new ModelValue<int>(3);
        Assert.False(speed.ValueChanged());
        speed.Value = 4;
        Assert.True(speed.ValueChanged() && !speed.ValueChanged());
        speed.Value = 5;
        speed.Value = 4;
        Assert.False(speed.ValueChanged());
    }

    [Fact]
    public void ASystemThatIsReadyOnAnotherThreadSaysSoOnTheMainThread()
    {
        using var game = new GameHost();
        var log = new List<string>();
        game.Log.Written += entry => log.Add(entry.Message);
        var system = new SlowSystem(game.Get<Dispatcher>(), game.Log);
        system.OnInitialized += () => log.Add("told");

        system.Initialize();
        game.Finish(game.Get<Dispatcher>().InBackground(system.Complete));
        game.Step();

        Assert.True(system.IsInitialized);
        Assert.Equal(["SlowSystem started initializing", "SlowSystem finished initializing", "told"], log);
        system.Reset();
        Assert.False(system.IsInitialized);
    }

    [Fact]
    public void TextsColoursDatesAndBoxesKeepWhatTheyHold()
    {
        Assert.True(StringUtils.IsMatch("turbo RED", "A red car with a turbo", StringComparison.OrdinalIgnoreCase));
        Assert.False(StringUtils.IsMatch("red van", "A red car", StringComparison.OrdinalIgnoreCase));
        Assert.Equal("Größe 漢", StringUtils.ByteArrayToString(StringUtils.StringToByteArray("Größe 漢")));
        Assert.Equal("FF00007F", new SkiaSharp.SKColor(255, 0, 0, 127).ToHexString());
        var date = new DateTime(2040, 2, 29, 12, 30, 5, DateTimeKind.Utc);
        Assert.Equal(date, TimeUtils.GetDate(TimeUtils.TotalSeconds(date)));

        var box = new AlignedBox(Vector3.UnitX, new(2));
        Assert.True(box.Encloses(new(Vector3.Zero, Vector3.One)));
        Assert.False(box.Encloses(new(-Vector3.UnitX, Vector3.One)));
    }

    private sealed class SlowSystem(Dispatcher dispatcher, Log log) : GenericSystem(dispatcher, log)
    {
        public void Complete() => MarkInitialized();
    }

    private record struct Sample(int Value, float Time = 0) : ITimedBufferElement;

    private sealed class Broken : BaseModel
    {
        public Observable<int> HasNoSetter => null!;

        public Observable<int> Works { get; set; } = null!;
    }

    private sealed class Trip : BaseModel
    {
        public readonly Observable<int> Stops = new(3);

        public Observable<bool> IsOver { get; set; } = null!;
    }
}
