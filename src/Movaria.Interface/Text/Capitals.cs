namespace Movaria.Interface.Text;

public static class Capitals
{
    /// <summary>As the game's language writes them: in Turkish the dot stays on the capital, so i is İ, and ı is I.</summary>
    public static string Of(string text, string? language) => (language == "tr" ? text.Replace('i', 'İ') : text).Replace('ı', 'I').ToUpperInvariant();
}
