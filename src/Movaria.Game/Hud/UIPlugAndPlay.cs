using Movaria.Game.Cameras;
using Movaria.Game.Driving;
using Movaria.Game.Driving.Controls;

namespace Movaria.Game.Hud;

/// <summary>
/// The smallest HUD that can drive: keys or gamepad, revs and speed. For scenes that have a car and nothing else of the game.
/// </summary>
public sealed class UIPlugAndPlay(VehicleController vehicle) : Component, IDrivingInput
{
    [Inject]
    private Devices _devices;

    [Inject]
    private CameraData _cameras;

    private readonly RadialGauge _analogRpmGauge = new(vehicle.Spec.Engine.RedlineRpm, vehicle.Spec.Engine.RedlineRpm * 0.9f);
    private readonly Label _speedText = new Label("0", TypeScale.FigureMedium).Centered().Named("PlugAndPlaySpeed");
    private float _steering,
        _brakes;

    public float Throttle() => MathF.Max(_devices.IsDown(Key.W) || _devices.IsDown(Key.Up) ? 1 : 0, _devices.Axis(PadAxis.RightTrigger));

    public float Brakes()
    {
        _brakes = InputRamps.KeyBrake(_brakes, _devices.IsDown(Key.S) || _devices.IsDown(Key.Down), Time.Delta);
        return MathF.Max(_brakes, _devices.Axis(PadAxis.LeftTrigger));
    }

    public float Steering()
    {
        float wanted = _devices.Axis(Key.A, Key.D) + _devices.Axis(Key.Left, Key.Right) + _devices.Axis(PadAxis.LeftX);
        return _steering = InputRamps.KeySteering(_steering, Math.Clamp(wanted, -1, 1), Time.Delta);
    }

    protected override void OnCreated()
    {
        vehicle.InputSource = this;
        vehicle.Engine.StartAtOnce();
        Object.Add(
            new Screen
            {
                Content = new Element
                {
                    _analogRpmGauge.Size(200, 200).Pin(Anchor.BottomRight, right: Space.Xl, bottom: Space.Xl),
                    _speedText.Wide(200).Pin(Anchor.BottomRight, right: Space.Xl, bottom: 100),
                    new Button("", icon: Symbol.Video)
                        .Named("NextCamera")
                        .OnClick(_cameras.NextCamera)
                        .Pin(Anchor.TopRight, right: Space.L, top: Space.L),
                },
                Depth = ScreenDepth.Hud,
            }
        );
    }

    protected override void OnFrame()
    {
        _analogRpmGauge.Set(vehicle.Engine.Rpm);
        int speed = (int)vehicle.SpeedKmh;
        if (_speedText.Text != $"{speed}")
            _speedText.Text = $"{speed}";
    }
}
