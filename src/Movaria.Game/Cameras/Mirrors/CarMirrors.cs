using Movaria.Cars.Parts;
using Movaria.Game.Driving;

namespace Movaria.Game.Cameras.Mirrors;

/// <summary>Puts a camera behind each mirror that the player's car has, set as a driver would set it.</summary>
internal sealed class CarMirrors : CarFitting
{
    private const int PixelsPerMetre = 1700;

    public override void Fit(SceneObject car, CarBlueprint blueprint, CarRole role)
    {
        if (role != CarRole.Player)
            return;

        var body = car.GetRequired<CarLooks>().BodyShell;
        var model = blueprint.Workshop.Model;
        Add(MirrorGlass.Centre, across: 42, side: 0, turn: 0);
        Add(MirrorGlass.Left, across: 36, side: -1, turn: 1);
        Add(MirrorGlass.Right, across: 40, side: 1, turn: 1);

        void Add(string slot, float across, int side, int turn)
        {
            if (MirrorGlass.Find(model, slot) is not var (centre, size))
                return;

            bool isTall = size.Y > size.X;
            across *= isTall ? 0.7f : 1;
            float tall = 2 * float.RadiansToDegrees(MathF.Atan(MathF.Tan(float.DegreesToRadians(across / 2)) * size.Y / size.X)),
                detail = PixelsPerMetre * (isTall ? 0.5f : 1);
            // A door mirror keeps a strip of the own flank in view.
            var mirror = body.AddChild(slot, at: Pose.At(centre, new Vector3(isTall ? 12 : 1.5f, 180 - side * across * 0.3f, 0)));
            mirror.Add(
                new MirrorCamera
                {
                    Slot = slot,
                    Glass = mirror.Transform,
                    Pixels = ((int)(size.X * detail), (int)(size.Y * detail)),
                    FieldOfView = tall,
                    // The middle one begins behind the car: it shows the road, not head rests and load.
                    Near = side == 0 ? centre.Z - blueprint.Design.Size.TailZ + 0.2f : 0.15f,
                    FramesBetweenUpdate = 2,
                    FramesUpdateOffset = turn,
                }
            );
        }
    }
}
