namespace Movaria.Game.Cameras.Rig;

/// <summary>
/// Slides a camera aside, to bend a blend round the car. None of the game's views needs that; it is for one that would fly
/// through the car.
/// </summary>
public sealed class CamrigPathOffset() : CameraExtension(CameraStage.Finalize)
{
    private Vector3 _offset,
        _actualOffset;

    /// <summary>In m/s.</summary>
    public float Speed { get; set; } = 0.5f;

    public void SetOffset(Vector3 offset) => _offset = offset;

    protected internal override void Apply(ref CameraState state, float delta)
    {
        float way = Vector3.Distance(_actualOffset, _offset);
        _actualOffset = way <= Speed * delta ? _offset : Vector3.Lerp(_actualOffset, _offset, Speed * delta / way);
        state.Position += _actualOffset;
    }
}
