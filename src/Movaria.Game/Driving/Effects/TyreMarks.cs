using Movaria.Physics.Vehicles.Wheels;
using Movaria.Rendering;
using Movaria.Rendering.Meshes;
using Movaria.Rendering.Scene;

namespace Movaria.Game.Driving.Effects;

/// <summary>Tyres that slide leave black marks on the road, and smoke if they slide fast. The oldest marks make way.</summary>
public sealed class TyreMarks : Component
{
    private const int MostPieces = 800;
    private const float PieceLength = 0.45f,
        MarksFrom = 2.5f,
        SmokesFrom = 5;

    [Inject]
    private Renderer _renderer;
    private readonly DrawnObject[] _pieces = new DrawnObject[MostPieces];
    private readonly Vector3?[] _ends = new Vector3?[4];
    private VehicleController _car = null!;
    private Smoke _smoke = null!;
    private Model _square = null!;
    private int _laid,
        _steps;

    protected override void OnCreated()
    {
        (_car, _smoke) = (Object.GetRequired<VehicleController>(), Object.GetRequired<Smoke>());
        _car.Teleported += () => Array.Clear(_ends);
        _square = _renderer.AddModel(Square());
        for (int i = 0; i < MostPieces; i++)
        {
            var piece = _pieces[i] = _renderer.Add(_square, Matrix4x4.Identity);
            (piece.Visible, piece.CastsShadow, piece.DrawDistance) = (false, false, 120);
        }
    }

    protected override void OnFixedStep()
    {
        _steps++;
        for (int i = 0; i < _car.Wheels.Count; i++)
        {
            var wheel = _car.Wheels[i];
            if (!_car.IsAwake || wheel is not { IsGrounded: true, GripUse: > 1.3f, SlideSpeed: > MarksFrom, IsOnPaving: true })
            {
                _ends[i] = null;
                continue;
            }

            var end = _ends[i] ??= wheel.ContactPoint;
            if (Vector3.Distance(end, wheel.ContactPoint) > PieceLength)
            {
                Lay(end, wheel);
                _ends[i] = wheel.ContactPoint;
            }

            if (wheel.SlideSpeed > SmokesFrom && _car.Wetness < 0.3f && (_steps + i) % 3 == 0)
                _smoke.Puff(
                    wheel.ContactPoint + Vector3.UnitY * 0.25f,
                    _car.Velocity * 0.25f,
                    size: 1.2f,
                    MathF.Min(0.6f, wheel.SlideSpeed / 22),
                    seconds: 1.5f
                );
        }
    }

    protected override void OnDestroyed()
    {
        foreach (var piece in _pieces)
            piece.Remove();
        _renderer.Remove(_square);
    }

    /// <summary>One metre each way, from the origin forwards.</summary>
    private static MeshData Square()
    {
        var mesh = new MeshData();
        foreach (var corner in (ReadOnlySpan<Vector3>)[new(-0.5f, 0, 0), new(-0.5f, 0, 1), new(0.5f, 0, 1), new(0.5f, 0, 0)])
            mesh.AddVertex(corner, Vector3.UnitY);
        mesh.Part("SkidMark").Indices.AddRange([0, 1, 2, 0, 2, 3]);
        return mesh;
    }

    private void Lay(Vector3 from, Wheel wheel)
    {
        Vector3 up = wheel.ContactNormal,
            along = wheel.ContactPoint - from,
            across = Vector3.Normalize(Vector3.Cross(up, along)) * _car.Design.Size.TyreWidth;
        var place = Matrix4x4.Create(new Vector4(across, 0), new Vector4(up, 0), new Vector4(along, 0), new Vector4(from + up * 0.012f, 1));
        var piece = _pieces[_laid++ % MostPieces];
        (piece.Transform, piece.Visible) = (place, true);
    }
}
