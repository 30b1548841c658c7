using Movaria.People.Animation.Rig;
using Movaria.People.Drawing;
using Movaria.Rendering;
using Movaria.Traffic.Drawing;
using Movaria.Traffic.Pedestrians;

namespace Movaria.Game.City.Traffic;

/// <summary>Shows the walkers of the traffic as people.</summary>
internal sealed class Crowd : Component
{
    /// <summary>The first of each look has to be uploaded, so a street is peopled over some frames.</summary>
    private const int NewOnesAFrame = 3;

    [Inject]
    private Renderer _renderer;

    [Inject]
    private WalkerLooks _looks;
    private readonly Dictionary<Walker, ShownWalker> _people = [];
    private readonly Queue<ShownWalker> _spare = [];
    private readonly RigPose _pose = new();
    private CityMap _map = null!;
    private TrafficManager _manager = null!;
    private int _made;

    protected override void OnCreated()
    {
        (_map, _manager) = (CityMap.Instance, Object.GetRequired<TrafficManager>());
        _map.Traffic.People.Removed += OnRemoved;
        CharacterMaterials.Define(_renderer);
    }

    protected override void OnFrame()
    {
        var (traffic, eye) = (_map.Traffic, _map.Eye);
        // With few looks there are few people, or they would all be twins.
        traffic.Options.WalkerCount = _manager.WantedWalkers * _looks.Ready.Count / WalkerLooks.Count;
        MakePeople(traffic.Options.WalkerCount);
        for (int i = 0; i < traffic.People.Walkers.Count; i++)
        {
            var walker = traffic.People.Walkers[i];
            if (!_people.TryGetValue(walker, out var person))
            {
                if (!_spare.TryDequeue(out person))
                    continue;

                _people[walker] = person;
                person.Begin(walker);
            }

            person.Show(walker, Time.Delta, traffic.SinceStep + Time.StepFraction * Time.FixedStep, eye, traffic.Obstacles, _pose);
        }
    }

    protected override void OnDestroyed()
    {
        foreach (var person in _people.Values.Concat(_spare))
            person.Dispose();
    }

    private void MakePeople(int wanted)
    {
        _people.EnsureCapacity(wanted);
        _spare.EnsureCapacity(wanted);
        for (int most = Math.Min(wanted, _made + NewOnesAFrame); _made < most; _made++)
        {
            var person = new ShownWalker(_renderer, _looks.Ready[_made % _looks.Ready.Count], _made);
            person.Hide();
            _spare.Enqueue(person);
        }
    }

    private void OnRemoved(Walker walker)
    {
        if (!_people.Remove(walker, out var person))
            return;

        person.Hide();
        _spare.Enqueue(person);
    }
}
