using Client.Sound;
using Session.Models;
using Tharn.Sim.Systems;

namespace Client.Battle;

/// <summary>The player leaves the match, whether it is over or not.</summary>
public sealed class DisposingState(BattleStateArgs args) : IBattleState
{
    private bool _disconnected;

    public BattleState State => _disconnected ? BattleState.Disposed : BattleState.Disposing;

    public void OnEnter()
    {
        AudioWrapper.StartMusic(MusicThemeType.Meta);
        args.BattleWindows.ResourcesLoadingWindow.Show();
    }

    public void OnPreModelUpdate(IModelOperations modelOperations, IApplicationModel applicationModel)
    {
        if (_disconnected) return;
        args.TechnicalStatisticCollector?.SendStatistics(applicationModel.GameId, "final");
        args.TechnicalStatisticCollector?.Clear();
        if (applicationModel.LocalGameplay is { RestartClientOnFinish: true }) applicationModel.MetaData?.Disconnect();

        // Of a match on this machine nobody else can tell the backend, and only who has no life left has earned something before its end.
        var earned = applicationModel.LocalGameplay is { IsLocalGame: true } local && IsEliminated(applicationModel)
            ? local.LocalGameplayStatistic
            : null;
        modelOperations.Disconnect();
        if (earned is not null) args.ViewArgs.PrefsDataProvider?.AddGameplayStatistic(earned);
        _disconnected = true;
    }

    public void OnPostModelUpdate(IApplicationModel applicationModel)
    {
    }

    public void OnExit()
    {
    }

    private static bool IsEliminated(IApplicationModel model) => model.InterpolatedState is { } state
        && !SingletonUtils.MatchEnded(state) && state.WorldState.Eliminated[model.ClientId] is not null;
}
