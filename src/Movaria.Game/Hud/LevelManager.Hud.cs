using Movaria.Game.Driving.Controls;
using Movaria.Game.Hud;

namespace Movaria.Game.States;

// The running level's HUD.
public sealed partial class LevelManager
{
    /// <summary>None in the garage.</summary>
    public GameplayContainer? GameplayContainer
    {
        get => field.Alive;
        private set;
    }

    /// <summary>The driving HUD; none in the garage.</summary>
    public UISinglePlayer? UI
    {
        get => field.Alive;
        private set;
    }

    public void Initialize(GameplayContainer gameplayContainer)
    {
        GameplayContainer = gameplayContainer;
        UI = gameplayContainer.Object.GetInChildren<UISinglePlayer>();
        Driver = gameplayContainer.Object.GetInChildren<PlayerDriver>();
        ExpectCar();
    }
}
