using Movaria.City.Drawing;
using Movaria.City.Solids;
using Movaria.Physics.Bodies;

namespace Movaria.Game.City.Props;

/// <summary>Keeps the bodies that no prop needs just now, by model. They are made ahead, and more if they run out.</summary>
internal sealed class DynamicObjectsPooling(SceneObject parent, CityMap map)
{
    private readonly Dictionary<string, (PropShape? Shape, Stack<DynamicObject> Spare)> _models = [];

    public bool IsSolid(PlacedProp prop) => EntryOf(prop).Shape is not null;

    /// <summary>Has so many bodies ready for props like this one. Call it before any is taken.</summary>
    public void StockFor(PlacedProp prop, int count)
    {
        var (shape, spare) = EntryOf(prop);
        while (spare.Count < count)
            spare.Push(Make(prop.Model, shape!));
    }

    public DynamicObject Take(PlacedProp prop)
    {
        var (shape, spare) = EntryOf(prop);
        var body = spare.Count > 0 ? spare.Pop() : Make(prop.Model, shape!);
        body.PutInPosition(prop);
        return body;
    }

    public void PutBack(DynamicObject body)
    {
        EntryOf(body.Prop!).Spare.Push(body);
        body.Release();
    }

    private (PropShape? Shape, Stack<DynamicObject> Spare) EntryOf(PlacedProp prop)
    {
        if (!_models.TryGetValue(prop.Model, out var entry))
        {
            var shape = prop.IsCar ? PropShape.Of(map.Fleet[prop.Model]) : map.Generated.PropModels[prop.Model].Shape;
            _models[prop.Model] = entry = (shape, []);
        }

        return entry;
    }

    private DynamicObject Make(string model, PropShape shape)
    {
        var home = parent.AddChild(model);
        home.Layer = Layers.Props;
        var definition = new BodyDefinition
        {
            Colliders = shape.Colliders,
            Motion = shape.Mass > 0 ? BodyMotion.Dynamic : BodyMotion.Static,
            Mass = shape.Mass,
            Friction = .6f,
        };
        var body = home.Add(new DynamicObject { Shape = shape, Definition = definition });
        home.Active = false;
        return body;
    }
}
