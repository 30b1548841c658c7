using Movaria.Game.Cockpit;
using Movaria.Game.Driving;

namespace Movaria.Game.Scenarios.Authoring;

/// <summary>Takes the cars away from around their drivers, to see from all sides how they sit and hold the wheel.</summary>
public sealed class ActivateInteriorMesh : Component
{
    public void ActivateMesh()
    {
        foreach (var driver in World.FindAll<CharacterPlacer>())
        {
            var car = driver.Object.GetInParents<CarContainer>()!;
            car.CarState.IsInterior.Set(true);
            car.Object.GetRequired<CarLooks>().Enabled = false;
        }
    }
}
