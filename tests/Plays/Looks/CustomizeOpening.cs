using Movaria.Game.Cars.Ownership;
using Movaria.Game.Garage;
using Movaria.Game.Looks.Customize;
using Movaria.Game.Menus;
using Movaria.Game.Progress;
using Movaria.Game.Saving;
using Movaria.Game.Startup;

namespace Movaria.Plays.Looks;

/// <summary>Makes a car the player's, puts it on the stand and opens the customize screen.</summary>
internal sealed class CustomizeOpening : Opening
{
    /// <summary>One that has kits and takes most parts.</summary>
    public string Car { get; init; } = "veyle";

    public override async Task Open(GameHost game)
    {
        await new GarageOpening().Open(game);
        UIMainFlow.GoBackGarage();
        InventoryManager.Instance.AddCarToInventory(Car);
        PersistentDataManager.Instance.GetDataHandler<ProgressDataHandler>().SelectCar(Car);
        await GarageCarSpawner.Instance.SpawnCar(LoadGarageCarStep.ResolveSelection());
        UIManager.Instance.OpenScreen<CustomizeScreen>();
        await Wait.RealSeconds(Tempo.Panel.Seconds);
    }
}
