using Movaria.Engine.Playing;
using Movaria.Game.Startup;

namespace Movaria.Game.Profile;

/// <summary>The choice between several accounts. No screen leads to it, since the game signs in without a question.</summary>
public sealed class SignInOpening : Opening
{
    public override async Task Open(GameHost game)
    {
        await new GarageOpening().Open(game);
        var panel = game.World.Find<SignInPanel>() ?? game.World.Create("Sign in").Add(new SignInPanel());
        panel.Show(new SupportSettings(WebAccountEnabled: true, DeviceAccountEnabled: true, MessagesEnabled: true));
        await Wait.RealSeconds(Tempo.Panel.Seconds);
    }
}
