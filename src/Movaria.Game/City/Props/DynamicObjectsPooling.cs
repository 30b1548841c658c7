using Movaria.City.Drawing;
using Movaria.City.Solids;
using Movaria.Physics.Bodies;

namespace Movaria.Game.City.Props;

/// <summary>Keeps the bodies that no prop needs just now, by model, and makes more when they run out.</summary>
internal sealed class DynamicObjectsPooling(SceneObject parent, CityMap map)
{
    private readonly Dictionary<string, (PropShape? Shape, Stack<DynamicObject> Spare)> _models = [];
    private int _made;

    public bool IsSolid(PlacedProp prop) => EntryOf(prop).Shape is not null;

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
            var shape = prop.IsCar ? PropShape.Of(map.Fleet[prop.Model]) : PropShape.Of(prop.Model, map.Generated.PropModels[prop.Model][0]);
            _models[prop.Model] = entry = (shape, []);
        }

        return entry;
    }

    private DynamicObject Make(string model, PropShape shape)
    {
        var home = parent.AddChild(model);
        home.Layer = Layers.Props;
        home.Transform.Position = new Vector3(_made % 32 * 30, -2000, _made++ / 32 * 30);
        var definition = new BodyDefinition
        {
            Colliders = shape.Colliders,
            Motion = shape.Mass > 0 ? BodyMotion.Dynamic : BodyMotion.Static,
            Mass = shape.Mass,
            Friction = .6f,
        };
        return home.Add(
            new DynamicObject
            {
                Shape = shape,
                Shelf = home.Transform.Position,
                Definition = definition,
            }
        );
    }
}
