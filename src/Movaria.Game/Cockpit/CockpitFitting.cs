/*
 * Fits out a car's cabin and glass according to its CarRole. Fit goes from what cars share to what
 * only the player needs, and returns early on the way: another's car stops after driver and glass,
 * one on show after the cluster. The player's car goes on to wipers, dashboard controller, head
 * unit, reversing camera and cabin lamp, which CarInterior ties together. Parts are handed to one
 * another as they are made, so the order of the steps matters.
 */
using Movaria.Cars.Interior;
using Movaria.Game.Cameras.Mirrors;
using Movaria.Game.Cockpit.Glass;
using Movaria.Game.Driving;
using Movaria.Rendering.Lighting;
using Movaria.Rendering.Materials;
using SkiaSharp;

namespace Movaria.Game.Cockpit;

/// <summary>Brings the cabin of the player's car to life. Of another's, only the driver and the rain on the glass are seen; in one on show nobody sits.</summary>
internal sealed class CockpitFitting : CarFitting
{
    public override void Fit(SceneObject car, CarBlueprint blueprint, CarRole role)
    {
        var container = car.GetRequired<CarContainer>();
        var (cabin, seat) = (container.Interior, blueprint.Workshop.Seating);
        var wheel = cabin.Add(new SteeringWheelController());
        if (role != CarRole.OnShow)
            cabin
                .AddChild("Driver", at: Pose.At(seat.Hip - Vector3.UnitY * 0.8f))
                .Add(
                    new CharacterPlacer
                    {
                        Seat = seat,
                        Wheel = wheel,
                        Floor = CabinBuilder.Floor(blueprint.Design, seat),
                        IsPlayers = role == CarRole.Player,
                    }
                );
        if (role == CarRole.Other)
        {
            // Without the mask no WipersController is looked up; this car is not given one here.
            container.Exterior.Add(new DevicePerformanceGlassMaterialPicker(blueprint.Workshop) { HasWiperMask = false });
            return;
        }

        var accent = AccentOf(blueprint.Design.Category);
        // A car on show gets the cluster as well, but no controller is added here to feed it.
        var elements = cabin.AddChild("Cluster", at: seat.Cluster).Add(new DashboardElementsContainer { Accent = accent });
        if (role == CarRole.OnShow)
            return;

        // Has to be on the exterior before the glass picker, since the WiperMask which that may
        // create requires it there.
        container.Exterior.Add(new WipersController());
        container.Exterior.Add(new DevicePerformanceGlassMaterialPicker(blueprint.Workshop));
        cabin.Add(new VehicleDashboardController { Elements = elements });
        // The shift of a millimetre is along the screen's own Z axis, so the gap stays the same
        // however the screen is tilted.
        var screen = cabin.AddChild("HeadUnit", at: seat.Screen with { Position = seat.Screen.ToWorld(new Vector3(0, 0, -0.001f)) });
        // One metre up and 8 cm off the tail, turned to face backwards and pitched by 24 degrees.
        var behind = Pose.At(new Vector3(0, 1, blueprint.Design.Size.TailZ - 0.08f), new Vector3(24, 180, 0));
        var camera = container
            .Exterior.AddChild("ReverseCamera", at: behind)
            .Add(
                new ReverseCamera
                {
                    Pixels = (384, 216),
                    FieldOfView = 72,
                    Glass = screen.Transform,
                }
            );
        // An SKColor converts to alpha, red, green and blue from the top byte down; the mask drops
        // the alpha and leaves the RRGGBB number.
        var colour = Colour.Hex((int)((uint)accent & 0xFFFFFF));
        var light = new LocalLight
        {
            Colour = Vector3.Lerp(colour, Vector3.One, 0.6f) * 0.15f,
            Range = 1.6f,
            On = false,
        };
        cabin.Add(
            new CarInterior
            {
                HeadUnit = screen.Add(new HeadUnit { Map = cabin.Add(new DashboardMinimap()), Camera = camera }),
                RearCarCamera = camera,
                CabinLamp = cabin.AddChild("CabinLamp", at: Pose.At(seat.Eye + new Vector3(0.15f, 0.16f, 0.3f))).Add(new Lamp { Light = light }),
            }
        );
    }

    /// <summary>
    /// Categories not named here fall to the default, so a new one needs no entry.
    /// </summary>
    private static SKColor AccentOf(string category) =>
        category switch
        {
            "sports" or "super" or "hyper" => Palette.Brake,
            "classic" or "bus" or "truck" or "van" => Palette.Amber,
            _ => Palette.Route,
        };
}
