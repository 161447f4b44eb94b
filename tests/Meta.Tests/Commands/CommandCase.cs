using Nexarch.Sandbox;
using Tharn.Meta.Commands;
using Tharn.Meta.Handlers;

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
        Of<AddTharnCommand>(_ => new AddTharnCommand("beta_showcase")),
        Of<AddTharnExpCommand>(player => Command.AddTharnExp(First(player).Id.Value, 10)),
        Of<InstallTharnToDropTeamCommand>(player => Command.InstallTharnToDropTeam(1, First(player).Id.Value)),
        Of<UnlockDropTeamSlotCommand>(_ => Command.UnlockDropTeamSlot(3)),
        Of<ConvertCurrencyCommand>(_ => Command.ConvertCurrency(TharnCurrency.Hard, TharnCurrency.Soft, 250, null), Rich),
        Of<AddLeagueRatingCommand>(_ => new AddLeagueRatingCommand(50)),
        Of<AddPremiumDurationCommand>(_ => new AddPremiumDurationCommand(3)),
        Of<AddAchievementCommand>(_ => new AddAchievementCommand("mvp", 2)),
        Of<IncrementGamesCountCommand>(_ => new IncrementGamesCountCommand(5)),
    }.Concat(PlayerCommands).Concat(EngagementCommands).Concat(StoreCommands).ToDictionary(row => row.Type.Name);

    private static CommandCase Of<TCommand>(Func<TharnPlayerSnapshot, ICommand> make, Action<TharnPlayer>? before = null)
        where TCommand : ICommand => new(typeof(TCommand), make, before);

    private static void Rich(TharnPlayer player)
    {
        foreach (var currency in TharnCurrency.All) player.Wallet.Grant(10_000, currency, CurrencySource.Free);
    }

    private static Tharn First(TharnPlayerSnapshot player) => player.Inventory.FindAllTharn()[0];
}
