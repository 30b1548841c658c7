namespace Movaria.Game.Rules;

/// <summary>A place where some penalties are waived.</summary>
public interface IRelaxedArea : IComponent
{
    IReadOnlyList<string> RelaxedPenaltiesIds { get; }

    bool PositonInsideArea(Vector3 position);
}

public static class RelaxedAreasManager
{
    public static bool IsPenaltyRelaxed(string penaltyId, Vector3 carPosition)
    {
        var game = GameHost.Current;
        game.Log.Info("[RelaxedAreasManager]: IsPenaltyRelaxed call");
        return game.World.FindAll<IRelaxedArea>().Any(area => area.RelaxedPenaltiesIds.Contains(penaltyId) && area.PositonInsideArea(carPosition));
    }
}
