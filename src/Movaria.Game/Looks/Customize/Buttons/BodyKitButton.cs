using Movaria.Game.Cars;
using Movaria.Game.Looks.Customize.States;
using Movaria.Game.Texts;

namespace Movaria.Game.Looks.Customize.Buttons;

/// <summary>The stock car or one of its kits.</summary>
public sealed class BodyKitButton : SelectableTile
{
    private readonly string _carName;
    private readonly TuningStateContext _context;

    public BodyKitButton(CarVariation variation, TuningStateContext context)
        : base(variation.Kit?.Name ?? Localized.Text("STOCK"))
    {
        Name = _carName = variation.CarName;
        _context = context;
        Clicked += () => context.Messenger.Publish(Topics.Customization.CAR_VARIATION_SELECTED, _carName);
    }

    public override void Refresh()
    {
        IsSelected = _context.Vehicle.VariationId == _carName;
        Picture.Image = _context.Icons.Find(_carName);
        if (BodyKitState.IsOwned(_carName))
            ShowOwned(CarsManager.Instance.IsVariationSelected(_carName));
        else
            ShowPrice(_carName);
    }
}
