using Client.View;
using Tharn.Content;

namespace Client.Lobby;

/// <inheritdoc cref="IBattleChestWindow"/>
public sealed class BattleChestWindow : IBattleChestWindow
{
    private readonly BattleChestWidget _widget;
    private BattleChestState _currentState;
    private int _chestsCount;
    private (int Start, int Current)? _progress;

    public BattleChestWindow(BattleChestWidget widget)
    {
        _widget = widget;
        widget.CollectButton.Clicked.AddListener(CollectChest.Set);
    }

    public UIMessage CollectChest { get; } = new();

    public void SetEnabled(bool isEnabled) => _widget.SceneObject.Active = isEnabled;

    public void UpdateGiftState(BattleChestState state, BattleChestData data, LeagueSettings? currentLeague, bool legacyChestView)
    {
        var (league, step) = (currentLeague?.LeaguePopupGradColor ?? 0, data.Step);
        if (state != _currentState) _widget.SetGiftState(state, data.IncrementChestCount);
        // One of several was opened, and the next one takes its place.
        else if (state == BattleChestState.Available && data.AvailableChestCount < _chestsCount) _widget.SetGiftState(state, false);
        switch (state)
        {
            case BattleChestState.BattleProgress:
                step = data.Step;
                if (_progress == (data.StartOf(data.Step), data.CurrentBattles)) break;
                _progress = (data.StartOf(data.Step), data.CurrentBattles);
                ShowProgress(data, data.Step);
                break;
            case BattleChestState.Available:
                (league, step) = (data.AvailableChestLeagueStyle, data.StepAvailableToOpenChest);
                if (data.IncrementChestCount) ShowProgress(data, data.StepAvailableToOpenChest);
                break;
        }

        _currentState = state;
        _widget.SetKind(league, step);
        _chestsCount = data.AvailableChestCount;
        _widget.SetChestsCount(_chestsCount);
    }

    public void SetTimer(BattleChestState state, TimeSpan remainingTimer)
    {
        if (state == BattleChestState.Locked) _widget.Timer.Show(remainingTimer);
    }

    private void ShowProgress(BattleChestData data, int step) =>
        _widget.BattleChestProgress.SetProgress(data.StartOf(step), data.CurrentBattles, data.FinishOf(step));
}
