using Client.Screens;
using Client.Texts;
using Client.View;
using Tharn.Content;

namespace Client.Battle;

/// <summary>Counts down to the end of a match in which one team stays away.</summary>
public sealed class MatchEndNotifyPopup(IPrefabsProvider prefabsProvider, IUiRootProvider uiRootProvider)
    : BaseWindow<MatchEndNotifyWidget>(prefabsProvider, uiRootProvider, "matchendalert.prefab", false), IMatchEndNotifyPopup
{
    private int _timeToEnd = int.MinValue;
    private bool _isEnemyInactive;

    public void SetData(int timeToEnd, bool isEnemyInactive)
    {
        if (timeToEnd != _timeToEnd)
        {
            _timeToEnd = timeToEnd;
            Widget.Timer.Write(timeToEnd);
        }

        if (isEnemyInactive == _isEnemyInactive) return;
        _isEnemyInactive = isEnemyInactive;
        ShowReason();
    }

    protected override void OnWidgetInstantiate()
    {
        Widget.Timer.Write(0);
        ShowReason();
    }

    private void ShowReason() => Widget.Subheader.Localize(_isEnemyInactive ? "battle.timer.noteam" : "battle.timer.afkwarn");
}
