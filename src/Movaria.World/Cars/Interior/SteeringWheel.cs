using Movaria.Cars.Geometry;
using Movaria.Rendering.Meshes;

namespace Movaria.Cars.Interior;

/// <summary>A steering wheel around the origin, facing the driver at -Z; it turns around Z.</summary>
public sealed class SteeringWheel(CabinStyle style)
{
    private readonly MeshData _mesh = new();
    private readonly float _radius = style.WheelRadius;

    public MeshData Build()
    {
        Solids.Box(_mesh, "Interior", new Vector3(0f, -0.01f, 0.09f), new Vector3(0.06f, 0.06f, 0.14f), 0.02f);
        if (style.Kind == CabinKind.Classic)
            Classic();
        else if (style.IsForWork)
            ForWork();
        else
            Modern();
        return _mesh;
    }

    /// <summary>Thin wood on three drilled blades.</summary>
    private void Classic()
    {
        Rim("Walnut", 0.019f, 0, 360);
        foreach (float degrees in (ReadOnlySpan<float>)[8, 172, 270])
        {
            var spoke = Matrix4x4.CreateRotationZ(float.DegreesToRadians(degrees));
            Solids.Box(_mesh, "Rim", Matrix4x4.CreateTranslation(_radius / 2, 0f, 0.006f) * spoke, new Vector3(_radius, 0.03f, 0.004f), 0f);
            for (float along = 0.075f; along < _radius - 0.03f; along += 0.032f)
                Solids.Knob(_mesh, "Gap", Matrix4x4.CreateTranslation(along, 0f, 0.004f) * spoke, 0.008f, 0.001f);
        }

        Solids.Knob(_mesh, "Chrome", Matrix4x4.CreateTranslation(0f, 0f, 0.02f), 0.046f, 0.03f);
        Solids.Knob(_mesh, "PlasticGloss", Matrix4x4.Identity, 0.034f, 0.016f);
    }

    /// <summary>Plain, with four spokes from a broad pad.</summary>
    private void ForWork()
    {
        Rim("PlasticBlack", 0.028f, 0, 360);
        Solids.Box(_mesh, "Interior", new Vector3(0f, -0.03f, 0.016f), new Vector3(0.19f, 0.125f, 0.045f), 0.022f);
        foreach (float degrees in (ReadOnlySpan<float>)[0, 180, 232, 308])
            Solids.Tube(_mesh, "PlasticBlack", [new(0f, -0.025f, 0.025f), OnRim(degrees)], 0.02f, 0.034f);
        Solids.Knob(_mesh, "Rim", Matrix4x4.CreateTranslation(0f, -0.015f, -0.006f), 0.018f, 0.003f);
        if (style.Kind == CabinKind.Lorry)
            Solids.Knob(_mesh, "Walnut", Matrix4x4.CreateTranslation(OnRim(138) * 0.93f), 0.022f, 0.045f);
    }

    private void Modern()
    {
        switch (style.Kind)
        {
            case CabinKind.Sports:
                Rim("Suede", 0.033f, 0, 360);
                Rim("Seat", 0.0335f, 52, 128);
                Rim("ToyYellow", 0.0345f, 87.5f, 92.5f);
                break;
            case CabinKind.Luxury:
                Rim("Seat", 0.029f, 0, 360);
                Rim("Walnut", 0.03f, 35, 145);
                break;
            default:
                Rim("Interior", 0.029f, 0, 360);
                break;
        }

        Solids.Box(_mesh, "Interior", new Vector3(0f, -0.016f, 0.016f), new Vector3(0.14f, 0.105f, 0.048f), 0.023f);
        Solids.Tube(_mesh, "Alu", [new(0f, -0.05f, 0.018f), new(0f, -0.11f, 0.01f), OnRim(270)], 0.05f, 0.014f);
        Solids.Knob(_mesh, "Chrome", Matrix4x4.CreateTranslation(0f, -0.012f, -0.008f), 0.02f, 0.003f);
        foreach (float side in (ReadOnlySpan<float>)[-1f, 1f])
        {
            Solids.Tube(_mesh, "Alu", [new(side * 0.06f, 0.008f, 0.018f), new(side * 0.12f, 0.014f, 0.01f), OnRim(90 - side * 84)], 0.016f, 0.042f);
            Solids.Box(_mesh, "PlasticGloss", new Vector3(side * 0.098f, 0.012f, 0f), new Vector3(0.05f, 0.032f, 0.014f), 0.006f);
            if (style.Kind != CabinKind.Sports)
                continue;

            var paddle = Matrix4x4.CreateRotationZ(side * 0.3f) * Matrix4x4.CreateTranslation(side * 0.178f, 0.075f, 0.05f);
            Solids.Box(_mesh, "Rim", paddle, new Vector3(0.026f, 0.12f, 0.01f), 0.005f);
            Solids.Knob(_mesh, side < 0 ? "ToyRed" : "ToyYellow", Matrix4x4.CreateTranslation(side * 0.09f, 0.014f, -0.007f), 0.009f, 0.005f);
        }
    }

    /// <param name="from">Degrees from the right, against the clock.</param>
    private void Rim(string material, float thickness, float from, float to)
    {
        int steps = (int)MathF.Ceiling((to - from) / 6);
        Vector3[] Section(float degrees) =>
            [
                .. Enumerable
                    .Range(0, 12)
                    .Select(i => MathF.SinCos(i * MathF.Tau / 12))
                    .Select(turn => OnRim(degrees) + (Vector3.Normalize(OnRim(degrees)) * turn.Cos + Vector3.UnitZ * turn.Sin) * thickness / 2),
            ];
        new Shape()
            .Loft([.. Enumerable.Range(0, steps + 1).Select(i => Section(float.Lerp(from, to, i / (float)steps)))])
            .AddTo(_mesh, material, 60f);
    }

    private Vector3 OnRim(float degrees)
    {
        var (sin, cos) = MathF.SinCos(float.DegreesToRadians(degrees));
        float height = style.Kind == CabinKind.Sports ? Blend.Max(sin, -0.8f, 0.15f) : sin;
        return new Vector3(cos, height, 0f) * _radius;
    }
}
