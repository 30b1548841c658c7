namespace Movaria.Modelling;

/// <summary>Local axes on the ground: X to the right, Y up, Z forwards.</summary>
public readonly record struct Frame(Vector3 Origin, Vector2 Forward)
{
    public static Frame Identity => new(Vector3.Zero, Vector2.UnitY);

    public Vector3 Ahead => new(Forward.X, 0, Forward.Y);
    public Vector3 Right => new(Forward.Y, 0, -Forward.X);

    public Vector3 At(float x, float y, float z) => Origin + Right * x + new Vector3(0, y, 0) + Ahead * z;

    public Matrix4x4 Matrix => new(Right.X, 0, Right.Z, 0, 0, 1, 0, 0, Ahead.X, 0, Ahead.Z, 0, Origin.X, Origin.Y, Origin.Z, 1);
}
