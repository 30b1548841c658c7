namespace Movaria.Game;

public static partial class Topics
{
    /// <summary>The end of a load.</summary>
    public static class Loading
    {
        public static readonly Topic LOADING_COMPLETE = new("LoadingComplete");
    }
}
