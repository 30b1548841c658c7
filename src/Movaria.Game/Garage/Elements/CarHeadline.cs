using Movaria.Game.Cars;

namespace Movaria.Game.Garage.Elements;

/// <summary>Class, make and drive of a car over its name, and a line on its character below.</summary>
internal sealed class CarHeadline(Strings strings) : Element
{
    private (CarRepo? Car, string Name) _shown;

    public void Show(CarRepo car, string name)
    {
        if (_shown == (car, name))
            return;
        _shown = (car, name);
        string category = strings.Get(car.GetCarCategory().TextKey()),
            facts = $"{car.Design.Make}  ·  {car.Design.Year}  ·  {strings.Get($"TRACTION_{car.GetTractionType()}")}";
        Clear();
        Add(
            new Column(Space.Xs)
            {
                new Row(12) { new Badge(category), new Label(facts, TypeScale.BodyStrong) }.Packs(Align.Center),
                new Label(name, TypeScale.Hero).Shrinking().Named("CarName"),
                new Label(strings.Get(car.GetCharacterKey()), TypeScale.Body).Shrinking(),
            }
        );
    }
}
