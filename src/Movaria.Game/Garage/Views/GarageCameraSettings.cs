/*
 * Works out camera views and painting limits from a car's measures and named points. WholeCar
 * picks the distance at which the car fills the share of the picture that the framing grants it,
 * while OfAnchor aims at a single part and returns null where the whole car should be shown. Both
 * are pure calculations in the car's space, with the nose towards positive Z and the right side at
 * positive X.
 */
using Movaria.Cars.Design;
using Movaria.Game.Looks.Customize;
using Movaria.Game.States;
using static Movaria.Game.Looks.AnchorNames;

namespace Movaria.Game.Garage.Views;

/// <summary>How far the view may go while a livery is painted, in metres and shares of the usual distance.</summary>
public readonly record struct LiveryCameraLimits(Vector2 MaxPanOffset, Vector2 SliderZoomRange, float MaxWorldY)
{
    public float MinWorldY => 0.25f;

    public float RayOriginPullback => 2;
}

/// <summary>The views of a car. They follow from its measures, so a new car needs no entry.</summary>
public static class GarageCameraSettings
{
    private const float Around = 38,
        Lens = 27,
        UsualLength = 4.9f;

    /// <summary>
    /// Any type other than Car and Van gets the widest limits.
    /// </summary>
    public static LiveryCameraLimits GetLiveryCameraLimits(VehicleType type) =>
        type switch
        {
            VehicleType.Car => new(MaxPanOffset: new(2.4f, 1.1f), SliderZoomRange: new(0.3f, 1.15f), MaxWorldY: 3.9f),
            VehicleType.Van => new(new(3, 1.6f), new(0.25f, 1.1f), MaxWorldY: 9),
            _ => new(new(6, 2.2f), new(0.15f, 1.1f), MaxWorldY: 14),
        };

    public static GarageView WholeCar(CarDesign car, CarFraming framing, float aspect)
    {
        var size = car.Size;
        // A small car is left a little smaller in the picture, and a bus may fill more of it.
        float length = size.NoseZ - car.RearEnd;
        // Moves the length part of the way to 4.9: a car of 4 m counts as 4.36, a bus of 12 m as
        // about 10.9.
        length = float.Lerp(length, UsualLength, length < UsualLength ? 0.4f : 0.15f);
        // The picture height needed at the car's distance, once for its length and once for its
        // height with a fifth to spare; the larger wins, so neither is cut off.
        float seenHeight = MathF.Max(length / (framing.Size.X * aspect), size.Height * 1.2f / framing.Size.Y);
        // Half the height over the tangent of half the lens angle: 3 m to be seen gives 1.5 / tan
        // 13.5°, about 6.2 m.
        float distance = seenHeight / 2 / MathF.Tan(float.DegreesToRadians(Lens / 2));
        var middle = new Vector3(0, size.Height * 0.44f, (size.NoseZ + car.RearEnd) / 2);
        return new(middle, Around, Pitch: size.Height > 2.3f ? 0 : 4.5f, distance, Lens) { ScreenPosition = framing.Centre };
    }

    /// <summary>Null for an anchor that is shown with the whole car.</summary>
    public static GarageView? OfAnchor(string anchorId, CarDesign car, IReadOnlyDictionary<string, Vector3> points)
    {
        var (size, side) = (car.Size, car.Side);
        // Read for every anchor, even those that end in null, so each car must have this point;
        // the others are looked up only in their own case.
        var eye = points["camera.driver"];
        // Stays 1 up to a height of 1.9 and grows from there: at 3.8 a close view steps back from
        // 3.3 to 6.6.
        float half = size.Width / 2,
            scale = MathF.Max(1, size.Height / 1.9f);
        GarageView Close(Vector3 aim, float around, float pitch, float distance) => new(aim, around, pitch, distance * scale, FieldOfView: 32);

        // At 185 degrees the eye ends up a little behind the driver's point, looking forward.
        // IsInterior makes the path cut instead of glide, and narrows the turning.
        GarageView Inside(float belowEye, float pitch) =>
            new(new(0.08f, eye.Y - belowEye, eye.Z + 0.75f), Around: 185, pitch, Distance: 0.95f, FieldOfView: 62) { IsInterior = true };

        return anchorId switch
        {
            PAINT_RIM_ANCHOR or RIM_ANCHOR => Close(points["wheel.front.right"], 72, 5, 3.3f),
            TIRE_ANCHOR => Close(points["wheel.front.right"], 58, 6, 3.3f),
            PAINT_WINDSHIELD_ANCHOR => Close(new(0, eye.Y - 0.3f, eye.Z + 0.5f), 42, 13, 6.6f),
            PAINT_LED_ANCHOR => Close(points["light.head.right"] with { X = half * 0.3f }, 22, 6, 4),
            FRONT_BUMPER_ANCHOR => Close(new(0, 0.55f * scale, size.NoseZ - 0.4f), 26, 5, 4.8f),
            REAR_BUMPER_ANCHOR => Close(new(0, 0.6f * scale, size.TailZ + 0.4f), 154, 5, 4.8f),
            EXHAUST_ANCHOR => Close(new(0, 0.45f, size.TailZ + 0.1f), 162, 2, 3.8f),
            LICENSE_PLATE_ANCHOR => Close(points["plate.rear"], 170, 5, 2.6f),
            SKIRTS_ANCHOR => Close(new(half, 0.5f, 0), 74, 3, size.Wheelbase * 2.3f),
            FENDERS_ANCHOR => Close(new(half * 0.5f, 0.6f, size.FrontAxle * 0.4f), 52, 6, 6.4f),
            BONNET_ANCHOR => Close(new(0, side.Bonnet - 0.2f, size.FrontAxle), 28, 22, 5.4f),
            SPOILER_ANCHOR => Close(new(0, (side.Tail + size.Height) / 2 - 0.3f, size.TailZ + 0.7f), 142, 12, 5.4f),
            MIRRORS_ANCHOR => Close(new(half, side.BeltFront + 0.05f, eye.Z + 0.7f), 42, 9, 2.6f),
            ROOF_ANCHOR => Close(new(0, size.Height - 0.15f, eye.Z - 0.3f), 55, 14, 6.4f),
            LED_STRIP_ANCHOR or DASHBOARD_BUTTONS_ANCHOR => Inside(belowEye: 0.4f, pitch: 20),
            BOBBLE_HEAD_ANCHOR or HANGING_OBJECT_ANCHOR => Inside(belowEye: 0.14f, pitch: 6),
            _ => null,
        };
    }
}
