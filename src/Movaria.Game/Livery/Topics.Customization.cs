namespace Movaria.Game;

public static partial class Topics
{
    public static partial class Customization
    {
        /// <summary>The car's livery is about to be shown to others: whoever is changing it ends that now.</summary>
        public static readonly Topic LIVERY_LEAVES = new("customizationLiveryLeaves");
    }
}
