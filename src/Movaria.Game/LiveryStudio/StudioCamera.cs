using Movaria.Cars.Design;
using Movaria.Game.Cameras;
using Movaria.Game.Garage.Views;

namespace Movaria.Game.LiveryStudio;

/// <summary>
/// The garage's view while a livery is painted: the right mouse button moves it sideways, wheel and triggers bring it
/// closer, the keys 1 to 3 turn to a side, the same key again to the other one, and O takes away the perspective.
/// </summary>
internal sealed class StudioCamera(CameraData data, Devices devices, Messenger messenger) : MessagingBase(messenger)
{
    private const float Middle = 0.5f,
        WheelStep = 0.07f,
        TriggerSpeed = 0.6f,
        EndPitch = 11,
        TopPitch = 58;

    private readonly Perspective _perspective = GarageCameraController.Instance.Object.Get<Perspective>()
        ?? GarageCameraController.Instance.Object.Add(new Perspective());
    private float _around = -1;

    /// <summary>The car is shown without perspective.</summary>
    public bool IsFlat
    {
        get => _perspective.OrthoOn;
        set
        {
            _perspective.OrthoOn = value;
            IsFlatChanged?.Invoke(value);
        }
    }

    public event Action<bool>? IsFlatChanged;

    public event Action<float>? ClosenessChanged;

    /// <summary>0 to 1.</summary>
    public float Closeness
    {
        get;
        set
        {
            field = Math.Clamp(value, 0, 1);
            data.SetTargetZoomNormalized(1 - field);
            ClosenessChanged?.Invoke(field);
        }
    } = Middle;

    public void Enter(CarDesign car)
    {
        _perspective.CarSize = new(car.Size.NoseZ - car.RearEnd, car.Size.Height);
        (data.CanPan, data.CanZoom) = (true, false);
        Closeness = Middle;
        Subscribe(CameraData.RecenterCamera, OnCameraRecenter);
    }

    public void Leave()
    {
        UnsubscribeAll();
        IsFlat = false;
        (data.CanPan, data.CanZoom) = (false, true);
        data.ClearTargetZoom();
        data.Recenter();
    }

    /// <summary>In each frame in which the player isn't typing.</summary>
    public void Follow(float delta)
    {
        float triggers = devices.Axis(PadAxis.RightTrigger) - devices.Axis(PadAxis.LeftTrigger),
            by = devices.Wheel.Y * WheelStep + triggers * TriggerSpeed * delta;
        if (by != 0)
            Closeness += by;
        if (devices.WasPressed(Key.Digit1))
            TurnTo(_around == 0 ? 180 : 0, EndPitch);
        else if (devices.WasPressed(Key.Digit2))
            TurnTo(_around == 90 ? 270 : 90, 0);
        else if (devices.WasPressed(Key.Digit3))
            TurnTo(270, TopPitch);
        else if (devices.WasPressed(Key.O))
            IsFlat = !IsFlat;
    }

    private void TurnTo(float around, float pitch)
    {
        _around = pitch == TopPitch ? -1 : around;
        GarageCameraController.Instance.TurnTo(around, pitch);
    }

    // Recentring forgets the zoom, too.
    private void OnCameraRecenter() => Closeness = Middle;
}
