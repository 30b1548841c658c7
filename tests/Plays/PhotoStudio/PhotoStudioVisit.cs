using Movaria.Game.PhotoStudio;
using Movaria.Plays.Menus;

namespace Movaria.Plays.PhotoStudio;

internal sealed class PhotoStudioVisit : ScreenVisit
{
    public override Opening Opening => new PhotoStudioOpening();

    public override async Task Walk(Player player, Func<string, Task> look)
    {
        foreach (string page in (string[])["setPage", "lensPage", "cameraPage", "carPage"])
        {
            await player.Click(page);
            await look($"photo-studio-{page}");
        }

        await player.Click("photoButton");
        await player.Click("showPicture");
        await look("photograph");
        await player.Click("ClosePhotograph");
        await player.Wait(Tempo.Panel.Seconds);
    }
}
