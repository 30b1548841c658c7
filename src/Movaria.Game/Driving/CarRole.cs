namespace Movaria.Game.Driving;

/// <summary>What a car is to the player. It decides which fittings the car gets, whatever mode runs.</summary>
public enum CarRole
{
    /// <summary>He drives it: it alone has cameras, mirrors and a cabin, and rules, traffic and HUD go by it.</summary>
    Player,

    /// <summary>Somebody else's, or nobody's: it wears its own look, and is heard from its place.</summary>
    Other,

    /// <summary>One of the player's cars, or one that he may buy. It stands to be looked at and makes no sound.</summary>
    OnShow,
}
