using Client.Sound;
using Session.Models;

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
        modelOperations.Disconnect();
        _disconnected = true;
    }

    public void OnPostModelUpdate(IApplicationModel applicationModel)
    {
    }

    public void OnExit()
    {
    }
}
