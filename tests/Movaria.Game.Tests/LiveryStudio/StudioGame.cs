using Movaria.Cars.Body;
using Movaria.Cars.Drawing;
using Movaria.Game.Economy;
using Movaria.Game.Livery.Layers;
using Movaria.Game.LiveryStudio.Editing;
using Movaria.Game.Tests.Looks;

namespace Movaria.Game.Tests.LiveryStudio;

/// <summary>A game in the livery studio, with 50,000 money.</summary>
internal sealed class StudioGame : IDisposable
{
    private readonly CustomizeGame _game;

    public StudioGame(string? saveFolder = null, bool isGreeted = false)
    {
        _game = new(saveFolder, isGreeted);
        _game.Press("LiveryTab");
        AwaitPaint();
    }

    public GameHost Host => _game.Game.Host;

    public LiveryCreator Creator => Host.World.Find<LiveryCreator>()!;

    public LayerManager Layers => Creator.Layers;

    public int Spent => _game.Spent;

    public static int PriceOf(string decal) => (int)GameEconomyManager.Instance.GetPriceData(decal).Price;

    public T Find<T>(string name)
        where T : Element => _game.Find<T>(name);

    public void Press(params string[] names) => _game.Press(names);

    public void Press(Key key)
    {
        var input = Host.Get<InputModule>();
        input.Later(() => input.KeyDown(key));
        Host.StepFor(0.05f);
        input.Later(() => input.KeyUp(key));
        Host.StepFor(0.05f);
    }

    /// <summary>Chooses a decal and puts it on the right door, so many metres further to the front.</summary>
    public DecalLayer Place(string decal, float forward = 0)
    {
        Creator.Choose(Host.Get<DecalCatalogue>().Find(decal)!);
        var onSheet = Creator.Surface.OnSheet(LiveryView.Right, new Vector3(1, 0.6f, forward));
        Assert.True(Creator.PasteDecal(new PaintPoint(Creator.Surface.PlaceOf(onSheet)!.Value, onSheet)));
        return Creator.Selected[0];
    }

    public DecalLayer Buy(string decal, float forward = 0)
    {
        var layer = Place(decal, forward);
        Assert.True(Creator.ConfirmWithEconomy());
        return layer;
    }

    public void Group(params DecalLayer[] layers)
    {
        Press("MultiSelect");
        foreach (var layer in layers)
            Creator.Select(layer);
    }

    /// <summary>A click on the car, which has to be in view there.</summary>
    public void Tap(LiveryView side, Vector3 point)
    {
        var surface = Creator.Surface;
        Creator.Tap(surface.ToScreen(surface.PlaceOf(surface.OnSheet(side, point))!.Value)!.Value);
    }

    public void AwaitPaint() => Host.Finish(Ready());

    public void Dispose() => _game.Dispose();

    private async Task Ready() => await Wait.Until(() => Creator.Surface.IsReady, atMost: 20);
}
