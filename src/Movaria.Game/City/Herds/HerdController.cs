namespace Movaria.Game.City.Herds;

/// <summary>Leads the animals of one herd, and tilts them as the ground under their legs asks for.</summary>
public sealed class HerdController : Component
{
    private const float SecondsBetweenCasts = 0.3f,
        CastHeight = 1,
        CastLength = 5;

    [Inject]
    private PhysicsModule _physics;
    private readonly List<IHerdAnimal> _animals = [];

    /// <summary>The animals are below it.</summary>
    public required SceneObject Holder { get; init; }

    public int AnimalCount => GetAnimals().Count;

    /// <summary>Tells whether an animal has to wait before it sets its feet on a place.</summary>
    public Func<Vector3, bool>? HoldsBack { get; set; }

    public IReadOnlyList<IHerdAnimal> GetAnimals()
    {
        _animals.RemoveAll(static animal => !animal.IsAlive);
        return _animals;
    }

    public void AddToHerd(IHerdAnimal animal)
    {
        if (!_animals.Contains(animal))
            _animals.Add(animal);
    }

    /// <param name="speedRange">In m/s, from the slowest to the fastest.</param>
    public void MoveTowardsDestination(PositionFinder? destinationFinder, Vector2 speedRange)
    {
        if (!destinationFinder.IsAlive)
            return;

        var chance = Chance.Of("herds");
        foreach (var (animal, place) in GetAnimals().Zip(destinationFinder.FindValidPositions(AnimalCount)))
        {
            animal.SetSpeed(float.Lerp(speedRange.X, speedRange.Y, chance.NextSingle()));
            animal.SetDestination(place);
        }
    }

    /// <summary>Makes them run, for those who are on their way.</summary>
    public void Scare(float minScaredSpeed, float maxScaredSpeed)
    {
        foreach (var animal in GetAnimals())
            animal.SetSpeed(float.Lerp(minScaredSpeed, maxScaredSpeed, Chance.Of("herds").NextSingle()));
    }

    protected override void OnCreated() => StartRoutine(TiltHerd());

    private IEnumerator<Wait> TiltHerd()
    {
        while (this.IsAlive)
        {
            for (int i = 0; i < _animals.Count; i++)
            {
                if (
                    _animals[i] is { IsAlive: true } animal
                    && GroundUnder(animal.FrontLegsPosition) is { } front
                    && GroundUnder(animal.BackLegsPosition) is { } back
                )
                    animal.SetXRotation(-float.RadiansToDegrees(MathF.Atan2(front.Y - back.Y, Vector3.Distance(front, back))));
            }

            yield return Wait.Seconds(SecondsBetweenCasts);
        }
    }

    private Vector3? GroundUnder(Vector3 legs) =>
        _physics.RayCast(legs + Vector3.UnitY * CastHeight, -Vector3.UnitY, CastLength, Layers.Roads, out var hit) ? hit.Point : null;
}
