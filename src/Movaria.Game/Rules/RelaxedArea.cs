using Movaria.City;
using Movaria.Game.City;

namespace Movaria.Game.Rules;

/// <summary>A box around its object in which some penalties are waived, for as long as it is enabled.</summary>
public sealed class RelaxedArea : Component, IRelaxedArea
{
    public required Vector3 Size { get; init; }

    /// <summary>Keys of the <see cref="RewardPenaltyManager"/>.</summary>
    public required IReadOnlyList<string> RelaxedPenaltiesIds { get; init; }

    public bool PositonInsideArea(Vector3 position) => Enabled && Vector3.LessThanOrEqualAll(Vector3.Abs(Transform.ToLocal(position)), Size / 2);
}

/// <summary>Lays out the relaxed areas that a map's description names.</summary>
internal sealed class RelaxedAreaFitting : MapFitting
{
    /// <summary>More than any hill.</summary>
    private const float Height = 1000;

    public override MapPart Prepare(GeneratedCity city) => new("Relaxed areas", root =>
        {
            foreach (var place in city.Plan.Map.Relaxed)
            {
                var area = root.AddChild("Relaxed area");
                (area.Transform.Position, area.Transform.Angles) = (new(place.X, 0, place.Z), new(0, place.Turn, 0));
                area.Add(new RelaxedArea { Size = new(place.Width, Height, place.Length), RelaxedPenaltiesIds = place.Penalties });
            }
        });
}
