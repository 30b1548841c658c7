namespace Movaria.Game.Navigation;

/// <summary>Turns its object towards the camera above the map, so that a sign in the world can be read in a map's picture.</summary>
public sealed class MinimapIcon : Component
{
    protected override void OnStarted()
    {
        if (World.FindObject(Tag.TopCamera) is { } topCamera)
            Transform.LookAt(topCamera.Transform.Position);
    }
}
