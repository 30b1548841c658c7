namespace Movaria.Game.Multiplayer.Nameplates;

/// <summary>The buttons of a nameplate from the left. The key presses the first.</summary>
internal enum NameplatePlace
{
    Buy,
    Sell,
    Challenge,
}

/// <summary>
/// A button on the nameplate of a car in a session. It is found by being there: every nameplate has one of its own, as a
/// component on the car.
/// </summary>
internal abstract class NameplateAction(NameplatePlace place, Symbol symbol) : Component, IOffer
{
    public NameplatePlace Place => place;

    public Symbol Symbol => symbol;

    /// <summary>Most are for the cars of others; this one is for the player's own.</summary>
    public virtual bool IsForOwnCar => false;

    /// <summary>Also its name for plays. Asked in each frame while it is offered, so keep the text.</summary>
    public abstract string Text { get; }

    /// <summary>Asked in each frame while the nameplate is near.</summary>
    public abstract bool IsOffered { get; }

    /// <summary>Set before it wakes up.</summary>
    protected internal CarFloatingUI Nameplate { get; internal set; } = null!;

    /// <summary>By click, key or gamepad; only while it is offered.</summary>
    public abstract void Press();
}
