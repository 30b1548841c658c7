/*
 * Simulates and draws one burst of pieces on the processor. Creation adds a voice and one hidden
 * drawn object for each piece; Play then scatters the pieces and enables the component, and each
 * late frame moves, turns and scales them. When its time is up the burst disables itself, which is
 * how the pool knows that it can be used again. The drawn objects are kept between plays and only
 * go with RemovePieces.
 */
using Movaria.Game.Audio;
using Movaria.Rendering;
using Movaria.Rendering.Meshes;
using Movaria.Rendering.Scene;

namespace Movaria.Game.City.Effects;

/// <summary>One effect of an <see cref="EffectPool"/>; it is enabled while it plays.</summary>
internal sealed class Burst(EffectLook look, Model model) : Component
{
    /// <summary>Metres. A leaf that flies nearer to the eye would cover a quarter of the picture.</summary>
    private const float Nearest = 1.5f;

    [Inject]
    private Renderer _renderer;
    /// <summary>
    /// Pieces are structs, so the loops that change them take them by ref; a plain loop variable
    /// would be a copy.
    /// </summary>
    private readonly Piece[] _pieces = new Piece[look.Pieces];
    private Voice _voice = null!;
    private float _age;

    public void Play(Vector3 place, Vector3 velocity)
    {
        foreach (ref var piece in _pieces.AsSpan())
        {
            piece.Place = place + Anywhere() * look.Room;
            piece.Velocity = velocity + Anywhere() * look.Scatter;
            piece.Angles = Anywhere() * MathF.PI;
            // Pieces last 70 to 100% of the burst's time, so they don't vanish together and none
            // outlives the burst.
            piece.Seconds = look.TimeTillReturned * float.Lerp(.7f, 1, Random.Shared.NextSingle());
        }

        (Transform.Position, _age, Enabled) = (place, 0, true);
        if (look.Sound is { } sound)
            AudioManager.InstanceOrNull?.Play(sound, _voice, new() { RandomPitch = true });
    }

    /// <summary>The pool calls it, because the pieces must go before their model.</summary>
    public void RemovePieces()
    {
        // Shown is still null if the burst was never created.
        foreach (var piece in _pieces)
            piece.Shown?.Remove();
    }

    protected override void OnCreated()
    {
        _voice = Object.Add(new Voice());
        foreach (ref var piece in _pieces.AsSpan())
        {
            piece.Shown = _renderer.Add(model, Matrix4x4.Identity);
            (piece.Shown.Visible, piece.Shown.CastsShadow) = (false, false);
        }
    }

    protected override void OnLateFrame()
    {
        _age += Time.Delta;
        var eye = CityMap.Instance.Eye;
        foreach (ref var piece in _pieces.AsSpan())
        {
            float life = _age / piece.Seconds;
            // A piece too near the eye is only hidden; it goes on moving and shows again once it
            // is far enough away.
            piece.Shown.Visible = life < 1 && Vector3.DistanceSquared(piece.Place, eye) > Nearest * Nearest;
            // Dividing by the drag, rather than subtracting it, can't reverse the speed in a long
            // frame. Falling settles at 9.81 / Drag: about 1.4 m/s for a drag of 7.
            piece.Velocity = (piece.Velocity - Vector3.UnitY * 9.81f * Time.Delta) / (1 + look.Drag * Time.Delta);
            var turned = piece.Angles + new Vector3(look.Spin * _age);
            // What tumbles also swings from side to side.
            piece.Place += (piece.Velocity + new Vector3(MathF.Sin(turned.X), 0, MathF.Sin(turned.Y)) * look.Spin * .2f) * Time.Delta;
            // Besides growing, a piece shrinks away in the last sixth of its life: at life 0.9 the
            // factor is 0.6. The floor of .01 keeps the scale above zero.
            float size = float.Lerp(1, look.Growth, life) * Math.Clamp((1 - life) * 6, .01f, 1);
            piece.Shown.Transform =
                Matrix4x4.CreateScale(size)
                * Matrix4x4.CreateFromYawPitchRoll(turned.X, turned.Y, turned.Z)
                * Matrix4x4.CreateTranslation(piece.Place);
        }

        // In the last frame every piece has reached life 1 and was hidden above, so nothing stays
        // visible once the updates stop.
        Enabled = _age < look.TimeTillReturned;
    }

    /// <summary>
    /// Each coordinate lies between -1 and 1, which is why Room is half a box and Scatter a largest
    /// difference for each axis.
    /// </summary>
    private static Vector3 Anywhere() =>
        new Vector3(Random.Shared.NextSingle(), Random.Shared.NextSingle(), Random.Shared.NextSingle()) * 2 - Vector3.One;

    private struct Piece
    {
        public DrawnObject Shown;
        public Vector3 Place;
        public Vector3 Velocity;
        public Vector3 Angles;
        public float Seconds;
    }
}
