namespace Movaria.Engine.Tests;

public sealed class AssetTests
{
    [Fact]
    public void An_asset_is_shared_and_freed_with_its_last_user()
    {
        using var game = new TestGame();
        var assets = game.Host.Get<Assets>();
        assets.AddLoader((address, _) => Task.FromResult(new Picture(address)));

        var (first, second) = (assets.Load<Picture>("sky"), assets.Load<Picture>("sky"));
        var picture = first.Value!;
        Assert.Same(picture, second.Value);

        first.Dispose();
        first.Dispose();
        Assert.Equal((false, AssetStatus.Released), (picture.IsDisposed, first.Status));
        second.Dispose();
        Assert.True(picture.IsDisposed);
        Assert.NotSame(picture, assets.Get<Picture>("sky"));
    }

    [Fact]
    public void What_a_template_has_loaded_lives_as_long_as_its_last_object()
    {
        using var game = new TestGame();
        var assets = game.Host.Get<Assets>();
        var paint = new Picture("paint");
        assets.AddLoader((_, _) => Task.FromResult(paint));
        assets.AddLoader<Template>(
            async (_, _) =>
            {
                var picture = await assets.Load<Picture>("paint");
                return root => root.Add(new Painted(picture));
            }
        );

        var template = assets.Load<Template>("cars/coupe");
        var car = game.World.Spawn("cars/coupe");
        template.Dispose();
        Assert.Equal(("coupe", false), (car.Name, paint.IsDisposed));
        car.Destroy();
        game.Frames(1);
        Assert.True(paint.IsDisposed);
    }

    [Fact]
    public void Data_is_one_object_for_the_whole_run()
    {
        string folder = Directory.CreateTempSubdirectory("movaria").FullName;
        File.WriteAllText(Path.Combine(folder, "prices.json"), """{ "Fuel": 2, /* by hand */ "unknown": [], "Wash": "NaN", }""");
        using var game = new TestGame(new GameOptions { ContentFolder = folder });
        var assets = game.Host.Get<Assets>();

        var prices = assets.Get<Prices>("prices");
        Assert.Equal((2, 7, float.NaN), (prices.Fuel, prices.Tow, prices.Wash));
        using (var handle = assets.Load<Prices>("prices"))
            Assert.Same(prices, handle.Value);
        Assert.Same(prices, assets.Get<Prices>("prices"));

        foreach (string address in new[] { "missing", "../prices", "" })
            Assert.Contains("nothing is registered", Assert.Throws<InvalidOperationException>(() => assets.Get<Prices>(address)).Message);
        Directory.Delete(folder, recursive: true);
    }

    [Fact]
    public void A_failed_load_is_a_status_and_can_be_tried_again()
    {
        using var game = new TestGame();
        var assets = game.Host.Get<Assets>();
        bool works = false;
        assets.AddLoader<Picture>(
            async (address, _) =>
            {
                await Wait.NextFrame();
                return works ? new Picture(address) : throw new IOException("no such picture");
            }
        );

        var handle = assets.Load<Picture>("sky");
        Assert.Equal(AssetStatus.Loading, handle.Status);
        Assert.Throws<InvalidOperationException>(() => assets.Get<Picture>("sky"));
        game.Frames(2);
        Assert.Equal((AssetStatus.Failed, null, "no such picture"), (handle.Status, handle.Value, handle.Error?.Message));
        Assert.Equal("no such picture", game.TakeErrors());

        handle.Dispose();
        works = true;
        handle = assets.Load<Picture>("sky");
        game.Frames(2);
        Assert.NotNull(handle.Value);
    }

    private sealed class Prices
    {
        public int Fuel { get; set; }

        public int Tow { get; set; } = 7;

        public float Wash { get; set; }
    }

    private sealed class Painted : Component
    {
        public Painted(IDisposable picture) => Own(picture);
    }

    private sealed class Picture(string name) : IDisposable
    {
        public string Name => name;

        public bool IsDisposed { get; private set; }

        public void Dispose() => IsDisposed = true;
    }
}
