/*
 * Gives each walker of the pedestrian world an animated body and keeps the two in step. Update
 * creates a person for a walker it hasn't seen, turns, animates and places everybody, then removes
 * the bodies of walkers that are no longer listed. The character models are built once in the
 * constructor and shared, as are the clips of each skeleton.
 */
using Movaria.City.Surfaces;
using Movaria.People;
using Movaria.People.Animation.Clips;
using Movaria.People.Animation.Playing;
using Movaria.People.Animation.Rig;
using Movaria.People.Drawing;
using Movaria.Rendering;
using Movaria.Traffic.Pedestrians;

namespace Movaria.Traffic.Drawing;

/// <summary>Shows the walkers of the traffic as people.</summary>
public sealed class Crowd
{
    private const int Looks = 16;
    /// <summary>
    /// The pace at which the walking clip plays at its own speed; a walker at 0.66 gets it at half
    /// speed, which keeps the steps in proportion to the ground covered.
    /// </summary>
    private const float WalkSpeed = 1.32f;

    private sealed class Person(DrawnCharacter body, Clip walk, Clip wait, float start)
    {
        public DrawnCharacter Body { get; } = body;
        public Clip Walk { get; } = walk;
        public Clip Wait { get; } = wait;
        public float Time { get; set; } = start;
        public float Yaw { get; set; }
        public bool IsUsed { get; set; }
        public bool IsNew { get; set; } = true;
    }

    private readonly Renderer _renderer;
    private readonly PedestrianWorld _world;
    private readonly CharacterModel[] _looks;
    private readonly Dictionary<Skeleton, ClipLibrary> _clips = [];
    private readonly Dictionary<Walker, Person> _people = [];
    private readonly List<Walker> _gone = [];
    /// <summary>
    /// Working room for one person at a time: Sample fills it and Apply must use it before the next
    /// walker's turn.
    /// </summary>
    private readonly RigPose _pose = new();
    private int _created;

    public Crowd(Renderer renderer, PedestrianWorld world)
    {
        (_renderer, _world) = (renderer, world);
        CharacterMaterials.Define(renderer);
        var builder = new CharacterBuilder(Path.Combine(AppContext.BaseDirectory, "Data", "wardrobe.json"));
        _looks = [.. Enumerable.Range(0, Looks).Select(i => builder.Build(Passersby.Invent(i, builder.Wardrobe)))];
        foreach (var look in _looks)
            if (!_clips.ContainsKey(look.Skeleton))
                _clips[look.Skeleton] = new ClipLibrary(look.Skeleton);
    }

    /// <param name="seconds">Since the last call.</param>
    public void Update(float seconds, Vector3 eye)
    {
        foreach (var person in _people.Values)
            person.IsUsed = false;
        foreach (var walker in _world.Walkers)
        {
            if (!_people.TryGetValue(walker, out var person))
                _people[walker] = person = Create();
            person.IsUsed = true;
            // People turn on their heels, the shorter way round.
            var turn = MathF.IEEERemainder(MathF.Atan2(walker.Heading.X, walker.Heading.Z) - person.Yaw, MathF.Tau);
            // The turn lies within half a circle either way: from yaw -3 to 3 it is -0.28, not 6.
            // A new person faces the right way at once; others close a tenth of the gap in 0.02 s,
            // and all of it from 0.2 s on.
            person.Yaw += person.IsNew ? turn : turn * Math.Clamp(seconds * 5, 0, 1);
            person.IsNew = false;
            person.Time += seconds * (walker.IsWalking ? walker.Pace / WalkSpeed : 1);
            (walker.IsWalking ? person.Walk : person.Wait).Sample(person.Time, _pose);
            var at = walker.Position;
            at.Y += Height(walker);
            person.Body.Place = Matrix4x4.CreateRotationY(person.Yaw) * Matrix4x4.CreateTranslation(at);
            // Compares squares, so the limit is 40 m; farther off, the smaller bone count will do.
            person.Body.Apply(_pose, Vector3.DistanceSquared(at, eye) < 1600 ? Bones.Count : Bones.Body);
        }
        _gone.Clear();
        // Collected first and removed afterwards, so the dictionary doesn't change while it is
        // walked through.
        foreach (var (walker, person) in _people)
            if (!person.IsUsed)
                _gone.Add(walker);
        foreach (var walker in _gone)
        {
            _people[walker].Body.Object.Remove();
            _people.Remove(walker);
        }
    }

    /// <summary>Up on the pavement, down on the crossing, one step between.</summary>
    private static float Height(Walker walker)
    {
        if (walker.Link.Crossing is null)
            return StreetSurface.KerbHeight;
        var (along, length) = (walker.Along, walker.Link.Curve.Length);
        // The crossing lies in the middle of its link. With a link of 10 and a crossing of 6, the
        // kerbs are 2 from the ends: at 1 the walker is at full kerb height, at 2.25 at half, at 5
        // on the road.
        var toKerb = MathF.Min(along, length - along) - (length - walker.Link.Crossing.Length) / 2;
        return StreetSurface.KerbHeight * (1 - Math.Clamp(toKerb / .5f, 0, 1));
    }

    private Person Create()
    {
        // The count is already raised for the lines below, so the fifth person strolls and the
        // third holds the phone. The growing start time keeps people with the same look out of
        // step.
        var look = _looks[_created++ % _looks.Length];
        var library = _clips[look.Skeleton];
        return new Person(
            new DrawnCharacter(_renderer, look, Matrix4x4.Identity),
            library[_created % 5 == 0 ? "stroll" : "walk"],
            library[_created % 3 == 0 ? "phone" : "idle"],
            _created * .37f
        );
    }
}
