using Nexarch.Common;
using Nexarch.Domain.Model;
using Nexarch.Domain.Model.Items;
using Nexarch.Domain.Model.Purchases;
using Nexarch.Sandbox;
using Tharn.Meta;
using Tharn.Meta.Commands;

namespace Session.Models;

/// <summary>
/// All that a player can do in the lobby. Each command is this one line; an argument that can't be is refused at once with an exception.
/// </summary>
public static class LobbyCommands
{
    extension(IMetaData meta)
    {
        // The account.

        public Task<MetaResponse> SetNameAsync(string name) => meta.Send(Command.ChangeName(name));

        public Task<MetaResponse> ChangeLocale(string locale) => meta.Send(Command.ChangeLocale(locale));

        /// <summary>Asks those who run the game, or has an own backend do it.</summary>
        /// <param name="requestId">By which answers are found: see <see cref="PlayerRequests"/>.</param>
        public Task<MetaResponse> AskOperators(string requestId, string subject, string text) =>
            meta.Send(new AskOperatorsCommand(requestId, subject, text));

        public Task<MetaResponse> ApplyGdprAgreement(int version) => meta.Send(Command.GdprAgreementApply(version));

        /// <summary>The player has seen the levels that he has reached.</summary>
        public Task<MetaResponse> ActualizeCurrentLevel() => meta.Send(Command.ActualizePlayerLevel());

        public Task<MetaResponse> ConvertCurrency(Currency from, Currency to, int amount, string? analyticsEventId = null) =>
            meta.Send(Command.ConvertCurrency(from, to, amount, analyticsEventId));

        public Task<MetaResponse> SendMarketingAnalyticEvent(string eventName) => meta.Send(Command.SendMarketingAnalytic(eventName));

        // Creatures and the team.

        /// <param name="currency">Null for the creature's only price.</param>
        /// <param name="autoEquipSlotNumber">The place in the team that it takes at once.</param>
        public Task<MetaResponse> BuyTharn(string blueprintId, Currency? currency = null, int? autoEquipSlotNumber = null) =>
            meta.Send(Command.BuyTharn(blueprintId, autoEquipSlotNumber.AsOption(), currency));

        public Task<MetaResponse> UpgradeTharn(int tharnId, string? analyticsEventId = null) =>
            meta.Send(Command.UpgradeTharn(tharnId, analyticsEventId));

        /// <summary>For testers: outside the test environment it is refused.</summary>
        public Task<MetaResponse> AddTharnExp(int tharnId, int expAmount) => meta.Send(Command.AddTharnExp(tharnId, expAmount));

        public Task<MetaResponse> InstallTharn(int slotNumber, int tharnItemId) =>
            meta.Send(Command.InstallTharnToDropTeam(slotNumber, tharnItemId));

        public Task<MetaResponse> UnlockDropTeamSlot(int number) => meta.Send(Command.UnlockDropTeamSlot(number));

        // Equipment.

        /// <param name="slotNumber">Where it is installed at once.</param>
        /// <param name="byShards">Otherwise it is paid for.</param>
        public Task<MetaResponse> UnlockAbility(int tharnId, string abilityType, int? slotNumber, bool byShards) =>
            meta.Send(Command.UnlockAbility(
                tharnId,
                abilityType,
                byShards ? UnlockStrategies.NameOfShardsStrategyFor() : UnlockStrategies.NameOfPaymentStrategyFor(),
                slotNumber.AsOption()));

        public Task<MetaResponse> InstallAbility(int tharnId, string abilityType, int slotNumber) =>
            meta.Send(Command.InstallAbility(tharnId, abilityType, slotNumber));

        public Task<MetaResponse> UninstallAbility(int tharnId, int slotNumber) => meta.Send(Command.UninstallAbility(tharnId, slotNumber));

        public Task<MetaResponse> BuyWeaponDetail(string detailBlueprintId, int tharnId, Currency currency, bool autoEquip) =>
            meta.BuyDetail(autoEquip ? Command.Details.BuyWeaponDetailAndInstall : Command.Details.BuyWeaponDetail, detailBlueprintId,
                tharnId, currency);

        public Task<MetaResponse> InstallWeaponDetail(int detailId, int tharnId) =>
            meta.Send(Command.Details.InstallWeaponDetail(ItemId.ValueOf(detailId), ItemId.ValueOf(tharnId)));

        public Task<MetaResponse> BuyArmorDetail(string detailBlueprintId, int tharnId, Currency currency, bool autoEquip) =>
            meta.BuyDetail(autoEquip ? Command.Details.BuyArmorDetailAndInstall : Command.Details.BuyArmorDetail, detailBlueprintId,
                tharnId, currency);

        public Task<MetaResponse> InstallArmorDetail(int detailId, int tharnId) =>
            meta.Send(Command.Details.InstallArmorDetail(ItemId.ValueOf(detailId), ItemId.ValueOf(tharnId)));

        // Gifts, chests and videos.

        public Task<MetaResponse> CollectGift(RegularGiftKind kind) => meta.Send(Command.ReceiveRegularGift(kind));

        public Task<MetaResponse> CollectBattleGift() => meta.Send(Command.OpenBattleChest());

        public Task<MetaResponse> ReceiveJoker(ItemId jokerId) => meta.Send(Command.ReceiveJoker(jokerId));

        public Task<MetaResponse> ReceiveTharnExpViaVideo(int tharnId) => meta.Send(Command.ReceiveTharnExpViaVideo(tharnId));

        public Task<MetaResponse> ReceiveCinemaVideoAd() => meta.Send(Command.ReceiveCinemaVideoAd());

        /// <summary>The player has watched the video after this match.</summary>
        public Task<MetaResponse> ReceiveBattleResultVideoAdBonus(string battleId, string placement) =>
            meta.Send(Command.ReceiveBattleResultVideoAdBonus(new GameId(battleId), placement));

        // The store.

        public Task<MetaResponse> RegisterOfferAdView(string offerId) => meta.Send(Command.RegisterOfferAdView(ProductId.ValueOf(offerId)));

        public Task<MetaResponse> BuyHardOffer(string offerId) => meta.Send(Command.ReceiveOfferViaCurrency(ProductId.ValueOf(offerId)));

        public Task<MetaResponse> BuyRandomShopSlot(int slotNumber) => meta.Send(Command.BuyRandomShopSlot(slotNumber));

        public Task<MetaResponse> GachaSpinPayed(string kind, string stepId) => meta.Send(Command.GachaSpinPayed(kind, stepId));

        public Task<MetaResponse> GachaSpinViaVideoAd(string kind, string stepId) => meta.Send(Command.GachaSpinViaVideoAd(kind, stepId));

        /// <summary>Premium that was bought on the result screen counts for that match.</summary>
        public Task<MetaResponse> MarkPremiumPurchaseForGame(string gameId) => meta.Send(Command.MarkPremiumPurchaseForGame(gameId));

        // Season, quests and leagues.

        public Task<MetaResponse> CollectBattlePassReward(BattlepassLineKind lineKind, int level) =>
            meta.Send(Command.Battlepass.CollectReward(lineKind, level));

        public Task<MetaResponse> CollectBattlePassReward(BattlepassLineKind lineKind) =>
            meta.Send(Command.Battlepass.CollectReward(lineKind));

        public Task<MetaResponse> CollectBattlePassReward() => meta.Send(Command.Battlepass.CollectReward());

        public Task<MetaResponse> BuyBattlePassLevel() => meta.Send(Command.Battlepass.BuyLevel());

        public Task<MetaResponse> ReceiveQuestReward(string questId) => meta.Send(Command.ReceiveQuestReward(questId));

        public Task<MetaResponse> OpenQuestUrl(string questId) => meta.Send(Command.OpenQuestUrl(questId));

        public Task<MetaResponse> ReceiveLeagueResetRewards() => meta.Send(Command.AcknowledgeResetRating());

        // Hints.

        public Task<MetaResponse> MarkTutorialStepsAsCompleted(string[] completedSteps) =>
            meta.Send(Command.MarkTutorialStepsAsCompleted(completedSteps));

        public Task<MetaResponse> DisableTutorial() => meta.Send(Command.DisableTutorial());

        public Task<MetaResponse> EnableTutorial() => meta.Send(Command.EnableTutorial());

        public Task<MetaResponse> ResetTutorial() => meta.Send(Command.ResetTutorial());

        /// <summary>The player has answered whether he wants the hints once more.</summary>
        public Task<MetaResponse> RetryTutorial() => meta.Send(Command.DisableTutorialRetryNotification());

        private Task<MetaResponse> BuyDetail(
            Func<ItemBlueprintId, ItemId, Currency, ICommand> create, string detailBlueprintId, int tharnId, Currency currency) =>
            meta.Send(create(ItemBlueprintId.ValueOf(detailBlueprintId), ItemId.ValueOf(tharnId), currency));
    }
}
