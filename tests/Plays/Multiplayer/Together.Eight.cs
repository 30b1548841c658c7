using Movaria.Game.Driving.Keys;
using Movaria.Game.Looks;
using Movaria.Game.Multiplayer.Vehicles;
using Movaria.Plays.Driving;

namespace Movaria.Plays.Multiplayer;

// Six more players come: the room is full.
internal sealed partial class Together
{
    private static readonly (string Name, string Car)[] SixMore =
    [
        ("Carla", "pip"),
        ("Dmitri the Magnificent", "stallard"),
        ("エミ", "gritstone"),
        ("Faruk", "quillon"),
        ("Greta", "tumble"),
        ("Hugo", "fulmina_Bodykit_1"),
    ];

    private static async Task WithSixMore(Player player, Player friend)
    {
        var place = player.Car.Transform;
        var others = new List<SceneObject>();
        foreach (var (index, (name, car)) in SixMore.Index())
        {
            others.Add(player.Game.World.Create(name, other =>
                {
                    other.Transform.Pose = place.Pose with { Position = place.ToWorld(new Vector3(index % 2 * -3.6f, 0, 9 + 7 * (index / 2))) };
                    other.Add(
                        new ScriptedPlayer
                        {
                            PlayerName = name,
                            Variation = car,
                            Password = Password,
                            KeepsLook = index == SixMore.Length - 1,
                        }
                    );
                }));
        }

        await player.Until("six more have come with their cars", () => player.Game.World.FindAll<RemoteCar>().Count(one => one.Car.IsAlive) == 7);
        var last = others[^1].GetRequired<ScriptedPlayer>();
        player.Check("one as it left the factory: its look isn't known yet", PlateOf(last) == VehiclePlateController.DEFAULT_LICENSEPLATE_MSG);
        last.KeepsLook = false;
        others[0].GetRequired<ScriptedPlayer>().Avatar!.RPC_DisplayEmoji(5);
        await player.Wait(0.5f);
        player.Check("everybody has a colour of his own", PlayersOf(player).Players.Select(one => one.ColorCode).Distinct().Count() == 8);
        await player.Picture("eight-players");
        await friend.Does(guest => guest.Picture("eight-players"));
        await player.Press(DrivingAction.PlayersList);
        await player.Wait(0.7f);
        await player.Picture("eight-players-list");
        await player.Press(Key.Escape);
        await player.Until("it has got its own look", () => PlateOf(last) == last.Plate);
        foreach (var other in others)
            other.Destroy();
        await player.Until("they have left", () => PlayersOf(player).Players.Count == 2);

        string? PlateOf(ScriptedPlayer other) =>
            player
                .Game.World.FindAll<RemoteCar>()
                .FirstOrDefault(one => one.Shared.Owner == other.Avatar?.Owner)
                ?.Car.Alive?.Object.GetRequired<DressedVehicle>()
                .VehiclePlateController.GetCarPlateData()
                .PlateString;
    }
}
