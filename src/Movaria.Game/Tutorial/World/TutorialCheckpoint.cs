using Movaria.Game.Driving;
using Movaria.Physics.Bodies;

namespace Movaria.Game.Tutorial.World;

/// <summary>A region across the road that notices the player's car.</summary>
public class TutorialCheckpoint : Component
{
    private const float Width = 16,
        Height = 6;

    public event Action? CheckpointReached;

    /// <summary>Only for who faces the way that the road is to be driven: to others, what lies ahead lies behind.</summary>
    public event Action? ReachedOnTheWay;

    /// <summary>Metres along the road.</summary>
    public float Length { get; init; } = 8;

    public Vector3 Destination => Transform.Position;

    public bool IsInside { get; private set; }

    protected override void OnCreated()
    {
        var zone = Object.Add(new TriggerZone { Shape = new BoxCollider(new Vector3(Width, Height, Length)) });
        zone.Entered += visitor => OnCrossed(visitor, isInside: true);
        zone.Exited += visitor => OnCrossed(visitor, isInside: false);
    }

    private void OnCrossed(SceneObject visitor, bool isInside)
    {
        if (visitor.Get<MainCollider>() is null)
            return;

        IsInside = isInside;
        if (!isInside)
            return;

        CheckpointReached?.Invoke();
        if (Vector3.Dot(visitor.Transform.Forward, Transform.Forward) > 0)
            ReachedOnTheWay?.Invoke();
    }
}
