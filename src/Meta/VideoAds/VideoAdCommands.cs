/*
 * Turns a watched video into its reward. Command builds the messages, and for each kind a handler
 * finds the video's placement on the player, files the analytics under the place of the video, and
 * grants. The cinema and experience handlers leave limit, reward and count to the placement, while
 * the battle handler does these steps itself. FileUnder has to run before the transaction is read,
 * or AnalyticsTransaction throws.
 */
using Nexarch.Sandbox;

namespace Tharn.Meta.Commands;

/// <summary>Has watched a video for the bonus of a match.</summary>
public sealed record ReceiveBattleResultVideoAdBonus(string BattleId, string Placement) : ICommand;

/// <summary>Has watched a video in the cinema.</summary>
public sealed record ReceiveCinemaVideoAdCommand : ICommand;

/// <summary>Has watched a video that gives a creature experience.</summary>
public sealed record ReceiveTharnExpViaVideoAdCommand(int TharnId) : ICommand;

public static partial class Command
{
    /// <summary>
    /// Checks its arguments where the command is made and carries the id as plain text, which the
    /// handler wraps in a GameId again.
    /// </summary>
    public static ICommand ReceiveBattleResultVideoAdBonus(GameId battleId, string placement) => new ReceiveBattleResultVideoAdBonus(
        Ensure.NotNull(battleId, nameof(battleId)).Value, Ensure.NotBlank(placement, nameof(placement)));

    public static ICommand ReceiveCinemaVideoAd() => new ReceiveCinemaVideoAdCommand();

    public static ICommand ReceiveTharnExpViaVideo(int tharnId) => new ReceiveTharnExpViaVideoAdCommand(tharnId);
}

/// <summary>Files what a video gave under the place where it was shown.</summary>
internal abstract class VideoAdCommandHandler : TharnCommandHandlerWithAnalytics
{
    /// <summary>
    /// Null until FileUnder sets it; a second call replaces the first.
    /// </summary>
    private TharnAnalyticsTransaction? _transaction;

    protected override TharnAnalyticsTransaction AnalyticsTransaction =>
        _transaction ?? throw new InvalidOperationException("The video is not known yet.");

    protected TharnAnalyticsTransaction FileUnder(string placement) => _transaction = new TharnAnalyticsTransaction("videoad", placement);

    protected void FileUnder(string battleId, string placement) =>
        _transaction = new TharnAnalyticsTransaction(battleId, "videoad", placement);
}

internal sealed class ReceiveBattleResultVideoAdBonusHandler : VideoAdCommandHandler, ICommandHandler<ReceiveBattleResultVideoAdBonus>
{
    public void Handle(ICommandContext context, ReceiveBattleResultVideoAdBonus command)
    {
        FileUnder(command.BattleId, command.Placement);
        var video = Player.BattleResultVideoAd;
        // Compares the stored counts without a look at the clock, so it relies on TryReset having
        // run before; VideoAdGlobalResetHook sees to that.
        if (video.IsVideoAdLimitReached()) throw new TharnException("Battle videoAd limit was reached.");

        var bonus = video.Bonus.GetOrThrow(() => new TharnException("Battle videoAd bonus not exists."));
        // The profile holds one bonus at a time, so a command for an earlier match must not
        // collect the reward of a later one.
        if (bonus.BattleId != new GameId(command.BattleId))
            throw new TharnException("Battle videoAd bonus battle id does not correspond with specified id.");

        foreach (var money in bonus.Rewards)
        {
            // Tracks what GrantWithLimit returns, not the amount that the bonus names.
            Analytics.TrackIncome(Player.RewardLimit.GrantWithLimit(money, CurrencySource.Free));
        }

        video.RegisterView(Now);
        // Ends the claim: the same command sent again finds no bonus and throws, even while views
        // are left.
        video.Bonus = default;
    }
}

internal sealed class ReceiveCinemaVideoAdCommandHandler : VideoAdCommandHandler, ICommandHandler<ReceiveCinemaVideoAdCommand>
{
    public void Handle(ICommandContext context, ReceiveCinemaVideoAdCommand command)
    {
        var video = Player.CinemaVideoAd.GetOrThrow(() => new TharnException("Cinema video ad does not configured."));
        // The placement comes from the catalog here, as the command carries none.
        FileUnder(Catalog.CinemaVideoAdSettings.Value.Placement);
        video.RegisterViewAndGrantRewards(LootBoxManager, QuestCounters, Analytics, Now);
    }
}

internal sealed class ReceiveTharnExpViaVideoAdCommandHandler : VideoAdCommandHandler, ICommandHandler<ReceiveTharnExpViaVideoAdCommand>
{
    public void Handle(ICommandContext context, ReceiveTharnExpViaVideoAdCommand command)
    {
        var video = Player.TharnExpVideoAd.GetOrThrow(() => new TharnException("Tharn exp video ad does not configured."));
        FileUnder(Catalog.TharnExpVideoAdSettings.Value.Placement);
        video.RegisterViewAndGrantExp(Inventory, Analytics, ItemId.ValueOf(command.TharnId), Now);
    }
}
