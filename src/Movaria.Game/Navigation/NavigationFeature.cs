namespace Movaria.Game.Navigation;

public sealed class NavigationFeature : Feature
{
    public static string NavmarkOf(string sceneName) => $"Prefabs/Navmark {sceneName}";

    public override void AddAssets(Assets assets)
    {
        foreach (var map in assets.AddressesIn("maps"))
            assets.Add<Template>(NavmarkOf(Path.GetFileName(map)), Navmark);
    }

    private static void Navmark(SceneObject navmark)
    {
        navmark.Add(new GPSSystem());
        navmark.Add(new UIMinimap());
        navmark.Add(new MinimapManager());
    }
}
