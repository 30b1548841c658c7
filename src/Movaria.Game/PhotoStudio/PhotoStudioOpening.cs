using Movaria.Engine.Playing;
using Movaria.Game.Loading;
using Movaria.Game.Startup;
using Movaria.Game.States;

namespace Movaria.Game.PhotoStudio;

/// <summary>The selected car in the first studio.</summary>
public class PhotoStudioOpening : Opening
{
    protected virtual string Scene => PhotoStudioMaps.PHOTO_STUDIO_1;

    public override async Task Open(GameHost game)
    {
        await new GarageOpening().Open(game);
        GameStateManager.Instance.Plan = GameStateManager.Instance.Plan with { SceneName = Scene };
        GameStateManager.Instance.Enter<PhotoStudioGameState>();
        await SceneLoaderManager.Settled();
    }
}

/// <summary>The selected car on the terrace.</summary>
public sealed class PhotoTerraceOpening : PhotoStudioOpening
{
    protected override string Scene => PhotoStudioMaps.PHOTO_STUDIO_2;
}
