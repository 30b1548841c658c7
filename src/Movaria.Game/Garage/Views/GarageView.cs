using Movaria.Game.Looks.Customize;

namespace Movaria.Game.Garage.Views;

/// <summary>A way to look at the car, in the car's own space.</summary>
/// <param name="Around">Degrees: 0 from the front, 90 from the right.</param>
/// <param name="Pitch">Degrees by which the eye is above the aim.</param>
public readonly record struct GarageView(Vector3 Aim, float Around, float Pitch, float Distance, float FieldOfView = 27)
{
    public Vector2 ScreenPosition { get; init; } = CarFraming.Customizing.Centre;
    public bool IsInterior { get; init; }

    public Vector3 Eye => Aim + Vector3.Transform(Vector3.UnitZ * Distance, Degrees.ToRotation(new Vector3(-Pitch, Around, 0)));

    /// <summary>The same from the other side of the car.</summary>
    public GarageView Mirrored() => this with { Aim = Aim with { X = -Aim.X }, Around = -Around };

    /// <summary>Goes round the car, by the shorter way.</summary>
    public static GarageView Lerp(in GarageView from, in GarageView to, float share) =>
        to with
        {
            Aim = Vector3.Lerp(from.Aim, to.Aim, share),
            Around = from.Around + Degrees.Between(from.Around, to.Around) * share,
            Pitch = float.Lerp(from.Pitch, to.Pitch, share),
            Distance = float.Lerp(from.Distance, to.Distance, share),
            FieldOfView = float.Lerp(from.FieldOfView, to.FieldOfView, share),
            ScreenPosition = Vector2.Lerp(from.ScreenPosition, to.ScreenPosition, share),
        };
}
