using Movaria.Cars;
using Movaria.Cars.Body;
using Movaria.Game.City.Weather;
using Movaria.Game.Driving;
using Movaria.Rendering;
using Movaria.Rendering.Gl;

namespace Movaria.Game.Cockpit.Glass;

/// <summary>
/// A small map of the windscreen that tells the drops how long the rain has fallen on each place since a blade last
/// passed. The blades are where <see cref="Wiper.Angle"/> shows them.
/// </summary>
public sealed class WiperMask : Component
{
    /// <summary>Of the map, which covers a square from the foot of the glass; drops.glsl knows it, too.</summary>
    private const float Metres = 2.6f;
    private const int Texels = 96;

    private const float SecondsToSoak = 7,
        LeastPause = 0.01f;

    [Inject]
    private Renderer _renderer;
    private readonly float[] _wetness = new float[Texels * Texels];
    private readonly byte[] _pixels = new byte[Texels * Texels * 4];
    private readonly List<(CarPart Arm, Vector3 Inner, Vector3 Outer, LineSweepPolygon Cleaned)> _blades = [];
    private WipersController _wipers = null!;
    private int _rows;
    private double _lastUpdate;
    private bool _isPaused;

    public required WetGlass Glass { get; init; }

    public required IReadOnlyList<CarPart> Arms { get; init; }

    public GpuTexture Splatmap { get; private set; } = null!;

    /// <summary>0 just wiped, 1 soaked, at a point of the windscreen in metres.</summary>
    public float WetnessAt(Vector2 place) =>
        TexelOf(place) is var (x, y) && x >= 0 && y >= 0 && x < Texels && y < Texels ? _wetness[y * Texels + x] : 1;

    protected override void OnCreated()
    {
        _wipers = Object.GetInParents<CarContainer>()!.Exterior.GetRequired<WipersController>();
        foreach (var arm in Arms)
        {
            var (inner, outer) = WetGlass.BladeOf(arm);
            _blades.Add((arm, inner, outer, new LineSweepPolygon()));
            _rows = Math.Max(_rows, Math.Clamp((int)(Vector3.Distance(outer, arm.Pivot) * 1.1f / Metres * Texels) + 2, 1, Texels));
        }

        Array.Fill(_wetness, 1);
        Array.Fill(_pixels, byte.MaxValue);
        Splatmap = Own(_renderer.CreateTexture(Texels, Texels, _pixels));
        _isPaused = RainManager.IsExternallyRainBlocked;
        Listen(RainManager.OnPauseRain, paused => _isPaused = paused);
    }

    protected override void OnLateFrame()
    {
        float seconds = (float)(Time.Now - _lastUpdate);
        if (seconds < LeastPause)
            return;

        _lastUpdate = Time.Now;
        // Under a roof the glass stays as it is, but for what the blades take off.
        bool hasChanged = !_isPaused && Soak(seconds / SecondsToSoak);
        if (_wipers.Wiper.Angle > 0)
        {
            foreach (var (arm, inner, outer, cleaned) in _blades)
            {
                var turn = Quaternion.CreateFromAxisAngle(arm.Axis, float.DegreesToRadians(_wipers.Wiper.Angle));
                cleaned.UpdateLinePosition(OnGlass(inner), OnGlass(outer));
                Wipe(cleaned.GetSortedPoints());

                Vector2 OnGlass(Vector3 end) => Glass.OnWindscreen(arm.Pivot + Vector3.Transform(end - arm.Pivot, turn));
            }

            hasChanged = true;
        }

        if (hasChanged)
            Show();
    }

    private static (int X, int Y) TexelOf(Vector2 place) =>
        ((int)MathF.Floor((place.X / Metres + 0.5f) * Texels), (int)MathF.Floor(place.Y / Metres * Texels));

    private bool Soak(float share)
    {
        bool hasChanged = false;
        for (int i = 0; i < _rows * Texels; i++)
        {
            if (_wetness[i] < 1)
                (_wetness[i], hasChanged) = (MathF.Min(1, _wetness[i] + share), true);
        }

        return hasChanged;
    }

    /// <summary>Dries each texel whose middle lies in a convex polygon.</summary>
    private void Wipe(IReadOnlyList<Vector2> corners)
    {
        var (low, high) = (
            Vector2.Min(Vector2.Min(corners[0], corners[1]), Vector2.Min(corners[2], corners[3])),
            Vector2.Max(Vector2.Max(corners[0], corners[1]), Vector2.Max(corners[2], corners[3]))
        );
        var (first, last) = (TexelOf(low), TexelOf(high));
        for (int y = Math.Max(first.Y, 0); y <= Math.Min(last.Y, _rows - 1); y++)
        for (int x = Math.Max(first.X, 0); x <= Math.Min(last.X, Texels - 1); x++)
        {
            if (IsInside(new Vector2((x + 0.5f) / Texels - 0.5f, (y + 0.5f) / Texels) * Metres, corners))
                _wetness[y * Texels + x] = 0;
        }
    }

    private static bool IsInside(Vector2 place, IReadOnlyList<Vector2> corners)
    {
        for (int i = 0; i < 4; i++)
        {
            var (from, to) = (corners[i], corners[(i + 1) % 4]);
            // Half a texel of margin, since a slow blade sweeps less than one.
            if (Cross(to - from, place - from) < -0.5f * Metres / Texels * Vector2.Distance(from, to))
                return false;
        }

        return true;
    }

    private static float Cross(Vector2 a, Vector2 b) => a.X * b.Y - a.Y * b.X;

    private void Show()
    {
        for (int i = 0; i < _rows * Texels; i++)
            _pixels[i * 4 + 3] = (byte)(_wetness[i] * 255);
        Splatmap.Update(level: 0, _pixels, 0, 0, Texels, _rows);
    }
}
