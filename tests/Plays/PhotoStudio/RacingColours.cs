using Movaria.Cars.Body;
using Movaria.Game.Garage;
using Movaria.Game.Livery;
using Movaria.Game.Livery.Layers;
using SkiaSharp;

namespace Movaria.Plays.PhotoStudio;

/// <summary>Two stripes from nose to tail, and a number on both doors.</summary>
internal static class RacingColours
{
    private static readonly SKColorF Black = new(0.01f, 0.01f, 0.012f),
        White = new(0.9f, 0.9f, 0.88f);

    /// <summary>Puts them on the car on the stand, as the editor would.</summary>
    public static void Paint(GameHost game, string number)
    {
        var car = GarageCarSpawner.Instance.ActiveCar!.Object.GetRequired<LiveryTarget>();
        var (layers, decals, map, size) = (game.Get<LayerManager>(), game.Get<DecalCatalogue>(), car.Map, car.Looks.Design.Size);
        car.BeginEditing(layers);
        layers.ClearAllLayers();
        float middle = (size.FrontAxle + size.RearAxle) / 2,
            belt = size.Height * 0.46f;
        foreach (float x in (float[])[-0.2f, 0.2f])
        foreach (var view in (LiveryView[])[LiveryView.Top, LiveryView.Front, LiveryView.Back])
            Add("Square", view, new(x, size.Height / 2, middle), view == LiveryView.Top ? new(20, 0.26f) : new(0.26f, 20), Black);
        foreach (var view in (LiveryView[])[LiveryView.Left, LiveryView.Right])
        {
            Add("Circle", view, new(0, belt, middle), new(0.56f), White);
            layers.AddTextLayer(number, null, true, false, false, Black, Uv(view, new(0, belt, middle)), Scale(new(0.34f)), 0);
        }

        car.EndEditing();

        void Add(string decal, LiveryView view, Vector3 at, Vector2 metres, SKColorF colour) =>
            layers.AddLayer(decals.Find(decal), colour, Uv(view, at), Scale(metres), 0);

        Vector2 Uv(LiveryView view, Vector3 at) => map.At(view, at) is var uv ? uv with { Y = 1 - uv.Y } : default;

        Vector2 Scale(Vector2 metres) => metres * map.Scale / Decal.Size;
    }
}
