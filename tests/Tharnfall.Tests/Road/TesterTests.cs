using Client.Cheats;
using Engine;

namespace Tharnfall.Tests.Road;

/// <summary>What testers have beside the fight. Alone, since it changes what build the whole process is.</summary>
[Collection(nameof(TesterTests))]
[CollectionDefinition(nameof(TesterTests), DisableParallelization = true)]
public sealed class TesterTests
{
    [Fact]
    public void ATesterEndsTheMatchFromThePanel()
    {
        Device.IsDebugBuild = true;
        try
        {
            using var player = new Player(joins: false);
            player.GoOnUntil(() => player.Client.IsFighting);
            player.Press(Key.F2);
            player.Click(player.Client.Screens.GetComponentInChildren<CheatScreen>()!.Game.EndGameButtons[2]);
            player.WaitFor("postcombat.lose.header", 3);
        }
        finally
        {
            Device.IsDebugBuild = false;
        }
    }
}
