/*
 * Shows a group of car parts as one tile and turns its presses into messages. Refresh compares the
 * group with the part now on the car, which lights the tile, and with the saved part, which
 * decides the tag; a part tried on but not owned is therefore lit and still shows its price. A
 * press only publishes a message, and the tile looks the same until Refresh runs again.
 */
using Movaria.Game.Looks.Customize.States;
using Movaria.Game.Looks.Parts;
using Movaria.Game.Texts;

namespace Movaria.Game.Looks.Customize.Buttons;

/// <summary>A part. A press tries it on, a second one takes it off.</summary>
public sealed class UIMiniVisualTuning : SelectableTile
{
    private readonly TuningStateContext _context;

    public UIMiniVisualTuning(CarPartDataUI group, TuningStateContext context)
        : base(Localized.Text(group.GetSelectedPart().PartName))
    {
        (Group, _context, Name) = (group, context, group.FirstPart);
        Sign = group.GetSelectedPart() is { IsStock: true, PartType: CarPartType.Interior } ? Symbol.Cancel : null;
        Clicked += ToggleValue;
    }

    public CarPartDataUI Group { get; }

    public override void Refresh()
    {
        var vehicle = _context.Vehicle;
        string anchor = Group.GetSelectedPart().AnchorId;
        IsSelected = Group.IsSelected = Group.HasPart(_context.TileIdOf(vehicle.MappedAnchors[anchor].Part), out int index);
        // A negative index becomes 0, so a group that is not on the car is shown and priced by its
        // first part.
        Group.SelectedPartIndex = Math.Max(0, index);

        var part = Group.GetSelectedPart();
        bool isFitted = _context.TileIdOf(_context.SavedPartOn(anchor)) == part.Id;
        Picture.Image = _context.Icons.Find(part.Id);
        if (isFitted || _context.TuningController.IsOwned(vehicle, part))
            ShowOwned(isFitted);
        else
            ShowPrice(part.Id);
    }

    private void ToggleValue()
    {
        var part = Group.GetSelectedPart();
        // A lit stock part is not taken off: pressing it publishes the selection once more.
        if (Group.IsSelected && !part.IsStock)
            _context.Messenger.Publish(Topics.Customization.CAR_PART_GROUP_DESELECTED, (Group, part.Id));
        else
            _context.Messenger.Publish(Topics.Customization.CAR_PART_GROUP_SELECTED, Group);
    }
}
