using Client.Texts;
using Client.View;
using Tharn.Content;

namespace Client.Battle;

/// <summary>Counts down to the end of a match in which one team stays away.</summary>
public sealed class MatchEndNotifyPopup(IPrefabsProvider prefabsProvider, IUiRootProvider uiRootProvider)
    : BaseWindow<MatchEndNotifyWidget>(prefabsProvider, uiRootProvider, "matchendalert.prefab", false), IMatchEndNotifyPopup
{
    private int _timeToEnd = int.MinValue;
    private (bool Enemy, bool Own) _inactive;

    public void SetData(int timeToEnd, bool isEnemyInactive, bool isOwnInactive = false)
    {
        if (timeToEnd != _timeToEnd)
        {
            _timeToEnd = timeToEnd;
            Widget.Timer.Write(timeToEnd);
        }

        if (_inactive == (isEnemyInactive, isOwnInactive)) return;
        _inactive = (isEnemyInactive, isOwnInactive);
        ShowReason();
    }

    protected override void OnWidgetInstantiate()
    {
        Widget.Timer.Write(0);
        ShowReason();
    }

    private void ShowReason() => Widget.Subheader.Localize(_inactive switch
    {
        (true, true) => "battle.timer.nobody",
        (true, _) => LocalizationKeys.BattleEndTimerNoTeam,
        _ => LocalizationKeys.BattleEndTimerAfkWarn,
    });
}
