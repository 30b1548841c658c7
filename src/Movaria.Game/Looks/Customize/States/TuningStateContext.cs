using Movaria.Game.Looks.Customize.Lists;
using Movaria.Game.Looks.Parts;

namespace Movaria.Game.Looks.Customize.States;

/// <summary>What lists and states share during one visit of the screen.</summary>
public sealed class TuningStateContext
{
    public TuningStateContext(VehicleTuningController tuningController, PartIcons icons, Messenger messenger, Log log)
    {
        (TuningController, Icons, Messenger, Log) = (tuningController, icons, messenger, log);
        Bus = new MessagingBase(messenger);
        View = new CustomizeView(Bus, messenger);
        Icons.Drawn += View.Parts.Refresh;
    }

    public VehicleTuningController TuningController { get; }

    public Messenger Messenger { get; }

    public Log Log { get; }

    /// <summary>Its subscriptions end with the visit.</summary>
    public MessagingBase Bus { get; }

    public CustomizeView View { get; }

    public PartIcons Icons { get; }

    /// <summary>The car on the stand; there before any category opens.</summary>
    public BaseCustomizableVehicle Vehicle { get; set; } = null!;

    public CarPartData SavedPartOn(string anchorId) =>
        TuningController
            .GetSavedTuningData(Vehicle)
            .CarPartCollection.GetCarParts()
            .Select(part => TuningController.Repository.GetPartById(part.Id))
            .FirstOrDefault(part => part?.AnchorId == anchorId)
        ?? Vehicle.MappedAnchors[anchorId].DefaultPart;

    /// <summary>The id under which the list shows a part: that of the stock part if the car or its kit has it anyway.</summary>
    public string TileIdOf(CarPartData part) => part.IsAmong(Vehicle.StockParts) ? Vehicle.MappedAnchors[part.AnchorId].DefaultPart.Id : part.Id;
}
