using Movaria.Engine.Window;
using Movaria.Game.Characters;
using Movaria.Game.Garage.Drivers;
using Movaria.Game.Garage.Showroom;
using Movaria.Game.Startup;

namespace Movaria.Plays.Characters;

/// <summary>The faces of all characters in the light of the garage: from the front, the side and between.</summary>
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
        player.Game.Get<Display>().Resize(2560, 620);
        foreach (var (name, turn) in ((string, float)[])[("front", 0), ("between", 38), ("side", 90)])
        {
            await new PortraitsOpening { Place = place, Turn = turn }.Open(player.Game);
            await player.Wait(0.3f);
            await player.Picture(name);
            player.Game.World.FindObject("Portraits")!.Destroy();
            await player.Wait(0.1f);
        }
    }
}
