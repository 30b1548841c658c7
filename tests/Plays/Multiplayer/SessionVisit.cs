using Movaria.Game.Driving.Keys;
using Movaria.Game.Multiplayer;
using Movaria.Game.Multiplayer.Vehicles;
using Movaria.Game.OnFoot;
using Movaria.Plays.Driving;
using Movaria.Plays.Menus;

namespace Movaria.Plays.Multiplayer;

/// <summary>What a session lays over the road, with a player of a long name beside the own car.</summary>
internal sealed class SessionVisit : ScreenVisit
{
    private const string Name = "Dmitri the Magnificent";

    private ScriptedPlayer? _other;

    public override Opening Opening => new SessionOpening();

    public override async Task Walk(Player player, Func<string, Task> look)
    {
        var car = player.Car.Transform;
        _other ??= player
            .Game.World.Create("Other", other => other.Transform.Pose = car.Pose with { Position = car.ToWorld(new Vector3(-3.4f, 0, 7)) })
            .Add(new ScriptedPlayer { PlayerName = Name, Variation = "pip" });
        await player.Until("the other player's car is there", () => player.Game.World.Find<RemoteCar>() is { Car.IsDestroyed: false });
        await look("session-display");

        await player.Press(DrivingAction.PlayersList);
        await look("session-players");
        await player.Click($"Profile {Name}");
        await player.Wait(Tempo.Panel.Seconds);
        await look("session-profile");
        await player.Press(Key.Escape);
        await player.Wait(Tempo.Panel.Seconds);
        await player.Click($"Interact {Name}");
        await player.Wait(Tempo.Panel.Seconds);
        await look("session-interact");
        await player.Press(Key.Escape);
        await player.Wait(Tempo.Panel.Seconds);

        await player.Press(DrivingAction.Map);
        await look("session-map");
        await player.Press(Key.Escape);
        await player.Wait(Tempo.Panel.Seconds);

        await player.PointAt(new Vector2(600, 300));
        await player.Click("GetInOrOutButton");
        await player.Until("the player is on foot", () => player.Game.World.Find<FreeRideEnterExit>() is { IsOutside: true });
        await player.Press(DrivingAction.Emotes);
        await look("session-wheels");
        await player.Press(Key.Escape);
        await player.Wait(Tempo.Panel.Seconds);
        await player.Press(DrivingAction.GetInOrOut);
        await player.Until("he is back in his car", () => player.Game.World.Find<FreeRideEnterExit>() is { IsOutside: false });
    }
}
