/*
 * Lays the loading screen out from back to front: ground, picture, shades, wordmark, then the
 * column with the texts and the bar. It only arranges. LoadingScreenController hands Background,
 * Mode and Tip to the components that fill them, and moves Bar itself.
 */
namespace Movaria.Game.Loading.LoadingScreen;

/// <summary>A picture, the game's name, a mode, a tip and the bar.</summary>
internal sealed class LoadingView : Element
{
    /// <summary>
    /// Property initialisers run before this body, so the elements added here already exist.
    /// </summary>
    public LoadingView()
    {
        Name = "LoadingScreen";
        Solid = true;
        Add(Plates.Ground(Palette.Ink));
        Add(Background);
        Add(new Shade(ShadeSide.Top, 0.3f, 150));
        Add(new Shade(ShadeSide.Bottom, 0.5f, 245));
        Add(new Wordmark().Pin(Anchor.TopLeft, left: Space.Page, top: 40));
        Add(
            new Column(Space.S)
            {
                Mode,
                new Row(Space.S + Space.Xs) { Symbol.Lightbulb.Icon(22, Palette.Signal), Tip.Wraps(2).Wide(820) }
                    .High(52)
                    .Packs(Align.Start),
                Bar,
            }.Pin(Anchor.BottomEdge, left: Space.Page, right: Space.Page, bottom: 40)
        );
    }

    /// <summary>
    /// Stays empty if there is no picture, and the ink ground beneath it shows.
    /// </summary>
    public Element Background { get; } = new();

    public Label Mode { get; } = new("", TypeScale.Title);

    public Label Tip { get; } = new Label("", TypeScale.Body with { Size = 18, LineHeight = 1.3f }).Named("LoadingTip");

    public LoadingBar Bar { get; } = new LoadingBar().Named("LoadingBar");
}
