namespace Movaria.Game;

public static partial class Topics
{
    public static partial class UI
    {
        /// <summary>Asks for a copy of the progress, without a word to the player.</summary>
        public static readonly Topic SAVE = new("save");
    }
}
