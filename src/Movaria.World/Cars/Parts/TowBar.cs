using Movaria.Cars.Design;
using Movaria.Rendering.Meshes;

namespace Movaria.Cars.Parts;

/// <summary>Where a trailer hangs on a vehicle, and the bar with the ball that is fitted for it.</summary>
public static class TowBar
{
    private const float BallHeight = 0.42f,
        BehindTail = 0.13f,
        PlateHeight = 1.16f;

    /// <summary>Cars have a ball, lorries without a load the plate of a semi-trailer. All others pull nothing.</summary>
    public static Vector3? HitchOf(CarDesign car) =>
        car switch
        {
            { SingleSeater: true } => null,
            { Side.Cabin: true } => new(0, BallHeight, car.Size.TailZ - BehindTail),
            { Category: "truck", Parts.Cargo: "none" } => new(0, PlateHeight, car.Size.RearAxle + 0.25f),
            _ => null,
        };

    /// <summary>Comes out from under the bumper. A lorry's plate is part of its frame.</summary>
    public static MeshData? Build(CarDesign car)
    {
        if (!car.Side.Cabin || HitchOf(car) is not { } ball)
            return null;

        var mesh = new MeshData();
        float low = MathF.Min(car.Size.Clearance + 0.07f, BallHeight - 0.16f);
        Vector3[] neck =
        [
            new(0, low, ball.Z + 0.5f),
            new(0, low, ball.Z + 0.13f),
            new(0, low + 0.025f, ball.Z + 0.045f),
            new(0, low + 0.08f, ball.Z + 0.008f),
            ball - new Vector3(0, 0.02f, 0),
        ];
        Solids.Tube(mesh, "SteelDark", neck, 0.036f, 0.036f, 10);
        Solids.Lathe(
            mesh,
            "Chrome",
            Matrix4x4.CreateRotationZ(MathF.PI / 2) * Matrix4x4.CreateTranslation(ball),
            [.. Enumerable.Range(0, 9).Select(i => new Vector2(MathF.Cos(i * MathF.PI / 8), MathF.Sin(i * MathF.PI / 8)) * 0.025f)],
            14,
            60
        );
        Solids.Box(mesh, "PlasticBlack", new Vector3(0.07f, low + 0.03f, ball.Z + 0.14f), new Vector3(0.07f, 0.06f, 0.05f), 0.015f);
        return mesh;
    }
}
