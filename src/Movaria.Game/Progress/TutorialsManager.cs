namespace Movaria.Game.Progress;

/// <summary>What a newcomer is shown once. The names are kept in the preferences: never change them.</summary>
public enum TutorialType
{
    FirstGameEntry,
    LiveryCreator,
}

/// <summary>Remembers which tutorials are done.</summary>
public sealed class TutorialsManager(Preferences preferences)
{
    private const string TUTORIAL_KEY = "TutorialStateKey";

    public event Action<TutorialType, bool>? TutorialProgressChanged;

    public void SaveTutorialProgress(TutorialType tutorialType, bool isDone)
    {
        preferences.Set(KeyOf(tutorialType), isDone ? 1 : 0);
        TutorialProgressChanged?.Invoke(tutorialType, isDone);
    }

    public void DeleteTutorialProgress(TutorialType tutorialType) => SaveTutorialProgress(tutorialType, false);

    public bool IsTutorialCompleted(TutorialType tutorialType) => preferences.Get(KeyOf(tutorialType), 0) == 1;

    private static string KeyOf(TutorialType tutorialType) =>
        Enum.IsDefined(tutorialType) ? $"{tutorialType}_{TUTORIAL_KEY}" : throw new ArgumentOutOfRangeException(nameof(tutorialType));
}
