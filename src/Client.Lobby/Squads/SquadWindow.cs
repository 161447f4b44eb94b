using Client.Kit;
using Client.Texts;
using Client.View;
using Engine;
using Tharn.Content;

namespace Client.Lobby;

/// <inheritdoc cref="ISquadWindow"/>
public sealed class SquadWindow(
    IPrefabsProvider prefabsProvider, IUiRootProvider uiRootProvider, IUiPoolManager uiPoolManager, ITharnDb tharnDb)
    : BaseWindow<SquadWidget>(prefabsProvider, uiRootProvider, "squad.prefab", true, uiPoolManager), ISquadWindow
{
    private readonly List<SquadMemberWidget> _widgets = [];

    public IBattleChestWindow BattleGiftWindow { get; private set; } = null!;

    public UIMessage LeaveSquad { get; } = new();

    public UIMessage ShareSquadId { get; } = new();

    public UIMessage<string> DetailsMember { get; } = new();

    public UIMessage InviteMember { get; } = new();

    public UIMessage ToBattle { get; } = new();

    public void SetSquad(string? squadId, int size)
    {
        Widget.SquadId.WriteTyped(squadId);
        Widget.Code.Active = squadId is not null;
        for (var place = 0; place < size; place++)
        {
            var card = UIPoolManager!.Get<SquadMemberWidget>(UiPoolManager.SquadMember, Widget.SquadsAnchor, true);
            _widgets.Add(card);
            card.SetInviteState().Does(InviteMember.Set);
        }
    }

    public void UpdateMember(int index, SquadMemberViewData member)
    {
        if (index >= _widgets.Count) return;
        _widgets[index].SetActiveState(member, tharnDb.GetLeagueSettings(member.LeagueId)).Does(() => DetailsMember.Set(member.PlayerId));
    }

    public void ClearMember(int index)
    {
        if (index < _widgets.Count) _widgets[index].SetInviteState();
    }

    public void SetLeaderMode(bool active) =>
        (Widget.ToBattleSquadButton.SceneObject.Active, Widget.WaitingLeaderButton.SceneObject.Active) = (active, !active);

    public void SetSquadLeague(string leagueId)
    {
        if (tharnDb.GetLeagueSettings(leagueId) is not { } league) return;
        Widget.LeagueIcon.Sprite = league.BigIcon;
        Widget.LeagueName.Localize(league.LeagueName);
    }

    public void ShowSmallMessage(string key, params object[] parameters) => Widget.MessageWidget.SendSmallMessage(key, parameters);

    public void ShowMessage(string header, string description) => Widget.MessageWidget.SendMessage(header, description);

    public override void Clear()
    {
        foreach (var card in _widgets) UIPoolManager!.ReturnToPool(card);
        _widgets.Clear();
    }

    protected override void OnWidgetInstantiate()
    {
        BattleGiftWindow = new BattleChestWindow(Widget.Chest);
        Widget.LeaveSquadButton.Clicked.AddListener(LeaveSquad.Set);
        Widget.BackButton.Clicked.AddListener(LeaveSquad.Set);
        Widget.ShareSquadIdButton.Clicked.AddListener(ShareSquadId.Set);
        Widget.ToBattleSquadButton.Clicked.AddListener(ToBattle.Set);
        Widget.WaitingLeaderButton.Clicked.AddListener(() =>
            ShowMessage(LocalizationKeys.SquadsTooltipLeaderTitle, LocalizationKeys.SquadsTooltipLeaderBody));
        Widget.LeagueButton.Clicked.AddListener(() =>
            ShowMessage(LocalizationKeys.SquadsTooltipLeagueTitle, LocalizationKeys.SquadsTooltipLeagueBody));
        Widget.CopySquadIdButton.Clicked.AddListener(() =>
        {
            Widget.Runtime.Outside.Clipboard = Widget.SquadId.Value;
            ShowSmallMessage(LocalizationKeys.SquadsTooltipCopyAcknowledge);
        });
    }
}

/// <summary>The parts of <see cref="SquadWindow"/>.</summary>
public sealed class SquadWidget : Component
{
    public Text SquadId = null!;

    /// <summary>With the code and its buttons; none where no friend can come.</summary>
    public SceneObject Code = null!;
    public Image LeagueIcon = null!;
    public Text LeagueName = null!;

    /// <summary>Says how the squad gets its league.</summary>
    public Button LeagueButton = null!;
    public Button CopySquadIdButton = null!;
    public Button LeaveSquadButton = null!;
    public Button BackButton = null!;
    public Button ShareSquadIdButton = null!;
    public ProfileMessageWidget MessageWidget = null!;
    public Transform SquadsAnchor = null!;

    /// <summary>Whoever comes back from a battle with his friends opens it here.</summary>
    public BattleChestWidget Chest = null!;
    public Button ToBattleSquadButton = null!;

    /// <summary>In its place for all but the leader.</summary>
    public Button WaitingLeaderButton = null!;
}
