using Movaria.Game.Menus.Parts;

namespace Movaria.Game.Menus;

/// <summary>
/// A full screen of the menus; one at a time is the current one. Every class derived from it is made anew with each
/// garage scene. Open it through <see cref="UIManager"/>, which keeps the history.
/// </summary>
public abstract class BaseScreen : UIBehaviour
{
    /// <summary>The actions of other screens that lead here. Their buttons are hidden as long as no screen names them.</summary>
    public virtual Enum[] OpenedBy => [];

    /// <summary>Whether the player may turn the garage's view behind it.</summary>
    public virtual bool LetsViewTurn => false;

    /// <summary>False keeps the player here: the back button is off.</summary>
    public virtual bool CanLeave => true;

    /// <summary>Whether the top bar may reach into its heading.</summary>
    public virtual bool HasRoomInBar => false;

    protected override ScreenDepth Depth => ScreenDepth.Menu;

    protected override bool RemembersFocus => true;

    protected override bool UsesWasd => LetsViewTurn;

    /// <summary>A screen that has only one thing to offer chooses it, and answers with its action: the player goes straight on.</summary>
    public virtual Enum? ChooseUnasked() => null;

    /// <summary>A screen with inner steps takes one back and answers true.</summary>
    public virtual bool HandleBack() => false;

    /// <summary>The player leaves it backwards; comes before it closes.</summary>
    public virtual void OnBackPressed() { }

    /// <summary>The frame that all inner screens share, with hints for choosing, turning pages and going back.</summary>
    protected MenuPage Page(string titleKey, Element content, Choice? tabs = null) => new(Strings, Text(titleKey), content, tabs);

    private protected override void OnOpening()
    {
        if (!LetsViewTurn)
            UIManager.Instance.ViewLocked.Take(UntilClosed);
    }
}
