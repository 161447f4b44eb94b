using Nexarch.Sandbox;

namespace Tharn.Meta.Model.Gacha
{
    /// <summary>Pays for a spin.</summary>
    /// <param name="StepId">What the player was shown as the next step; he gets that one or none.</param>
    public sealed record GachaSpinPayedCommand(string Kind, string StepId) : ICommand;

    /// <summary>Has watched a video for a spin.</summary>
    /// <param name="StepId">What the player was shown as the next step; he gets that one or none.</param>
    public sealed record GachaSpinViaVideoAdCommand(string Kind, string StepId) : ICommand;
}

namespace Tharn.Meta.Commands
{
    using Model.Gacha;

    public static partial class Command
    {
        public static ICommand GachaSpinPayed(string kind, string stepId) => new GachaSpinPayedCommand(kind, stepId);

        public static ICommand GachaSpinViaVideoAd(string kind, string stepId) => new GachaSpinViaVideoAdCommand(kind, stepId);
    }

    internal sealed class GachaSpinPayedCommandHandler : GachaSpinHandler, ICommandHandler<GachaSpinPayedCommand>
    {
        public void Handle(ICommandContext context, GachaSpinPayedCommand command)
        {
            var line = FindLine(command.Kind, command.StepId, line => new TharnAnalyticsTransaction("gacha", line.Kind.Value));
            line.SpinPayed(Now, Wallet, LootBoxManager, Player.Experiments, QuestCounters, Analytics, AnalyticsTransaction);
        }
    }

    internal sealed class GachaSpinViaVideoAdCommandHandler : GachaSpinHandler, ICommandHandler<GachaSpinViaVideoAdCommand>
    {
        public void Handle(ICommandContext context, GachaSpinViaVideoAdCommand command)
        {
            var line = FindLine(
                command.Kind, command.StepId, line => new TharnAnalyticsTransaction("videoad", line.Description.VideoAd.Placement));
            line.SpinViaVideoAd(Now, LootBoxManager, Player.Experiments, QuestCounters, Analytics, AnalyticsTransaction);
        }
    }

    internal abstract class GachaSpinHandler : TharnCommandHandlerWithAnalytics
    {
        private TharnAnalyticsTransaction? _transaction;

        protected override TharnAnalyticsTransaction AnalyticsTransaction =>
            _transaction ?? throw new InvalidOperationException("The line is not known yet.");

        /// <summary>The line, if it is shown now and the player's next spin on it is the one that he was promised.</summary>
        protected GachaLine FindLine(string kind, string stepId, Func<GachaLine, TharnAnalyticsTransaction> fileUnder)
        {
            var line = Player.Gacha.Line(GachaLineKind.ValueOf(kind));
            if (!Catalog.GachaConfig.GachaEnabled || !Catalog.GachaConfig.GetActiveLines(Now.UtcDateTime).Contains(line.Description))
                throw new TharnException($"Gacha line '{line.Kind}' is closed.");

            var spinsLimit = line.Description.Schedule
                .FlatMap(schedule => schedule.FindActiveEntry(Now.UtcDateTime))
                .FlatMap(entry => entry.MaxSpinsCount);
            if (spinsLimit.TryGetValue(out var limit) && line.TotalSpinsCount >= limit)
                throw new TharnException($"Gacha line '{line.Kind}' has no spins left.");

            if (line.NextSpin.Id.Id != ItemBlueprintId.ValueOf(stepId))
                throw new TharnException($"The next step of gacha line '{line.Kind}' is '{line.NextSpin.Id}', not '{stepId}'.");

            _transaction = fileUnder(line);
            return line;
        }
    }
}
