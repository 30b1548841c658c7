namespace Movaria.Game.Driving.Effects;

internal sealed class EffectsFitting : CarFitting
{
    public override void Fit(SceneObject car, CarBlueprint blueprint, CarRole role)
    {
        if (role != CarRole.Player)
            return;

        car.Add(new Smoke());
        car.Add(new ExhaustPositions());
        car.Add(new HeatSystem());
        car.Add(new TyreMarks());
        car.Add(new TyreSpray());
        car.GetRequired<CarContainer>().Effects.Add(new CarExhaust());
    }
}
