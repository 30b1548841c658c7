using Movaria.Game.Menus;

namespace Movaria.Game.Tests.Menus;

/// <summary>The game in its main menu, with ways to press what a player can't press fast enough.</summary>
internal sealed class MenuGame : IDisposable
{
    private readonly StartedGame _game;

    public MenuGame(StartedGame? game = null)
    {
        _game = game ?? StartedGame.InGarage();
        Settle();
    }

    public GameHost Host => _game.Host;

    public UiRoot Root => Host.Get<UiRoot>();

    public IEnumerable<string> Complaints => _game.Complaints.Select(entry => entry.ToString());

    public T? Find<T>(string name)
        where T : Element => Root.Layers.Select(layer => layer.Content.Find<T>(name)).LastOrDefault(found => found is not null);

    /// <summary>With the pointer, within the current frame.</summary>
    public void Click(string name, int times = 1)
    {
        for (int click = 0; click < times; click++)
        {
            Hold(name);
            Host.Get<InputModule>().MouseUp(PointerButton.Primary);
        }
    }

    /// <summary>Presses it with the pointer, and doesn't let go.</summary>
    public void Hold(string name)
    {
        var target = Find<Element>(name)!;
        var area = target.ToLayer(target.LocalBounds);
        var input = Host.Get<InputModule>();
        input.MouseMoved(new Vector2(area.MidX, area.MidY) * Root.Scale);
        input.MouseDown(PointerButton.Primary);
    }

    public void Go(params string[] names)
    {
        foreach (string name in names)
        {
            Click(name);
            Settle();
        }
    }

    public void Press(UiKey key) => Root.Focus.Key(new KeyEvent { Key = key });

    public void Settle() => Host.StepFor(0.6f);

    /// <summary>Just this screen is open and to be seen, and it takes input.</summary>
    public void AssertOnly<T>()
        where T : BaseScreen
    {
        Settle();
        var screen = Assert.IsType<T>(Assert.Single(Host.World.FindAll<BaseScreen>(), screen => screen.IsOpen));
        Assert.Same(screen, UIManager.Instance.CurrentScreen);
        var view = Assert.Single(Root.Screen.Content.Children, view => view.Depth == (int)ScreenDepth.Menu);
        Assert.True(screen.TakesInput && Root.TakesInput && view.Opacity == 1);
        Assert.True(Root.Focus.Current?.IsInside(view));
    }

    public void Dispose() => _game.Dispose();
}
