namespace Movaria.Game;

public static partial class Topics
{
    /// <summary>The records have been replaced by an import.</summary>
    public static class CloudSave
    {
        public static readonly Topic CLOUD_DATA_LOADED = new("CloudDataLoaded");
    }
}
