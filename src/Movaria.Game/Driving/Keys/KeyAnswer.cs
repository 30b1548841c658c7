using Movaria.Game.Core;

namespace Movaria.Game.Driving.Keys;

/// <summary>Brings actions to life that not every game has use for (see <see cref="DrivingKeys.Answer"/>). It is found by being there.</summary>
/// <param name="isAtHand">Whether there is something to act on just now.</param>
internal abstract class KeyAnswer(Func<GameHost, bool> isAtHand, params DrivingAction[] actions) : IStartSteps
{
    public IEnumerable<StartStep> Steps => [new(StartPlace.Modes, AnswerKeys)];

    private void AnswerKeys(GameHost game)
    {
        foreach (var action in actions)
            game.Get<DrivingKeys>().Answer(action, () => isAtHand(game));
    }
}
