namespace Movaria.Game.Driving.Effects;

internal sealed class EffectsFitting : CarFitting
{
    public override void Fit(SceneObject car, CarBlueprint blueprint, CarRole role)
    {
        if (role == CarRole.OnShow)
            return;

        // The cars of others only leave vapour behind, which needs fewer puffs.
        car.Add(role == CarRole.Player ? new Smoke() : new Smoke { Most = 12 });
        car.Add(new ExhaustPositions());
        car.Add(new HeatSystem());
        car.GetRequired<CarContainer>().Effects.Add(new CarExhaust());
        if (role != CarRole.Player)
            return;

        car.Add(new TyreMarks());
        car.Add(new TyreSpray());
    }
}
