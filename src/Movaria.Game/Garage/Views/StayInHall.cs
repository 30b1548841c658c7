using Movaria.Game.Cameras.Rig;
using Movaria.Game.Garage.Showroom;

namespace Movaria.Game.Garage.Views;

/// <summary>Where a wall or the lamps are in the way, the eye comes closer and the lens widens instead. Outside there is only the sky.</summary>
internal sealed class StayInHall() : CameraExtension(CameraStage.Body)
{
    private const float LowestEye = 0.2f;
    private static readonly Vector3 Walls = Hall.High - new Vector3(0.7f);

    public float HighestEye { get; set; } = 3.9f;

    protected internal override void Apply(ref CameraState state, float delta)
    {
        var aim = state.LookAt!.Value;
        var way = state.Position - aim;
        var room = (Walls with { Y = HighestEye } - aim) / Vector3.Max(way, new Vector3(0.001f));
        float share = MathF.Min(1, room.Y);
        if (aim.Z < Hall.High.Z)
            share = MathF.Min(share, MathF.Min(room.X, room.Z));
        state.Position = aim + way * share;
        state.Position = state.Position with { Y = MathF.Max(state.Position.Y, LowestEye) };
        state.FieldOfView = 2 * float.RadiansToDegrees(MathF.Atan(MathF.Tan(float.DegreesToRadians(state.FieldOfView / 2)) / share));
    }
}
