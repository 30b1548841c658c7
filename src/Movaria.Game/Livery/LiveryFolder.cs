using Movaria.Game.Saving;

namespace Movaria.Game.Livery;

internal sealed class LiveryFolder : IPlayerFolder
{
    public string Name => LiveryPersistence.LiveriesFolder;
}
