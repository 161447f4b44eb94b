using Nexarch.Sandbox;

namespace Tharn.Meta;

/// <summary>Moves a player on to the running season before his operation can earn something in it.</summary>
internal sealed class UpdateBattlepassHook : TharnCommandHandlerWithAnalytics, IBeforeCommandExecuteHook
{
    protected override TharnAnalyticsTransaction AnalyticsTransaction { get; } = new("battlepass");

    public void Execute()
    {
        var config = Catalog.BattlepassConfig;
        if (config.Enabled && config.CheckRequirements(Profile.Progression.Map(progression => progression.ActualLevel).GetOrElse(0)))
            Player.BattlepassManager.Update(Analytics, Now);
    }
}
