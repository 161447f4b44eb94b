using Client.Kit;
using Client.Texts;
using Client.View;
using Engine;
using Tharn.Common.Logger;
using Tharn.Content;
using Tharn.Meta;

namespace Client.Lobby;

/// <inheritdoc cref="ILeaguesWindow"/>
public sealed class LeaguesWindow(IPrefabsProvider prefabsProvider, IUiRootProvider uiRootProvider, ITharnDb tharnDb)
    : BaseWindow<LeaguePopupWidget>(prefabsProvider, uiRootProvider, "leagues.prefab", true, null, "chestcard.prefab"), ILeaguesWindow
{
    private ChestsCollectionView _chests = null!;
    private LeagueGroup? _selected;

    public UIMessage Help { get; } = new();

    public UIMessage<LeagueGroup> LeagueButton { get; } = new();

    public void SetData(
        IReadOnlyCollection<LeagueGroup> leagueGroups, LeagueGroup currentLeague, LeagueGroup selectedLeague, LeagueChests chests,
        int maxRating,
        int currentRating)
    {
        var (before, settings) = (_selected, tharnDb.GetLeagueSettings(selectedLeague.Id.Value));
        _selected = selectedLeague;
        _chests.SetData(chests.Chests, settings, -1, 0, showProgress: false, chests.CountsAllBattles);
        Widget.ChestsAnimation.Animate();
        Widget.ChestsHint.Localize(chests.CountsAllBattles ? "leagues.chests.hint.battle" : "leagues.chests.hint");
        if (before is not null && before.Id != selectedLeague.Id)
            Widget.Animation.Swipe(before.RatingLeftBound < selectedLeague.RatingLeftBound);
        Widget.CurrentLeague.Localize(settings?.LeagueName ?? "");
        var lacking = selectedLeague.RatingLeftBound - currentRating;
        if (selectedLeague.Id == currentLeague.Id) Widget.Subtitle.Localize("leagues.currentleague", currentRating);
        else if (selectedLeague.RatingLeftBound < currentLeague.RatingLeftBound) Widget.Subtitle.Localize("leagues.previous");
        else Widget.Subtitle.Localize("leagues.pointstoenter", lacking);
        ShowLeagues([.. leagueGroups], currentLeague, selectedLeague, maxRating, currentRating);
    }

    protected override void OnWidgetInstantiate()
    {
        Widget.Help.Clicked.AddListener(Help.Set);
        _chests = new ChestsCollectionView(GetResourceById("chestcard.prefab")!.GetComponent<BattleChestRewardWidget>()!, Widget.Chests);
    }

    private void ShowLeagues(LeagueGroup[] leagues, LeagueGroup current, LeagueGroup selected, int maxRating, int rating)
    {
        if (leagues.Length > Widget.LeagueInfoWidgets.Length) Log.Error("Not enough widgets");
        for (var index = 0; index < Widget.LeagueInfoWidgets.Length; index++)
        {
            var card = Widget.LeagueInfoWidgets[index];
            card.SceneObject.Active = index < leagues.Length;
            if (index >= leagues.Length) continue;
            var league = leagues[index];
            card.Button.Chooses(league.Id == selected.Id, () => LeagueButton.Set(league));
            var settings = tharnDb.GetLeagueSettings(league.Id.Value);
            card.SetData(rating, league.RatingLeftBound, settings?.BigIcon, settings?.LeagueName ?? "", league.Id == selected.Id,
                league.Id == current.Id);
            var isLast = index == leagues.Length - 1 || index == Widget.LeagueInfoWidgets.Length - 1;
            var end = isLast ? maxRating : leagues[index + 1].RatingLeftBound;
            card.SetProgress((float)(rating - league.RatingLeftBound) / Math.Max(end - league.RatingLeftBound, 1), hasNext: !isLast);
        }
    }
}

/// <summary>The parts of <see cref="LeaguesWindow"/>.</summary>
public sealed class LeaguePopupWidget : Component
{
    public LeagueInfoWidget[] LeagueInfoWidgets = [];
    public LeaguesPopupAnimation Animation = null!;

    /// <summary>The one whose chests are shown.</summary>
    public Text CurrentLeague = null!;
    public Text Subtitle = null!;
    public Transform Chests = null!;
    public UniversalPopupAnimation ChestsAnimation = null!;
    public Text ChestsHint = null!;
    public Button Help = null!;
}
