using Movaria.Game.States;
using Movaria.Rendering;
using Movaria.Rendering.Meshes;
using Movaria.Rendering.Scene;

namespace Movaria.Game.Navigation.Guidance;

/// <summary>Lays the next stretch of what the GPS shows on the road, as arrows that lie still.</summary>
public sealed class RoadGuide : Component
{
    private const int MostArrows = 26;
    private const float LongestGap = 5,
        Reach = 80,
        Opacity = 0.9f;

    [Inject]
    private Renderer _renderer;
    private readonly DrawnObject[] _arrows = new DrawnObject[MostArrows];
    private Model _model = null!;

    protected override void OnCreated()
    {
        GlowShapes.Define(_renderer);
        _model = _renderer.AddModel(GlowShapes.Trail(LongestGap));
        for (int i = 0; i < _arrows.Length; i++)
        {
            _arrows[i] = _renderer.Add(_model, Matrix4x4.Identity);
            _arrows[i].CastsShadow = _arrows[i].Visible = false;
        }
    }

    protected override void OnLateFrame()
    {
        int laid =
            LevelManager.Instance.PlayerCar.Alive is { } car && GPSSystem.InstanceOrNull is { } gps
                ? Lay(gps.Line, car.Transform.Position, car.Design.Size.NoseZ)
                : 0;
        for (int i = 0; i < _arrows.Length; i++)
            _arrows[i].Visible = i < laid;
    }

    protected override void OnDestroyed()
    {
        foreach (var arrow in _arrows)
            arrow.Remove();
        _renderer.Remove(_model);
    }

    private int Lay(GPSLineRenderer line, Vector3 car, float nose)
    {
        int laid = 0;
        for (int point = line.StartPoint; point < line.PointCount - 1; point++)
        {
            var way = line.Points[point + 1] - line.Points[point];
            int steps = (int)MathF.Ceiling(way.Length() / LongestGap);
            for (int step = 0; step < steps; step++)
            {
                var place = line.Points[point] + way * step / steps;
                float distance = Vector3.Distance(place, car);
                if (laid == _arrows.Length || distance > Reach)
                    return laid;
                if (point == line.StartPoint && Vector3.Dot(place - car, way) < 0)
                    continue;

                // They fade under the bumper and in the distance, and leave the end to its own mark.
                float near = (distance - nose + 2) / 3,
                    far = (Reach - distance) / 30,
                    end = (Vector3.Distance(place, line.Points[^1]) - 7) / 4;
                _arrows[laid].Transform =
                    Matrix4x4.CreateScale(1, 1, way.Length() / steps / LongestGap)
                    * Matrix4x4.CreateWorld(place, -Vector3.Normalize(way), Vector3.UnitY);
                _arrows[laid++].Fade(GlowShapes.Slot, Opacity * Math.Clamp(MathF.Min(near, MathF.Min(far, end)), 0, 1));
            }
        }

        return laid;
    }
}
