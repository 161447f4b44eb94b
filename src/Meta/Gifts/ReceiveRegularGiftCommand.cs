using Nexarch.Sandbox;

namespace Tharn.Meta.Commands;

/// <summary>Takes the daily gift, free or for a video.</summary>
public sealed record ReceiveRegularGiftCommand(RegularGiftKind Kind) : ICommand;

public static partial class Command
{
    public static ICommand ReceiveRegularGift(RegularGiftKind kind) => new ReceiveRegularGiftCommand(kind);
}

internal sealed class ReceiveRegularGiftCommandHandler : TharnCommandHandlerWithAnalytics, ICommandHandler<ReceiveRegularGiftCommand>
{
    protected override TharnAnalyticsTransaction AnalyticsTransaction { get; } = new("daily_chest");

    /// <summary>Who watched a video gets the gift for it, even if the free one has become ready meanwhile.</summary>
    public void Handle(ICommandContext context, ReceiveRegularGiftCommand command)
    {
        var kind = command.Kind == RegularGiftKind.Unavailable ? RegularGiftKind.Free : command.Kind;
        var isReady = Player.RegularGift.IsReadyToOpen(Now, out var readyKind);
        if (!(isReady && readyKind == kind)
            && !(kind == RegularGiftKind.VideoAd && readyKind == RegularGiftKind.Free && Player.RegularGift.IsCanBeOpenViaVideoAd()))
        {
            throw new TharnException("Regular gift is not available.");
        }

        RegularGiftService.Receive(LootBoxManager, QuestCounters, Analytics, Now, kind);
    }
}
