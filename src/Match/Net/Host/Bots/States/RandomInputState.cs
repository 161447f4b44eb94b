using Engine;
using Tharn.Sim;

namespace Tharn.Net.Bots.States;

/// <summary>Presses buttons at random; for tests of everything that must bear any input.</summary>
public sealed class RandomInputState(BotStateFactory states) : BotState(states)
{
    public override void FillInputForState(IInputHolder input, GameState state, uint clientId)
    {
        if (state.WorldState.Client[clientId] is null || state.WorldState.CTransform[clientId] is not { } own) return;
        var random = Bot.Random;
        var sample = new Sample
        {
            LookPoint = own.Position + new Vector3(random.Range(-4f, 4f), random.Range(-4f, 4f), random.Range(-4f, 4f)),
            MoveDirection = Vectors.Normalize(new Vector2(random.Range(-1, 1), random.Range(-1, 1))),
            FireButtonPressed = random.Range(1, 11) == 10,
        };
        sample.AbilityButtonPressedMask[0] = random.Range(1, 11) == 10;
        input.Frame = sample;
    }
}
