namespace Movaria.Game.Startup;

/// <summary>Puts the game together from the engine and all features. Program, plays, tests and benchmark start here.</summary>
public static class GameSetup
{
    /// <summary>A game that has everything registered and has not been started.</summary>
    public static GameHost Create(GameOptions? options = null)
    {
        options ??= new GameOptions();
        if (!Directory.Exists(options.ContentFolder))
            throw new DirectoryNotFoundException(
                $"The folder \"{options.ContentFolder}\" is missing. It belongs to the game: please install it again."
            );

        var features = Feature.FindAll<Feature>(typeof(GameSetup).Assembly);
        var game = new GameHost(
            services =>
            {
                services.AddSubsystems();
                foreach (var feature in features)
                    feature.AddServices(services);
            },
            options
        );
        foreach (var feature in features)
            feature.AddAssets(game.Get<Assets>());
        return game;
    }
}
