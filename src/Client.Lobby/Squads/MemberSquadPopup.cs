using Client.Screens;
using Client.Texts;
using Client.View;
using Engine;
using Tharn.Content;

namespace Client.Lobby;

/// <summary>A member of the squad and his team.</summary>
public sealed class MemberSquadPopup(
    IPrefabsProvider prefabsProvider, IUiRootProvider uiRootProvider, IUiPoolManager uiPoolManager, ITharnDb tharnDb)
    : BasePopup<SquadMemberPopupWidget>(prefabsProvider, uiRootProvider, "squadmemberpopup.prefab", true, uiPoolManager), IMemberSquadPopup
{
    private RewardRow _dropTeam = null!;

    public void Show(SquadMemberViewData member, ICommonTooltipPopup tooltipPopup)
    {
        Clear();
        Show();
        Widget.Id.WriteTyped(member.PlayerId);
        Widget.NickName.WriteTyped(member.Name);
        Widget.Level.Localize("squad.level", NumericFormatExtension.Format(member.Level));
        Widget.MaxLevel.ApplyStyle(member.IsHighestLevel ? 1 : 0);
        Widget.Power.Value = NumericFormatExtension.Format(member.Power);
        if (tharnDb.GetLeagueSettings(member.LeagueId) is { } league)
        {
            Widget.LeagueIcon.Sprite = league.SmallIcon ?? league.BigIcon;
            Widget.LeagueName.Localize(league.LeagueName);
        }

        _dropTeam.Show(UIPoolManager!, tharnDb, member.DropTeam, tooltipPopup, Widget.TooltipOrientationSettings);
    }

    public override void Clear() => _dropTeam?.Clear();

    protected override void OnWidgetInstantiate()
    {
        _dropTeam = new RewardRow(Widget.RewardsAnchor);
        Widget.CloseButton.Clicked.AddListener(Close.Set);
        CloseBeside(Widget.CloseBack);
    }
}

/// <summary>The parts of <see cref="MemberSquadPopup"/>.</summary>
public sealed class SquadMemberPopupWidget : Component
{
    public Text Id = null!;
    public Text NickName = null!;
    public Text Level = null!;

    /// <summary>The level's colour: 1 at the highest.</summary>
    public ColorStyleComponent MaxLevel = null!;
    public Text Power = null!;
    public Image LeagueIcon = null!;
    public Text LeagueName = null!;
    public Transform RewardsAnchor = null!;
    public Button CloseButton = null!;

    /// <summary>Beside the popup.</summary>
    public Button CloseBack = null!;
    public WindowTooltipOrientationSettings TooltipOrientationSettings = null!;
}
