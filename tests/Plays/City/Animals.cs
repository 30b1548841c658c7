/*
 * Takes three pictures of each animal in the scene, from its side, front and back, with the camera
 * placed in proportion to the animal's height.
 */
using Movaria.Game.City.Herds;
using Movaria.Game.Scenarios.Animals;

namespace Movaria.Plays.City;

/// <summary>Shows every animal of the herds from near, in all that it does.</summary>
internal sealed class Animals : Play
{
    public override bool RunsInCi => false;

    public override async Task Run(Player player)
    {
        await player.Open<AnimalsOpening>();
        await player.Wait(0.5f);
        foreach (var animal in player.Game.World.FindAll<AnimalAnimator>().ToList())
        {
            string name = animal.Object.Name.ToLowerInvariant().Replace(' ', '-');
            float size = animal.Model.Kind.Height;
            var middle = animal.Transform.Position + Vector3.UnitY * .75f * size;
            // The offsets follow the world's axes and not the animal's own, so the names fit only
            // animals that face along Z. At a height of 2 the side view stands 4.6 away in X.
            foreach (
                var (side, way) in ((string, Vector3)[])
                    [("side", new(2.3f, .35f, .9f)), ("front", new(.9f, .45f, 2.3f)), ("back", new(-1.1f, .4f, -2.1f))]
            )
                await player.PictureFrom(middle + way * size, middle + Vector3.UnitZ * .1f * size, $"{name}-{side}", 44);
        }
    }
}
