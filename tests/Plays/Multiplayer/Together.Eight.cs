using Movaria.Game.Driving.Keys;
using Movaria.Game.Multiplayer.Vehicles;
using Movaria.Plays.City;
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
                        }
                    );
                }));
        }

        await player.Until("six more have come with their cars", () => player.Game.World.FindAll<RemoteCar>().Count(one => one.Car.IsAlive) == 7);
        others[0].GetRequired<ScriptedPlayer>().Avatar!.RPC_DisplayEmoji(5);
        await player.Wait(0.5f);
        player.Check("everybody has a colour of his own", PlayersOf(player).Players.Select(one => one.ColorCode).Distinct().Count() == 8);
        await player.Picture("eight-players");
        await friend.Does(guest => guest.Picture("eight-players"));
        await player.Press(DrivingAction.PlayersList);
        await player.Wait(0.7f);
        await player.Picture("eight-players-list");
        await player.Press(Key.Escape);
        foreach (var other in others)
            other.Destroy();
        await player.Until("they have left", () => PlayersOf(player).Players.Count == 2);
    }
}
