using Movaria.Game.City;
using Movaria.Game.Driving.Keys;
using Movaria.Game.Driving.Resources;
using Movaria.Game.Economy;
using Movaria.Game.FreeRide;
using Movaria.Game.Hud.Services;
using Movaria.Game.States;
using Movaria.Plays.Driving;
using Movaria.Roads.Description;

namespace Movaria.Plays.Hud;

/// <summary>To the pump, the workshop and the car wash, with money and without.</summary>
internal sealed class ServiceStops : Play
{
    public override async Task Run(Player player)
    {
        await new FreeRideOpening { DayTime = DayTime.Day }.Open(player.Game);
        var hud = player.Hud;
        var economy = GameEconomyManager.Instance;
        var paused = player.Game.Get<Clock>().Paused;
        var (fuel, health) = (FuelManager.Instance, DamageManager.Instance);
        fuel.UpdateResourceValue(0.2f);
        health.UpdateResourceValue(0.7f);

        economy.SetMoney(249);
        await StopAt(ServiceKind.Fuel);
        player.Check("the pump offers its service and leaves the game running", hud.CarRepairPanel.IsOpen && !paused.Any);
        await player.Picture("pump");
        await player.Click("Refuel");
        await player.Wait(0.5f);
        player.Check("too little money buys nothing", player.Sees("Popup") && economy.GetMoney() == 249 && fuel.GetResourceValue() < 0.3f);
        await player.Press(Key.Escape);
        economy.SetMoney(250);
        await player.Click("Refuel");
        await player.Wait(1);
        player.Check(
            "250 fill the tank, and the pump asks no more",
            economy.GetMoney() == 0 && fuel.GetResourceValue() > 0.99f && !hud.CarRepairPanel.IsOpen
        );

        economy.SetMoney(1250);
        health.UpdateResourceValue(0);
        await player.Wait(0.5f);
        player.Check("a broken car opens the panel", hud.CarRepairPanel.IsOpen);
        await player.Click("RepairForCommercial");
        await player.Wait(6.5f);
        player.Check("a commercial pays for it as well", health.GetResourceValue() == 1 && economy.GetMoney() == 1250 && !hud.CarRepairPanel.IsOpen);
        health.UpdateResourceValue(0);
        await player.Wait(0.5f);
        await player.Press(Key.Escape);
        fuel.TakeResource(0.1f, positive: false);
        await player.Wait(0.6f);
        player.Check("the button calls for as long as it is broken", hud.CarControlButtonsPanel.RepairButton.View.AsksForAttention && !paused.Any);
        await player.Picture("broken");
        await player.PressOnPad(DrivingAction.Service);
        await player.Wait(0.5f);
        player.Check("opened by hand, the panel pauses", paused.Any);
        await player.Press(PadButton.South);
        player.Check("a press too many pays for nothing", economy.GetMoney() == 1250 && !hud.CarRepairPanel.IsOpen);
        await player.PressOnPad(DrivingAction.Service);
        await player.Wait(0.5f);
        await player.Press(PadButton.Up);
        await player.Press(PadButton.Right);
        await player.Press(PadButton.Up);
        await player.Picture("chosen-by-gamepad");
        await player.Press(PadButton.South);
        player.Check("the gamepad pays for the repair", health.GetResourceValue() == 1 && economy.GetMoney() == 1000 && !paused.Any);

        await player.Until("there is dust to wash off", () => DirtManager.Instance.GetDirtLevel() > 0);
        await StopAt(ServiceKind.Wash);
        await player.Picture("wash-offer");
        await player.Click("Wash");
        await player.Press(DrivingAction.Respawn);
        await player.Press(DrivingAction.Throttle, seconds: 3.5f);
        player.Check("the wash holds the car", CarWashPOI.IsAnyWashing && hud.Vehicle!.SpeedKmh < 0.5f && economy.GetMoney() == 0);
        await player.Picture("washing");
        await player.Until("and ends with it clean", () => !CarWashPOI.IsAnyWashing && DirtManager.Instance.GetDirtLevel() == 0, atMost: 5);
        await StopAt(ServiceKind.Repair);
        await player.Click("CloseService");
        await StopAt(ServiceKind.Wash);
        player.Check("the next visit is offered a wash again", hud.CarWashPanel.IsOpen);

        async Task StopAt(ServiceKind kind)
        {
            var (position, heading) = CityMap.Instance.Places.Services.First(lot => lot.Place.Kind == kind).Bay;
            hud.Vehicle!.Teleport(Pose.Facing(position, heading));
            await player.Wait(1);
        }
    }
}
