using Nexarch.Sandbox;
using Tharn.Meta.Commands;
using Tharn.Meta.Handlers;
using Tharn.Meta.Handlers.Details;
using Tharn.Meta.Model.Gacha;

namespace Tharn.Meta.Tests;

/// <summary>One command that a player may send, and what he needs for it.</summary>
/// <param name="Make">Makes it for the player as he is then.</param>
/// <param name="Before">Gives a new player what he lacks.</param>
internal sealed partial record CommandCase(Type Type, Func<TharnPlayerSnapshot, ICommand> Make, Action<TharnPlayer>? Before)
{
    /// <summary>Every command of the game has a row.</summary>
    public static readonly IReadOnlyDictionary<string, CommandCase> All = new[]
    {
        Of<ChangeNameCommand>(_ => Command.ChangeName("Rexford")),
        Of<ChangeLocaleCommand>(_ => Command.ChangeLocale("de")),
        Of<GdprAgreementApplyCommand>(_ => Command.GdprAgreementApply(3)),
        Of<DisableTutorialCommand>(_ => Command.DisableTutorial()),
        Of<EnableTutorialCommand>(_ => Command.EnableTutorial(), player => player.Tutorial.DisableTutor()),
        Of<ResetTutorialCommand>(_ => Command.ResetTutorial()),
        Of<DisableTutorialRetryNotificationCommand>(_ => Command.DisableTutorialRetryNotification()),
        Of<MarkTutorialStepsAsCompletedCommand>(_ => Command.MarkTutorialStepsAsCompleted(["first_steps"])),
        Of<SendMarketingAnalyticCommand>(_ => Command.SendMarketingAnalytic("Damage")),
        Of<RemoveRediriCompensationReportCommand>(
            _ => Command.RemoveRediriCompensationReport(), player => player.Profile.RediriCompensationReport = Option.Some("[]")),
        Of<ActualizePlayerLevelCommand>(
            _ => Command.ActualizePlayerLevel(), player => player.Profile.Attributes.Set("exp", 150).Set("lvl_actual", 2)),
        Of<BuyTharnCommand>(_ => Command.BuyTharn("beta_showcase", Option.Some(2)), Rich),
        Of<UpgradeTharnCommand>(player => Command.UpgradeTharn(First(player).Id.Value, "event"), Rich),
        Of<AddTharnExpCommand>(player => Command.AddTharnExp(First(player).Id.Value, 10)),
        Of<InstallTharnToDropTeamCommand>(player => Command.InstallTharnToDropTeam(1, First(player).Id.Value)),
        Of<UnlockDropTeamSlotCommand>(_ => Command.UnlockDropTeamSlot(3)),
        Of<ConvertCurrencyCommand>(_ => Command.ConvertCurrency(TharnCurrency.Hard, TharnCurrency.Soft, 250, null), Rich),
        Of<BuyWeaponDetailCommand>(player => Command.Details.BuyWeaponDetailAndInstall(ItemBlueprintId.ValueOf("alpha_weapon_1"), First(player).Id, TharnCurrency.Soft), Rich),
        Of<BuyArmorDetailCommand>(player => Command.Details.BuyArmorDetail(ItemBlueprintId.ValueOf("alpha_armor_1"), First(player).Id, TharnCurrency.Soft), Rich),
        Of<InstallWeaponDetailCommand>(
            player => Command.Details.InstallWeaponDetail(player.Inventory.WeaponDetails[^1].Id, First(player).Id),
            player => player.Inventory.GrantWeaponDetail(player.Inventory.WeaponDetails[0].Blueprint)),
        Of<InstallArmorDetailCommand>(
            player => Command.Details.InstallArmorDetail(player.Inventory.ArmorDetails[^1].Id, First(player).Id),
            player => player.Inventory.GrantArmorDetail(player.Inventory.ArmorDetails[0].Blueprint)),
        Of<UnlockAbilityCommand>(player => Command.UnlockAbility(First(player).Abilities[1], "", default), Rich),
        Of<UnlockAbilitySlotCommand>(player => Command.UnlockAbilitySlot(First(player).AbilitySlots[1], ""), Rich),
        Of<InstallAbilityCommand>(player => Command.InstallAbility(First(player).AbilitySlots[1], First(player).Abilities[1]), UnlockAbility),
        Of<UninstallAbilityCommand>(player => Command.UninstallAbility(First(player).Id.Value, 2), player =>
        {
            UnlockAbility(player);
            var tharn = player.Inventory.FindAllTharn()[0];
            tharn.AbilitySlots[1].Install(tharn.Abilities[1], Nobody);
        }),
        Of<MarkViewedAbilitiesCommand>(player => Command.MarkViewsAbilities(First(player).Id.Value, ["roar"]), UnlockAbility),
        Of<ReceiveRegularGiftCommand>(_ => Command.ReceiveRegularGift(RegularGiftKind.VideoAd)),
        Of<OpenBattleChestCommand>(_ => Command.OpenBattleChest(), player => player.Profile.Attributes
            .Set("battle_chest/chest_counts", new[] { 1 }).Set("battle_chest/chest_league", new[] { "bronze" })),
        Of<ReceiveJokerCommand>(
            player => Command.ReceiveJoker(player.Jokers.Single().Id),
            player => player.Inventory.Raw.GrantItem(ItemBlueprintId.ValueOf("lucky"), checkBlueprint: true)),
        Of<ReceiveBattleResultVideoAdBonus>(
            _ => Command.ReceiveBattleResultVideoAdBonus(new GameId("match"), "result"),
            player => player.BattleResultVideoAd.Bonus = Option.Some(
                new BattleResultVideoAd.VideoAdBonus(new GameId("match"), [new Money(TharnCurrency.Soft, 70)]))),
        Of<ReceiveCinemaVideoAdCommand>(_ => Command.ReceiveCinemaVideoAd()),
        Of<ReceiveTharnExpViaVideoAdCommand>(player => Command.ReceiveTharnExpViaVideo(First(player).Id.Value)),
        Of<ReceiveOfferViaCurrencyCommand>(_ => Command.ReceiveOfferViaCurrency(ProductId.ValueOf("offer_soft")), Rich),
        Of<RegisterOfferAdViewCommand>(_ => Command.RegisterOfferAdView(ProductId.ValueOf("offer_video"))),
        Of<BuyRandomShopSlotCommand>(_ => Command.BuyRandomShopSlot(1), Rich),
        Of<GachaSpinPayedCommand>(_ => Command.GachaSpinPayed("golden", "golden_1"), Rich),
        Of<GachaSpinViaVideoAdCommand>(_ => Command.GachaSpinViaVideoAd("golden", "golden_1")),
        Of<CollectBattlepassRewardCommand>(_ => Command.Battlepass.CollectReward(BattlepassLineKind.Regular, 1), EarnBattlepassLevel),
        Of<BuyBattlepassLevelCommand>(_ => Command.Battlepass.BuyLevel(), Rich),
        Of<AddBattlepassPointsCommand>(_ => new AddBattlepassPointsCommand(7)),
        Of<MarkPremiumPurchaseForGameCommand>(_ => Command.MarkPremiumPurchaseForGame(new GameId("match"))),
        Of<ReceiveQuestRewardCommand>(
            _ => Command.ReceiveQuestReward("quest_one"),
            player => player.Quests.FindQuest(ItemBlueprintId.ValueOf("quest_one")).Value.Finish(null)),
        Of<OpenQuestUrlCommand>(_ => Command.OpenQuestUrl("quest_link")),
        Of<ChangeQuestCounterCommand>(_ => new ChangeQuestCounterCommand("quest_one", 1)),
        Of<AcknowledgeResetRatingCommand>(_ => Command.AcknowledgeResetRating(), player => player.Profile.League.ResetRatingFlag = true),
        Of<AddLeagueRatingCommand>(_ => new AddLeagueRatingCommand(50)),
        Of<AddPremiumDurationCommand>(_ => new AddPremiumDurationCommand(3)),
        Of<AddAchievementCommand>(_ => new AddAchievementCommand("mvp", 2)),
        Of<IncrementGamesCountCommand>(_ => new IncrementGamesCountCommand(5)),
        Of<ReceiveOfferViaCurrencyCommand>(_ => Command.ReceiveOfferViaCurrency(ProductId.ValueOf("hard_offer")), Rich),
        Of<RegisterOfferAdViewCommand>(_ => Command.RegisterOfferAdView(ProductId.ValueOf("video_offer"))),
        Of<BuyRandomShopSlotCommand>(_ => Command.BuyRandomShopSlot(0), Rich),
        Of<GachaSpinPayedCommand>(_ => Command.GachaSpinPayed("gold", "gold_regular"), Rich),
        Of<GachaSpinViaVideoAdCommand>(_ => Command.GachaSpinViaVideoAd("gold", "gold_regular")),
        Of<CollectBattlepassRewardCommand>(_ => Command.Battlepass.CollectReward(BattlepassLineKind.Regular, 1), WithFirstLevel),
        Of<BuyBattlepassLevelCommand>(_ => Command.Battlepass.BuyLevel(), Rich),
        Of<AddBattlepassPointsCommand>(_ => new AddBattlepassPointsCommand(120)),
        Of<MarkPremiumPurchaseForGameCommand>(_ => Command.MarkPremiumPurchaseForGame("game")),
    }.Concat(EngagementCommands).ToDictionary(row => row.Type.Name);

    private static CommandCase Of<TCommand>(Func<TharnPlayerSnapshot, ICommand> make, Action<TharnPlayer>? before = null)
        where TCommand : ICommand => new(typeof(TCommand), make, before);

    private static ITharnAnalytics Nobody => new TestPlayer(new TestCatalog());

    private static void UnlockAbility(TharnPlayer player)
    {
        var tharn = player.Inventory.FindAllTharn()[0];
        tharn.Abilities[1].Lock.Unlock();
        tharn.AbilitySlots[1].Lock.Unlock();
    }

    private static void EarnBattlepassLevel(TharnPlayer player) =>
        player.BattlepassManager.Battlepass.Value.AddPoints(Nobody, TestGame.FirstDay, 10, PointsSource.Manual);

    private static void Rich(TharnPlayer player)
    {
        foreach (var currency in TharnCurrency.All)
        {
            player.Wallet.Grant(10_000, currency, CurrencySource.Free);
        }
    }

    private static void WithFirstLevel(TharnPlayer player) =>
        player.Profile.Attributes.Set("battlepass/season_id", "season_1").Set("battlepass/points", 100).Set("battlepass/level", 1);

    private static Tharn First(TharnPlayerSnapshot player) => player.Inventory.FindAllTharn()[0];
}
