using Movaria.Game.Core;
using Movaria.Game.Driving;
using Movaria.Game.Driving.Keys;
using Movaria.Game.Hud;
using Movaria.Game.Hud.Buttons;

namespace Movaria.Game.Multiplayer.Gestures;

/// <summary>Opens the wheels.</summary>
internal sealed class GesturesKey : HudPart
{
    private readonly HudButton _button = new(DrivingAction.Emotes, Symbol.EmoticonHappy);
    private GestureWheels _wheels = null!;

    protected override bool WorksOnFoot => true;

    protected override void OnCreated()
    {
        _wheels = Object.Add(new GestureWheels());
        Hud.Layout.Corner.Insert(0, _button);
    }

    protected override void OnFrame(VehicleController car)
    {
        if (Keys.WasPressed(DrivingAction.Emotes))
            _wheels.Open();
        _button.Show(null);
    }
}

internal sealed class GesturesStart : IStartSteps
{
    public IEnumerable<StartStep> Steps => [new(StartPlace.Modes, AnswerKey)];

    private static void AnswerKey(GameHost game) =>
        game.Get<DrivingKeys>().Answer(DrivingAction.Emotes, () => game.World.Find<GesturesKey>() is not null, CancellationToken.None);
}
