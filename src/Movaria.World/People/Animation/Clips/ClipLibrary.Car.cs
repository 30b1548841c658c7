namespace Movaria.People.Animation.Clips;

public sealed partial class ClipLibrary
{
    /// <summary>Height of the hips in a car seat, against standing.</summary>
    private const float Seat = -.41f;

    /// <summary>Where somebody who got out stands, seen from below the seat; the game moves the person there after "get-out".</summary>
    public static readonly Vector3 BesideCar = new(-.80f, 0, .17f);

    private static Sketch Seated(Sketch s) =>
        s.Hips(0, Seat, 0).Pelvis(-21, 0, 0).Back(0).Head(14).Foot(L, .03f, .15f, .66f, -32, 8).Foot(R, .00f, .15f, .68f, -32, 8);

    private static IEnumerable<Skit> AtTheCar()
    {
        yield return new Skit("sit", 6, true)
            .At(0, s =>
                Seated(s)
                    .Hand(L, .14f, -.43f, .30f, new(82, 84, 0), new(1, -.6f, -.2f))
                    .Hand(R, .14f, -.43f, .30f, new(82, 84, 0), new(1, -.6f, -.2f))
            )
            .At(3, s => s.Head(3, 7))
            .Back(6)
            .With(Alive(6));
        yield return GetOut();
    }

    /// <summary>The door is on the left: out with the left foot, duck under the roof, stand up beside the car.</summary>
    private static Skit GetOut() =>
        new Skit("get-out", 2.5f, false)
            .At(0, s => Seated(s).Arm(L, 44, 12, 20, 60).Arm(R, 44, 12, 20, 60))
            .At(.40f, s => s.Pelvis(-12, -26, 0).Back(8, -14).Head(4, -30).Foot(L, .32f, .30f, .40f, 8, 40).Arm(L, 46, 44, 0, 36))
            .At(.78f, s =>
                s.Hips(-.12f, Seat, .05f)
                    .Pelvis(-2, -56, 0)
                    .Back(18, -12)
                    .Head(10, -16)
                    .Foot(L, .64f, 0, .22f, 0, 76)
                    .Arm(L, 30, 40, 0, 40)
                    .Arm(R, 30, 20, 10, 50)
            )
            .At(1.18f, s =>
                s.Hips(-.40f, -.35f, .12f)
                    .Pelvis(18, -78, 0)
                    .Back(40)
                    .Head(-14)
                    .Foot(R, -.28f, .22f, .46f, 18, -40)
                    .Arm(L, 34, 22, 8, 40)
                    .Arm(R, 10, 40, 8, 40)
            )
            .At(1.58f, s =>
                s.Hips(-.66f, -.20f, .16f)
                    .Pelvis(16, -88, 0)
                    .Back(28)
                    .Head(-14)
                    .Foot(R, -.74f, .12f, .32f, 24, -84)
                    .Foot(L, .69f, 0, .08f, 0, 90)
                    .Arm(L, 16, 16, 8, 34)
                    .Arm(R, 22, 16, 8, 40)
            )
            .At(2.05f, s =>
                s.Hips(BesideCar.X, -.01f, BesideCar.Z).Pelvis(1, -90, 0).Back(3).Head(0).Foot(R, -.87f, 0, .26f, 0, -90).Arm(L, 3, 8).Arm(R, 3, 8)
            )
            .Hold(2.5f);
}
