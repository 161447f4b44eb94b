using Client.Kit;
using Client.Texts;
using Client.View;
using Engine;

namespace Client.Lobby;

/// <summary>The lobby's way to the season: its level, and how many rewards wait.</summary>
public sealed class BattlePassLobbyWidget : Component
{
    private const int Purchased = 1;
    private const int HighestLevel = 2;
    private const int SeasonOver = 4;

    public Button Button = null!;

    /// <summary>In progress, at the highest level, over; each without and with the pass.</summary>
    [Authored]
    private StateStyleComponent _state = null!;

    [Authored]
    private Text _seasonName = null!;

    [Authored]
    private Text _level = null!;

    [Authored]
    private Slider _progress = null!;

    /// <summary>How many rewards wait.</summary>
    [Authored]
    private NotificationDot _unclaimed = null!;

    public void SetBattlePassInactive() => SceneObject.Active = false;

    public void SetInProgress(bool isPurchased, string seasonName, int level, float progressRatio, int unclaimedRewards)
    {
        Show(0, isPurchased, seasonName, unclaimedRewards);
        _level.Write(level);
        _progress.Value = progressRatio;
    }

    public void SetMaxLevel(bool isPurchased, string seasonName, int unclaimedRewards) =>
        Show(HighestLevel, isPurchased, seasonName, unclaimedRewards);

    public void SetSeasonEnd(bool isPurchased, string seasonName) => Show(SeasonOver, isPurchased, seasonName, 0);

    private void Show(int look, bool isPurchased, string seasonName, int unclaimedRewards)
    {
        SceneObject.Active = true;
        _state.ApplyStyle(look | (isPurchased ? Purchased : 0));
        _seasonName.Localize("battlepass.season", seasonName);
        _unclaimed.Show(unclaimedRewards);
    }
}
