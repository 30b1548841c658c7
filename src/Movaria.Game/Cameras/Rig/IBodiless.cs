using Movaria.Game.City;

namespace Movaria.Game.Cameras.Rig;

/// <summary>Can hide whom the camera looks at, though one drives through it.</summary>
internal interface IBodiless : IDissolves
{
    Transform Transform { get; }

    /// <summary>What it takes up, from its own place; null while there is nothing to see.</summary>
    (Vector3 Low, Vector3 High)? Box { get; }
}
