using Movaria.Game.Lessons.Career;
using Movaria.Game.Menus;
using Movaria.Game.States;

namespace Movaria.Game.Lessons.Choosing;

/// <summary>Car, van, truck or bus: stars open the larger ones. Until the first of them does, it is passed over.</summary>
public sealed class VehicleTypeSelectionScreen : BaseScreen
{
    private const string LastChoiceKey = "LessonVehicleType";

    [Inject]
    private LessonAtlas _atlas;

    [Inject]
    private Preferences _preferences;

    public enum Action
    {
        Select,
    }

    public override Enum[] OpenedBy => [GameStateID.Missions];

    public override Enum? ChooseUnasked()
    {
        if (Enum.GetValues<VehicleType>().Count(VehicleUnlocks.IsOpen) > 1)
            return null;
        Choose(VehicleType.Car);
        return Action.Select;
    }

    // By the time that the player has chosen, the next screen's map is under way.
    protected override void OnOpen() => _atlas.Get(VehicleType.Car, LevelManager.DEFAULT_MAP_NAME).Forget();

    private static void Choose(VehicleType type) => GameStateManager.Instance.Plan = GameStateManager.Instance.Plan with { VehicleType = type };

    protected override Element Build()
    {
        var cards = new Row(20).Holding([.. Enum.GetValues<VehicleType>().Select(Card)]);
        return Page("VEHICLE_TYPE_TITLE", cards.StaggerChildren(60, 0).AtMost(1500, 620)).Frosted();
    }

    // The focus starts on the last choice, also that of yesterday.
    private Element Card(VehicleType vehicleType)
    {
        var card = RegisterAction(Action.Select, new VehicleCategorySelectionButton(vehicleType, Strings).Grows(), () =>
        {
            Choose(vehicleType);
            _preferences.Set(LastChoiceKey, (int)vehicleType);
        });
        return _preferences.Get(LastChoiceKey, (int)VehicleType.Car) == (int)vehicleType ? Focused(card) : card;
    }
}
