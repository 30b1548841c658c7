using Movaria.Physics.Bodies;

namespace Movaria.Physics;

/// <summary>
/// Warms up the physics library, which otherwise compiles its code and grows its lists at the first crash: while a
/// level loads, a heap of boxes collides far below the world.
/// </summary>
public static class Rehearsal
{
    private const int Boxes = 256,
        BoxesAHeap = 4;

    /// <summary>It takes a step of its own, in which all that can move does: call it before the level has any.</summary>
    public static void Run(PhysicsWorld world)
    {
        var boxes = new PhysicsBody[Boxes];
        for (int i = 0; i < Boxes; i++)
        {
            var place = new Vector3(i / BoxesAHeap * 5, -5000 + i % BoxesAHeap * 0.3f, 0);
            boxes[i] = world.AddBody(new BodyDefinition { Colliders = [new BoxCollider(Vector3.One)], Pose = Pose.At(place) });
        }

        world.Engine.Step(world.FixedStep, multiThread: false);
        foreach (var box in boxes)
            world.Remove(box);
    }
}
