/*
 * Carries a player's battle pass requests to his current pass. Command factories build the
 * records, where a null line or level widens what is asked for. The handlers turn a record into
 * calls on the pass that their shared base class looks up, and hand it the time, wallet and
 * analytics. The base class refuses when there is no pass, so the handlers don't check for that.
 */
using Nexarch.Sandbox;

namespace Tharn.Meta.Commands;

/// <summary>Takes rewards of the battle pass: one, all of a line, or all.</summary>
public sealed record CollectBattlepassRewardCommand(BattlepassLineKind? LineKind, int? Level) : ICommand;

/// <summary>Buys the battle pass's next level.</summary>
public sealed record BuyBattlepassLevelCommand : ICommand;

/// <summary>Gives points for nothing, which only testers may do.</summary>
public sealed record AddBattlepassPointsCommand(int Amount) : ICheatCommand;

public static partial class Command
{
    public static partial class Battlepass
    {
        public static ICommand CollectReward(BattlepassLineKind lineKind, int level) => new CollectBattlepassRewardCommand(lineKind, level);

        public static ICommand CollectReward(BattlepassLineKind lineKind) => new CollectBattlepassRewardCommand(lineKind, null);

        public static ICommand CollectReward() => new CollectBattlepassRewardCommand(null, null);

        public static ICommand BuyLevel() => new BuyBattlepassLevelCommand();
    }
}

internal sealed class CollectBattlepassRewardCommandHandler : BattlepassCommandHandler, ICommandHandler<CollectBattlepassRewardCommand>
{
    public void Handle(ICommandContext context, CollectBattlepassRewardCommand command)
    {
        switch (command)
        {
            // The narrowest case has to stand first, because the next pattern also matches a
            // command that has a level. Premium with level 3 ends here; Premium with a null level
            // falls through to the next case.
            case { LineKind: { } line, Level: { } level }:
                Battlepass.CollectReward(Now, Wallet, Analytics, line, level);
                break;
            case { LineKind: { } line }:
                Battlepass.CollectReward(Now, Wallet, Analytics, line);
                break;
            case { Level: null }:
                Battlepass.CollectReward(Now, Wallet, Analytics);
                break;
            // Left for a level without a line, such as (null, 3). No factory builds that, but the
            // record's public constructor allows it.
            default:
                throw new TharnException("A level's reward needs its line.");
        }

        // It may have been the last one that kept a finished season.
        Player.BattlepassManager.Update(Analytics, Now);
    }
}

internal sealed class BuyBattlepassLevelCommandHandler : BattlepassCommandHandler, ICommandHandler<BuyBattlepassLevelCommand>
{
    public void Handle(ICommandContext context, BuyBattlepassLevelCommand command)
    {
        // Both checks run before the wallet is touched, so a refusal costs the player nothing.
        if (!Battlepass.IsActive(Now) || !Battlepass.CalculatePointsAndPriceForLevelUp(out var points, out var price))
            throw new TharnException("There is no battlepass level to buy");

        // Payment goes before the points: if the withdrawal throws, none are added. What was
        // really spent comes back separately, for analytics.
        Wallet.Withdraw(price.Value, out var spent);
        Battlepass.AddPoints(Analytics, Now, points, PointsSource.Buy);
        Analytics.TrackExchange(spent.AsResource(), Resource.BattlepassPoints(points));
    }
}

internal sealed class AddBattlepassPointsCommandHandler : BattlepassCommandHandler, ICommandHandler<AddBattlepassPointsCommand>
{
    public void Handle(ICommandContext context, AddBattlepassPointsCommand command) =>
        Battlepass.AddPoints(Analytics, Now, Ensure.Positive(command.Amount, nameof(command.Amount)), PointsSource.Manual);
}

internal abstract class BattlepassCommandHandler : TharnCommandHandlerWithAnalytics
{
    protected override TharnAnalyticsTransaction AnalyticsTransaction { get; } = new("battlepass");

    /// <summary>
    /// Looked up anew at each use, because the manager's Update can put another pass in its place.
    /// </summary>
    protected Battlepass Battlepass =>
        Player.BattlepassManager.Battlepass.GetOrThrow(() => new TharnException("The player has no battlepass"));
}
