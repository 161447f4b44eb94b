using Tharn.Meta.Commands;

namespace Tharn.Meta.Tests;

internal sealed partial record CommandCase
{
    private static readonly GameId Match = new("match");

    private static IEnumerable<CommandCase> EngagementCommands =>
    [
        Of<ReceiveQuestRewardCommand>(_ => Command.ReceiveQuestReward("win_quest"), player => Quest(player).Finish(null)),
        Of<OpenQuestUrlCommand>(_ => Command.OpenQuestUrl("win_quest")),
        Of<ChangeQuestCounterCommand>(_ => new ChangeQuestCounterCommand("win_quest", 2)),
        Of<AcknowledgeResetRatingCommand>(_ => Command.AcknowledgeResetRating(), player => player.Profile.League.ResetRatingFlag = true),
        Of<OpenBattleChestCommand>(
            _ => Command.OpenBattleChest(), player => player.Profile.Attributes.Set("battle_chest/chest_counts", new[] { 1 })),
        Of<ReceiveRegularGiftCommand>(_ => Command.ReceiveRegularGift(RegularGiftKind.VideoAd)),
        Of<ReceiveCinemaVideoAdCommand>(_ => Command.ReceiveCinemaVideoAd()),
        Of<ReceiveTharnExpViaVideoAdCommand>(player => Command.ReceiveTharnExpViaVideo(First(player).Id.Value)),
        Of<ReceiveBattleResultVideoAdBonus>(
            _ => Command.ReceiveBattleResultVideoAdBonus(Match, "postcombat"),
            player => player.BattleResultVideoAd.Bonus =
                Option.Some(new BattleResultVideoAd.VideoAdBonus(Match, [new Money(TharnCurrency.Soft, 5)]))),
    ];

    private static Quest Quest(TharnPlayer player) => player.Quests.GetQuest(ItemBlueprintId.ValueOf("win_quest"));
}
