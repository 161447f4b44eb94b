/*
 * Runs the lobby bot's strategies against PlayedMetaData, which answers their commands and keeps
 * those sent. A strategy is executed again and again until it returns true; in between it may be
 * waiting for an answer.
 */
using Client.Lobby.Tests;
using Session.Models;
using Tharn.Meta.Commands;

namespace Client.Tools.Tests;

public sealed class LobbyStrategyTests
{
    [Fact]
    public void ANewPlayerUsesTheLobbyWithoutAskingForWhatTheRulesRefuse()
    {
        using var player = new PlayedMetaData();
        LobbyBotStrategy[] walk =
        [
            new CollectGiftStrategy(), new CollectJokersStrategy(), new ActualizeCurrentLevelStrategy(), new BuyTharnStrategy(),
            new InstallDropTeamStrategy(), new UpgradeDropTeamStrategy(), new UnlockDropTeamSlotStrategy(), new BuyWeaponDetailsStrategy(),
            new BuyArmorsStrategy(), new BuyAbilitiesStrategy(), new ClearAbilitiesStrategy(), new InstallWeaponDetailsStrategy(),
            new InstallArmorsStrategy(), new InstallAbilitiesStrategy(), new SpinGachaStrategy(), new QuestCollectStrategy(),
            new BattlePassPurchaseStrategy(), new BattlePassCollectStrategy(),
        ];

        // Who buys may bring his receipt a second time, a moment later.
        Assert.All(walk, strategy => Waiting.Until(() => strategy.Execute(player)));
        // A refusal means that a strategy asked for something the rules forbid, so each must check
        // the player's state before it sends.
        Assert.All(walk, strategy => Assert.Equal(0, strategy.Refusals));
        Assert.Contains(player.Sent, command => command is ActualizePlayerLevelCommand);
    }

    [Fact]
    public void AStrategyWaitsForItsAnswerAndEndsWithTheLink()
    {
        // Answers are held back until Delay is completed, which keeps the strategy waiting for as
        // long as the test needs.
        using var player = new PlayedMetaData { Delay = new TaskCompletionSource() };
        var strategy = new Insistent();
        Assert.False(strategy.Execute(player));
        // Executing again during the wait must not send the command a second time.
        Assert.False(strategy.Execute(player));
        Assert.Equal(1, strategy.Commands);

        player.IsCut = true;
        player.Delay.SetResult();
        Waiting.Until(() => strategy.Execute(player));
        // The answer and the cut arrive together, so one more command may or may not go out before
        // the strategy ends.
        Assert.InRange(strategy.Commands, 1, 2);
    }

    /// <summary>Would go on for ever.</summary>
    private sealed class Insistent : LobbyBotAsyncManyStrategy
    {
        /// <summary>
        /// The endless loop is harmless only because the iterator is lazy: each command is made
        /// when the strategy asks for the next one.
        /// </summary>
        protected override IEnumerable<Task<MetaResponse>> ExecuteManyAsync(IMetaData metaData)
        {
            while (true) yield return metaData.ActualizeCurrentLevel();
        }
    }
}
