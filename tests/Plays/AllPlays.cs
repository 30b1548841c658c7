namespace Movaria.Plays;

public static class AllPlays
{
    public static IReadOnlyList<Play> Find() => Feature.FindAll<Play>(typeof(AllPlays).Assembly);
}
