using Movaria.Game.Texts;

namespace Movaria.Game.Looks.Customize;

/// <summary>
/// One rule for car and driver: what has been neither bought nor saved goes when the player leaves its category, and he is
/// told so. The note outlives the screen, as he may have left that, too.
/// </summary>
public static class TakenOffNote
{
    private const float SecondsShown = 4;

    private static Element Place => GameHost.Current.Get<UiRoot>().Overlay.Content;

    public static void Show()
    {
        Remove();
        // Who accepts an invitation is driving seconds later.
        GameHost.Current.Get<Messenger>().Subscribe(World.SceneUnloaded, OnGarageLeft);
        Place.Add(
            new Panel(PanelLook.Solid) { Shadow = true }
                .Holding(
                    new Row(Space.S) { Symbol.Undo.Icon(20, Palette.Signal), new Label(Localized.Text("TRY_ON_IS_OFF"), TypeScale.Subheading) }.Packs(
                        Align.Center
                    )
                )
                .Named(nameof(TakenOffNote))
                .Pad(Space.M, 10)
                // The corner that every menu of the garage leaves free: car and driver fill the middle.
                .Pin(Anchor.BottomRight, right: Space.Page, bottom: Space.S)
                .EnterFrom(0, 24)
                .LeaveAfter(SecondsShown)
        );
    }

    private static void OnGarageLeft(Scene scene) => Remove();

    /// <summary>Beside something that has just been bought or saved, it would read as if that were off again.</summary>
    public static void Remove() => Place.Find<Panel>(nameof(TakenOffNote))?.RemoveFromParent();
}
