using Client.Texts;
using Client.View;
using Engine;
using Tharn.Content;
using Tharn.Meta;

namespace Client.Lobby;

/// <inheritdoc cref="ILeagueResetPopup"/>
public sealed class LeagueResetPopup(IPrefabsProvider prefabsProvider, IUiRootProvider uiRootProvider, ITharnDb tharnDb)
    : BasePopup<LeagueResetPopupWidget>(prefabsProvider, uiRootProvider, "leagueendpopup.prefab", true), ILeagueResetPopup
{
    public void Show(string leagueId, int rating)
    {
        var settings = tharnDb.GetLeagueSettings(leagueId);
        Widget.LeagueText.Localize(settings?.LeagueName ?? "");
        Widget.LeagueIcon.Sprite = settings?.BigIcon;
        Widget.RatingText.Localize("leagues.reset.rating", NumericFormatExtension.Format(rating));
        Show();
    }

    protected override void OnWidgetInstantiate()
    {
        Widget.CloseButton.Clicked.AddListener(Close.Set);
        Widget.ConfirmButton.Clicked.AddListener(Close.Set);
        KeyStep.GoOn(Widget.SceneObject, Widget.ConfirmButton);
    }
}

/// <summary>The parts of <see cref="LeagueResetPopup"/>.</summary>
public sealed class LeagueResetPopupWidget : Component
{
    public Image LeagueIcon = null!;
    public Text LeagueText = null!;
    public Text RatingText = null!;
    public Button ConfirmButton = null!;

    /// <summary>Beside the popup.</summary>
    public Button CloseButton = null!;
}

/// <inheritdoc cref="ILeagueChestsHintPopup"/>
public sealed class LeagueChestsHintPopup(IPrefabsProvider prefabsProvider, IUiRootProvider uiRootProvider)
    : BasePopup<LeagueChestsHintWidget>(prefabsProvider, uiRootProvider, "leagueshintpopup.prefab", true), ILeagueChestsHintPopup
{
    public void SetView(bool legacyView) => Widget.Words.Localize(legacyView ? "leagues.hint.battle" : "leagues.hint.victory");

    protected override void OnWidgetInstantiate()
    {
        Widget.CloseInfoWindow.Clicked.AddListener(Close.Set);
        CloseBeside(Widget.CloseBgInfoWindow);
    }
}

/// <summary>The parts of <see cref="LeagueChestsHintPopup"/>.</summary>
public sealed class LeagueChestsHintWidget : Component
{
    public Button CloseInfoWindow = null!;

    /// <summary>Beside the popup.</summary>
    public Button CloseBgInfoWindow = null!;
    public Text Words = null!;
}

/// <inheritdoc cref="ILeagueInfoPopup"/>
public sealed class LeagueInfoPopup(IPrefabsProvider prefabsProvider, IUiRootProvider uiRootProvider, ITharnDb tharnDb)
    : BasePopup<LeagueInfoPopupWidget>(prefabsProvider, uiRootProvider, "leagueinfopopup.prefab", true), ILeagueInfoPopup
{
    public void SetData(LeagueGroup league, int currentRating, int rightBound)
    {
        var (settings, left) = (tharnDb.GetLeagueSettings(league.Id.Value), league.RatingLeftBound);
        Widget.LeagueIcon.Sprite = settings?.BigIcon;
        Widget.LeagueName.Localize(settings?.LeagueName ?? "");
        var hasBonus = league.UiSoftBonus > 0 || league.UiHardBonus > 0;
        Widget.SubTitle.Localize(hasBonus ? "leagues.bonus.text" : "leagues.bonus.none");
        Widget.Bonuses.Active = hasBonus;
        Widget.SoftBonus.Localize("leagues.bonus.currency", league.UiSoftBonus);
        Widget.HardBonus.Localize("leagues.bonus.currency", league.UiHardBonus);
        if (currentRating < left) Widget.Standing.Localize("leagues.pointstoenter", left - currentRating);
        else if (currentRating < rightBound) Widget.Standing.Localize("leagues.currentleague", currentRating);
        else Widget.Standing.Localize("leagues.previous");
    }

    protected override void OnWidgetInstantiate()
    {
        Widget.Close.Clicked.AddListener(Close.Set);
        CloseBeside(Widget.Background);
    }
}

/// <summary>The parts of <see cref="LeagueInfoPopup"/>.</summary>
public sealed class LeagueInfoPopupWidget : Component
{
    /// <summary>Beside the popup.</summary>
    public Button Background = null!;
    public Button Close = null!;
    public Image LeagueIcon = null!;
    public Text LeagueName = null!;
    public Text Standing = null!;
    public Text SubTitle = null!;
    public SceneObject Bonuses = null!;
    public Text SoftBonus = null!;
    public Text HardBonus = null!;
}
