using Engine;
using Match.Testing;
using Tharn.Common;
using Tharn.Net;
using Tharn.Net.Gameplay;
using Tharn.Sim;
using Tharn.Sim.Physics;

namespace Match.Tests.Gameplay;

public sealed class LocalMatchTests
{
    /// <summary>A match in the player's own process keeps its pace, however its frames come.</summary>
    /// <param name="hung">Seconds that the first frame lasts.</param>
    /// <param name="rate">Frames in the second after it.</param>
    [Theory]
    [InlineData(0, 60)]
    [InlineData(0.1, 60)]
    [InlineData(0.9, 60)]
    [InlineData(3600, 60)]
    [InlineData(0, 7)]
    public void KeepsItsPace(float hung, int rate)
    {
        using var runtime = new Runtime();
        var time = new SpeedUpTimeService();
        using var view = new TharnWorld(new TestArena(), "View");
        var game = ArenaGame.Create(MatchMode.Conquest, seed: 1, players: 1, time: time);
        var player = new LocalClient(time, "player", game.Id, "device");
        game.ClientManager.Connect(player);
        game.Update(GameState.TickDurationSec);
        using var core = new LocalGameplayCoreModel(new(), game, new PhysicsStateSetter(view), player);
        core.UpdateState(new TimeData { UnscaledDeltaTime = hung });
        var before = game.CurrentGameState.Time;
        for (var frame = 0; frame < rate; frame++) core.UpdateState(new TimeData { UnscaledDeltaTime = 1f / rate });
        Assert.InRange(game.CurrentGameState.Time - before, GameState.Hz, GameState.Hz + 4);
    }
}
