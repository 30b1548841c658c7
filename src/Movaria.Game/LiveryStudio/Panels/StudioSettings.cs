using Movaria.Engine.Window;
using Movaria.Game.Livery;
using Movaria.Game.Texts;

namespace Movaria.Game.LiveryStudio.Panels;

/// <summary>How the decals shine, and how near the car is seen.</summary>
internal sealed class StudioSettings : Element
{
    public StudioSettings(LiveryTarget car, StudioCamera camera)
    {
        var metallic = new Slider(0, 1, car.DecalMetallic, 0.05f).Named("DecalMetallic");
        var smoothness = new Slider(0, 1, car.DecalSmoothness, 0.05f).Named("DecalSmoothness");
        metallic.Changed += value => car.SetDecalMaterial(value, smoothness.Value);
        smoothness.Changed += value => car.SetDecalMaterial(metallic.Value, value);
        var distance = new Slider(0, 1, camera.Closeness, 0.05f).Named("CameraDistance");
        distance.Changed += value => camera.Closeness = value;
        // The wheel, the triggers and recentring change it, too.
        camera.ClosenessChanged += value => distance.Set(value, notify: false);
        var flat = new Toggle(camera.IsFlat).Named("FlatView");
        flat.Changed += isOn => camera.IsFlat = isOn;
        camera.IsFlatChanged += isOn => flat.Set(isOn, notify: false);
        Add(
            new Column(Space.M)
            {
                Captioned("LIVERY_METALLIC", metallic),
                Captioned("LIVERY_SMOOTHNESS", smoothness),
                Captioned("LIVERY_CAMERA_DISTANCE", distance),
                new Row(Space.S)
                {
                    new Label(Localized.Text("LIVERY_FLAT_VIEW", Desktop.SignOn(Key.O)), TypeScale.Label, Palette.Mist).Shrinking().Grows(),
                    flat,
                }.Packs(Align.Center),
            }
        );
    }

    private static Column Captioned(string key, Slider slider) =>
        new() { new Label(Localized.Text(key), TypeScale.Label, Palette.Mist).Shrinking(), slider };
}
