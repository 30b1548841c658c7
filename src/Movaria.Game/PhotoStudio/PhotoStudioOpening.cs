using Movaria.Game.Startup;
using Movaria.Game.States;

namespace Movaria.Game.PhotoStudio;

/// <summary>The selected car in the first studio.</summary>
public class PhotoStudioOpening : ModeOpening<PhotoStudioGameState>
{
    protected virtual string Scene => PhotoStudioMaps.PHOTO_STUDIO_1;

    protected override Journey Prepare(Journey plan) => plan with { SceneName = Scene };
}

/// <summary>The selected car on the terrace.</summary>
public sealed class PhotoTerraceOpening : PhotoStudioOpening
{
    protected override string Scene => PhotoStudioMaps.PHOTO_STUDIO_2;
}
