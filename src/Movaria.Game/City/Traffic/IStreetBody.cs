using Movaria.Traffic;

namespace Movaria.Game.City.Traffic;

/// <summary>The body of something that drives in the traffic: a car, or one car of a tram.</summary>
public interface IStreetBody : IComponent
{
    Vehicle Vehicle { get; }

    /// <summary>Has had an accident and drives no more.</summary>
    bool IsWreck { get; }
}
