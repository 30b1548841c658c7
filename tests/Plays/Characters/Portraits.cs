/*
 * Borrows the garage for its light, hides the turntable and the interface, and sets the characters
 * up at the holder's place once for each of three turns. At every turn both looks are
 * photographed, first as a group in a wide picture, then figure by figure through OneByOne with
 * the same camera. The "Portraits" object is destroyed after each turn, so that its figures do not
 * stand in the next turn's pictures.
 */
using Movaria.Engine.Window;
using Movaria.Game.Characters;
using Movaria.Game.City;
using Movaria.Game.Garage.Drivers;
using Movaria.Game.Garage.Showroom;
using Movaria.Game.Options.Quality;
using Movaria.Game.Startup;

namespace Movaria.Plays.Characters;

/// <summary>The faces of all characters in the light of the garage: from the front, the side and between, in both looks.</summary>
internal sealed class Portraits : Play
{
    public override bool RunsInCi => false;

    public override async Task Run(Player player)
    {
        await player.Open<GarageOpening>();
        var holder = player.Game.World.Find<GarageCharacterHolder>()!;
        var place = Pose.At(holder.Transform.Position, new Vector3(0, Hall.BestCorner, 0));
        holder.Turntable.Object.Active = false;
        player.Game.Get<UiRoot>().Screen.Content.Visible = false;
        player.Game.Get<Display>().Resize(2560, 514);
        var quality = QualitySettingsManager.Instance;
        foreach (var (name, turn) in ((string, float)[])[("front", 0), ("between", 38), ("side", 90)])
        {
            await new PortraitsOpening { Place = place, Turn = turn }.Open(player.Game);
            foreach (bool isPlain in (bool[])[false, true])
            {
                quality.IsPlain = isPlain;
                quality.Apply();
                await player.Wait(0.3f);
                string look = isPlain ? name + "-plain" : name;
                await player.Picture(look);
                await OneByOne(player, look);
            }

            player.Game.World.FindObject("Portraits")!.Destroy();
            await player.Wait(0.1f);
        }
    }

    private static async Task OneByOne(Player player, string look)
    {
        var display = player.Game.Get<Display>();
        // Kept because the caller's group pictures need the wide format, while single figures are
        // taken in a square.
        var size = display.Size;
        display.Resize(720, 720);
        var eye = player.Game.World.Find<FreeCamera>()!;
        eye.Enabled = false;
        var away = eye.Transform.LocalAngles;
        foreach (var figure in player.Game.World.FindAll<PosedFigure>().OrderBy(figure => figure.Name))
        {
            var offset = eye.Transform.LocalPosition - figure.Transform.LocalPosition;
            // Atan2 gives the yaw from the figure to the eye, and 180 more turns it round to look
            // from the eye at the figure: an offset of (1, 1) in X and Z gives 45, so 225. Both
            // positions are local and must share one frame.
            eye.Transform.LocalAngles = away with { Y = 180 + MathF.Atan2(offset.X, offset.Z) * 180 / MathF.PI };
            await player.Wait(0.1f);
            await player.Picture($"{look}-{figure.Name}");
        }

        // The next look's group picture uses this camera again.
        eye.Transform.LocalAngles = away;
        display.Resize(size.Width, size.Height);
    }
}
