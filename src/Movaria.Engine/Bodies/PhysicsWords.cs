using Movaria.Physics.Bodies;
using Movaria.Physics.Contacts;
using Movaria.Physics.Filters;
using Movaria.Physics.Queries;

namespace Movaria.Engine.Bodies;

/// <summary>Physics knows layers as numbers and owners as plain objects; here they meet the engine's.</summary>
public static class PhysicsWords
{
    extension(Layers layers)
    {
        public LayerMask Mask => new((uint)layers);

        /// <summary>Of a single layer.</summary>
        public int Number => BitOperations.TrailingZeroCount((uint)layers);
    }

    extension(PhysicsBody body)
    {
        public SceneObject? Object => ObjectOf(body.Owner);
    }

    extension(CastHit hit)
    {
        public SceneObject? Object => ObjectOf(hit.Owner);
    }

    extension(CollisionReport report)
    {
        public SceneObject? OtherObject => ObjectOf(report.Other?.Owner ?? report.Mesh?.Owner);
    }

    private static SceneObject? ObjectOf(object? owner) => owner as SceneObject ?? (owner as Component)?.Object;
}
