namespace Movaria.Game.City;

/// <summary>Stands on the object of a body, or above it, and leaves the picture while it hides whom the camera looks at.</summary>
public interface IDissolves : IComponent
{
    /// <param name="left">The share of it that is still seen.</param>
    void Dissolve(float left, Vector3 eye);
}
