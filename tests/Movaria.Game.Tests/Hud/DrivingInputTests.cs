using Movaria.Game.Driving.Controls;
using Movaria.Game.Driving.Keys;
using Movaria.Game.Startup;

namespace Movaria.Game.Tests.Hud;

public sealed class DrivingInputTests
{
    private const float Step = 0.02f;

    [Theory]
    [InlineData(BindingGroup.Automatic)]
    [InlineData(BindingGroup.Manual)]
    public void No_key_or_button_means_two_things_in_one_car(BindingGroup otherGearbox)
    {
        Assert.Equal(Enum.GetValues<DrivingAction>(), DrivingBinding.All.Select(binding => binding.Action));
        var inCar = DrivingBinding.All.Where(binding => binding.Group != otherGearbox && !binding.IsOptional).ToList();
        Assert.Distinct(inCar.SelectMany(binding => new[] { binding.Key, binding.OtherKey }).Where(key => key != Key.None));
        Assert.Distinct(inCar.Select(binding => binding.Pad.Name).Where(name => name != ""));
    }

    [Fact]
    public void A_shared_key_acts_on_what_is_at_hand()
    {
        using var game = GameSetup.Create();
        var keys = game.Get<DrivingKeys>();
        DrivingAction[] sharing =
        [
            DrivingAction.AcceptInvitation,
            DrivingAction.DeclineInvitation,
            DrivingAction.GetInOrOut,
            DrivingAction.GearNeutral,
        ];
        Assert.Equal([DrivingAction.GearNeutral], Pressed());

        bool isInvited = false,
            isAtCar = true;
        keys.Answer(DrivingAction.GetInOrOut, () => isAtCar);
        keys.Answer(DrivingAction.AcceptInvitation, () => isInvited);
        keys.Answer(DrivingAction.DeclineInvitation, () => isInvited);
        Assert.Equal([DrivingAction.GetInOrOut, DrivingAction.GearNeutral], Pressed());
        isInvited = true;
        Assert.Equal([DrivingAction.AcceptInvitation, DrivingAction.DeclineInvitation], Pressed());
        isInvited = isAtCar = false;
        Assert.Equal([DrivingAction.GearNeutral], Pressed());

        // Its button on the screen and the hints name the other key then.
        var controls = DrivingBinding.Of(DrivingAction.OnScreenControls);
        Assert.True(keys.HasKey(controls));
        keys.Answer(DrivingAction.PlayersList, () => true);
        Assert.False(keys.HasKey(controls));
        Assert.Equal(controls.OtherKeyName, keys.NameOf(DrivingAction.OnScreenControls));

        DrivingAction[] Pressed()
        {
            var input = game.Get<InputModule>();
            game.Step();
            input.KeyDown(Key.Y);
            input.KeyDown(Key.N);
            var pressed = sharing.Where(keys.WasPressed).ToArray();
            input.KeyUp(Key.Y);
            input.KeyUp(Key.N);
            return pressed;
        }
    }

    [Fact]
    public void Keys_steer_alike_to_both_sides_and_come_back_faster()
    {
        float right = InputRamps.KeySteering(0, 1, Step);
        Assert.Equal(-right, InputRamps.KeySteering(0, -1, Step));
        Assert.Equal(3 * right, 1 - InputRamps.KeySteering(1, 0, Step), 4);
    }

    [Theory]
    [InlineData(0, true, true, 0.375f, -0.5f)]
    [InlineData(0.9f, false, true, 0.375f, 1)]
    [InlineData(-1, false, false, 0.2f, 0)]
    public void Arrows_on_the_screen_steer(float before, bool left, bool right, float seconds, float after) =>
        Assert.Equal(after, InputRamps.ArrowSteering(before, left, right, seconds), 4);

    [Fact]
    public void With_more_sensitivity_the_same_movement_steers_more()
    {
        float[] before = Answers(0);
        foreach (float sensitivity in (float[])[0.25f, 0.5f, 0.75f, 1])
        {
            float[] now = Answers(sensitivity);
            Assert.All(now.Zip(before), pair => Assert.True(pair.First > pair.Second));
            before = now;
        }

        static float[] Answers(float sensitivity)
        {
            var (gain, wheel) = (InputRamps.Gain(sensitivity), new SteeringWheel());
            wheel.UpdateSensitivity(sensitivity);
            Assert.Equal(-1, InputRamps.Stick(-1, gain));
            return
            [
                InputRamps.Stick(0.5f, gain),
                InputRamps.KeySteering(0, 1, Step, gain),
                InputRamps.ArrowSteering(0, left: false, right: true, Step, gain),
                45 / wheel.MaximumSteeringAngle,
            ];
        }
    }

    [Theory]
    [InlineData(100, 0.4375f)]
    [InlineData(150, 0.875f)]
    [InlineData(400, 1.75f)]
    public void The_throttle_rises_by_the_engines_power_and_drops_at_once(float kilowatts, float time)
    {
        Assert.Equal(Step / time, InputRamps.Throttle(0, 1, kilowatts, Step), 5);
        Assert.Equal(0, InputRamps.Throttle(1, 0, kilowatts, Step));
    }

    [Theory]
    [InlineData(GearType.Drive, false, true, 0.1f, null)] // a tap
    [InlineData(GearType.Drive, false, false, 0.3f, GearType.Reverse)]
    [InlineData(GearType.Drive, true, true, 0.6f, null)] // time to let go after a stop
    [InlineData(GearType.Drive, true, true, 1, GearType.Reverse)]
    [InlineData(GearType.Drive, true, false, 30, null)] // a red light in a lesson
    [InlineData(GearType.Parking, false, true, 3, null)]
    [InlineData(GearType.Reverse, false, true, 3, null)] // chosen at the selector: the brake stays a brake
    public void The_brake_of_a_standing_automatic(GearType selector, bool brakedToStop, bool holdingOnReverses, float seconds, GearType? expected)
    {
        var pedals = new AutomaticPedals { HoldingOnReverses = holdingOnReverses };
        pedals.Step(new(selector, Speed: 5, Accelerator: false, Brake: brakedToStop), Step);
        GearType? wanted = null;
        for (float held = 0; held < seconds && wanted is null; held += Step)
            wanted = pedals.Step(new(selector, Speed: 0, Accelerator: false, Brake: true), Step);
        Assert.Equal((expected, expected is not null), (wanted, pedals.AreSwapped));
    }

    [Fact]
    public void The_accelerator_first_stops_a_car_that_the_brake_reversed()
    {
        var pedals = new AutomaticPedals();
        pedals.Step(new(GearType.Drive, Speed: 0, Accelerator: false, Brake: true), seconds: 1);
        Assert.Null(pedals.Step(new(GearType.Reverse, Speed: -3, Accelerator: true, Brake: false), Step));
        Assert.True(pedals.AreSwapped);
        Assert.Equal(GearType.Drive, pedals.Step(new(GearType.Reverse, Speed: -0.1f, Accelerator: true, Brake: false), Step));
        Assert.False(pedals.AreSwapped);
    }

    [Theory]
    [InlineData(GearType.Drive, "RPM", "M")]
    [InlineData(GearType.Manual, "D", "D")]
    [InlineData(GearType.Reverse, "PD", "")]
    [InlineData(GearType.Parking, "RD", "")]
    public void The_selector_changes_direction_only_at_a_standstill(GearType from, string standing, string moving)
    {
        Assert.Equal((standing, moving), (Reach(false), Reach(true)));

        string Reach(bool isMoving) =>
            string.Concat(Enum.GetValues<GearType>().Where(to => GearSelector.Accepts(from, to, isMoving)).Select(to => $"{to}"[0]));
    }
}
