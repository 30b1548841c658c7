namespace Movaria.Game.Driving;

/// <summary>By this, zones know the player's car among the things that enter them.</summary>
public sealed class MainCollider : Component;
