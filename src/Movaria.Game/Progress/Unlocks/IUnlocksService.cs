namespace Movaria.Game.Progress.Unlocks;

/// <summary>What the stars of the lessons open. Fewer stars than one count as one; an unknown id stays locked.</summary>
public interface IUnlocksService
{
    bool IsUnlocked(string? id, int currentStars);

    /// <summary>0 for an unknown id.</summary>
    int GetStarsRequired(string? id);

    /// <summary>Changes the ids it is given; the others stay.</summary>
    void UpdateValues(IEnumerable<UnlockableEntry>? entries);

    /// <summary>Opens it whatever the stars, for this run.</summary>
    void SetAsUnlocked(string? id);

    IReadOnlyList<string> GetUnlocksAtStars(int level);

    IReadOnlyList<string> GetUnlockedIds(int stars);

    (int Stars, IReadOnlyList<string> Ids)? GetNextUnlockAfter(int stars);

    IReadOnlyList<string> GetNewlyUnlockedBetween(int oldStars, int newStars);
}
