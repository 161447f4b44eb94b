/*
 * Supplies the store's share of the command cases, one for each command type listed. A case pairs
 * a way to build the command with, where needed, a preparation that gives the player what the
 * command asks for, such as money or a reached level.
 */
using Tharn.Meta.Commands;
using Tharn.Meta.Handlers;
using Tharn.Meta.Model.Gacha;

namespace Tharn.Meta.Tests;

internal sealed partial record CommandCase
{
    private static IEnumerable<CommandCase> StoreCommands =>
    [
        Of<ReceiveOfferViaCurrencyCommand>(_ => Command.ReceiveOfferViaCurrency(ProductId.ValueOf("hard_offer")), Rich),
        Of<RegisterOfferAdViewCommand>(_ => Command.RegisterOfferAdView(ProductId.ValueOf("video_offer"))),
        Of<BuyRandomShopSlotCommand>(_ => Command.BuyRandomShopSlot(0), Rich),
        Of<GachaSpinPayedCommand>(_ => Command.GachaSpinPayed("gold", "gold_regular"), Rich),
        Of<GachaSpinViaVideoAdCommand>(_ => Command.GachaSpinViaVideoAd("gold", "gold_regular")),
        Of<CollectBattlepassRewardCommand>(_ => Command.Battlepass.CollectReward(BattlepassLineKind.Regular, 1), WithFirstLevel),
        Of<BuyBattlepassLevelCommand>(_ => Command.Battlepass.BuyLevel(), Rich),
        Of<AddBattlepassPointsCommand>(_ => new AddBattlepassPointsCommand(120)),
        Of<MarkPremiumPurchaseForGameCommand>(_ => Command.MarkPremiumPurchaseForGame("game")),
    ];

    /// <summary>
    /// Writes the stored progress directly, without sending points. The three values have to agree
    /// with StoreContent, where 100 points are level 1 of season_1.
    /// </summary>
    private static void WithFirstLevel(TharnPlayer player) =>
        player.Profile.Attributes.Set("battlepass/season_id", "season_1").Set("battlepass/points", 100).Set("battlepass/level", 1);
}
