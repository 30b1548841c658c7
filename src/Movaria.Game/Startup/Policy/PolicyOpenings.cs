using Movaria.Engine.Playing;

namespace Movaria.Game.Startup.Policy;

/// <summary>The game behind the privacy policy's menu: it goes on to the garage once that is accepted.</summary>
public sealed class PrivacyPolicyOpening : Opening
{
    public override async Task Open(GameHost game)
    {
        var home = game.World.Create("Bootstrap");
        home.KeepAcrossScenes();
        var bootstrap = home.Add(new Bootstrap { StartsGame = false });
        await bootstrap.Finished;
        home.AddChild(nameof(PrivacyPolicyMenu)).Add(new PrivacyPolicyMenu(bootstrap)).Show();
    }
}

/// <summary>The question for the player's age, over the garage.</summary>
public sealed class AgeOpening : Opening
{
    public override async Task Open(GameHost game)
    {
        await new GarageOpening().Open(game);
        var question = game.World.Create("Age").Add(new UIAgeSlider());
        new ConsentAndPrivacyHandler(question, game.Get<Messenger>(), game.Get<Log>()).ShowConsentAndPrivacy().Forget();
    }
}
