namespace Movaria.Rendering.Scene;

/// <summary>An upright block that nobody can see through, such as a house. Its four corners go round it.</summary>
/// <param name="Foot">Height of the ground on which it stands.</param>
public readonly record struct Occluder(Vector2 A, Vector2 B, Vector2 C, Vector2 D, float Foot, float Top);
