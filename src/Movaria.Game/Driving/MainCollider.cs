namespace Movaria.Game.Driving;

/// <summary>Marks the player's car, so that trigger zones recognise it.</summary>
public sealed class MainCollider : Component;
