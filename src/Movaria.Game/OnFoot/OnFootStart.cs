/*
 * Gives DrivingKeys a condition for GetInOrOut in the Characters step; it looks up
 * FreeRideEnterExit at each call, and none means false.
 */
using Movaria.Game.Core;
using Movaria.Game.Driving.Keys;

namespace Movaria.Game.OnFoot;

internal sealed class OnFootStart : IStartSteps
{
    public IEnumerable<StartStep> Steps => [new(StartPlace.Characters, AnswerKey)];

    private static void AnswerKey(GameHost game) =>
        game.Get<DrivingKeys>()
            .Answer(DrivingAction.GetInOrOut, () => game.World.Find<FreeRideEnterExit>() is { IsPossible: true }, CancellationToken.None);
}
