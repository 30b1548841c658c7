using Movaria.Game.Options;

namespace Movaria.Game.City.Props;

/// <summary>Keeps the map's speed signs in the unit that the player has chosen.</summary>
internal sealed class MeshSwitchUnits : Component
{
    protected override void OnCreated() => Listen(Topics.Settings.UNITS, OnUnitsChanged);

    protected override void OnStarted() => SwitchUnitSign();

    private static void SwitchUnitSign() => CityMap.Instance.Scene.LetterSpeedSigns(SpeedConverter.OnSign);

    private void OnUnitsChanged(int units) => SwitchUnitSign();
}
