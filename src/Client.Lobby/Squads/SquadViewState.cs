using Client.Screens;
using Client.Sound;
using Client.Texts;
using Client.View;
using Engine;
using Nexarch.Domain.Model.Squads.Events;
using Session.Models;
using Tharn.Common.Logger;

namespace Client.Lobby;

/// <summary>
/// The squad's own place. It asks the backend again and again what the others do, and follows the leader into battle: everybody leaves the
/// squad with the same ticket, and looks for a match with it.
/// </summary>
public sealed class SquadViewState : BaseMetaViewState
{
    private readonly ISquadWindow _squadWindow;
    private readonly IShareSquadCodePopup _squadSharePopup;
    private readonly IMemberSquadPopup _squadMemberPopup;
    private readonly ICommonDialog _dialog;
    private readonly BusySpinner _spinner;
    private readonly CallbackExecutor _callbackExecutor = new(waitForPreviousTasks: false);
    private readonly bool _squadWasCreated;
    private IMetaData _metaData = null!;
    private SquadState _state;
    private double _updateRequestTime;
    private bool _lastRequestCompleted = true;
    private string _squadId = "";
    private string _ticketId = "";
    private string _leaderId = "";
    private List<string> _memberIds = [];

    /// <param name="viewArgs">The client's services.</param>
    /// <param name="squadWasCreated">By the player; else he has joined it.</param>
    public SquadViewState(BaseViewStateArgs viewArgs, bool squadWasCreated) : base(viewArgs, hasUpBar: false, cullingLobbyCamera: true)
    {
        _squadWasCreated = squadWasCreated;
        _squadWindow = Parts.Add(viewArgs.WindowsStack.RegisterWindowForUsage<ISquadWindow>());
        _squadSharePopup = Parts.Get<IShareSquadCodePopup>();
        _squadMemberPopup = Parts.Get<IMemberSquadPopup>();
        _dialog = Parts.Get<ICommonDialog>();
        _spinner = Parts.Get<BusySpinner>();
        Parts.Get<ICommonTooltipPopup>();
        Parts.Add(new LobbyEntrance(IsAfterMatch: false));
        Use<VideoRewardUpdater>();
        Use<JokersUpdater>();
        Use<BattleChestUpdater>();
    }

    private enum SquadState
    {
        Active = 0,

        /// <summary>The squad is lost, and the player is told so.</summary>
        Timeout = 1,
        Leaving = 2,

        /// <summary>Out of the squad, with a ticket.</summary>
        Battle = 3,

        /// <summary>Something went wrong, and the squad is loaded again.</summary>
        Reconnecting = 4,
    }

    public override string StateId => "meta_squad";

    private ISquadViewModel Squad => _metaData.SquadMembers;

    private double Now => ViewArgs.Time!.UnscaledTime;

    protected override void OnEnterMetaDerived(IApplicationModel applicationModel)
    {
        _metaData = applicationModel.MetaData!;
        WindowActionsStack.AddAction(OnBack);
        if (Squad.SquadId is not { } squadId)
        {
            ForceExit();
            return;
        }

        _squadId = squadId;
        _squadWindow.SetSquad(ViewArgs.HasSharedWorld ? squadId : null, _metaData.Catalog.SquadConfig.MaxMembers);
        UpdateSquadData();
        _squadWindow.ShowSmallMessage(_squadWasCreated ? LocalizationKeys.SquadsTooltipCreated : LocalizationKeys.SquadsTooltipWelcome);
        _updateRequestTime = Now;
    }

    protected override void OnPreModelUpdateMetaDerived(IModelOperations modelOperations, IApplicationModel applicationModel)
    {
        AnswerPopups();
        if (_state == SquadState.Battle)
        {
            modelOperations.StartSquadGameSearching(_ticketId);
            SetNewState(ViewArgs.ViewStateFactory.CreateSquadGameSearchingViewState(_ticketId));
            return;
        }

        if (_state == SquadState.Timeout && (_dialog.Ok.TryGet() || _dialog.Close.TryGet())) ToLobby();
        if (_state != SquadState.Active || _spinner.IsBusy) return;
        if (_squadWindow.LeaveSquad.TryGet()) ShowLeavePopup();
        else if (_dialog.Ok.TryGet()) LeaveAndExit();
        if (Squad.HasLobbyNotifications) Squad.DequeLobbyNotification()?.ShowMessage(_squadWindow);
        if (_squadWindow.ToBattle.TryGet()) Order(_metaData.CreateMatchmakingTicket(), response => LeaveAndPlay(response.TicketId));
    }

    protected override void OnPostModelUpdateMetaDerived(IApplicationModel applicationModel)
    {
        if (_state == SquadState.Active && _lastRequestCompleted
            && Now - _updateRequestTime > _metaData.Catalog.SquadConfig.ClientUpdateTimeout.TotalSeconds)
        {
            (_lastRequestCompleted, _updateRequestTime) = (false, Now);
            Ask(_metaData.UpdateSquad(), OnUpdateSquad);
        }

        _callbackExecutor.Process();
    }

    protected override void OnExitMetaDerived() => _callbackExecutor.CancelAll();

    private void AnswerPopups()
    {
        if (_squadWindow.ShareSquadId.TryGet())
        {
            _squadSharePopup.SetSquadId(_squadId);
            _squadSharePopup.Show();
        }

        if (_squadWindow.InviteMember.TryGet() || _squadSharePopup.ShareMessage.TryGet()) ShareMessage();
        if (_squadSharePopup.Close.TryGet()) _squadSharePopup.Hide();
        if (_squadMemberPopup.Close.TryGet()) _squadMemberPopup.Hide();
        if (_squadWindow.DetailsMember.TryGet(out var playerId) && Squad.GetMemberById(playerId) is { } member)
            _squadMemberPopup.Show(member, Parts.Get<ICommonTooltipPopup>());
    }

    /// <summary>The invitation is ready to be pasted wherever friends talk.</summary>
    private void ShareMessage()
    {
        if (!ViewArgs.HasSharedWorld)
        {
            _squadWindow.ShowMessage("squad.alone.title", "squad.alone.body");
            return;
        }

        Runtime.Current.Outside.Clipboard =
            LocalizationWrapper.Localize(LocalizationKeys.SquadShareMessageBody, _squadId, _metaData.Catalog.SquadConfig.ShareLink).Trim();
        if (_squadSharePopup.IsShown) _squadSharePopup.ShowMessage("squads.tooltip.invitation");
        else _squadWindow.ShowSmallMessage("squads.tooltip.invitation");
    }

    private void OnBack()
    {
        WindowActionsStack.AddAction(OnBack);
        if (_state == SquadState.Active) ShowLeavePopup();
    }

    /// <summary>In a world of his own no code leads back.</summary>
    private void ShowLeavePopup()
    {
        _dialog.SetData(
            LocalizationKeys.SquadLeaveTitle, "common.button.leave", "common.button.stay",
            ViewArgs.HasSharedWorld ? LocalizationKeys.SquadLeaveBody : "", PopupButtonColor.Red, PopupButtonColor.Green);
        _dialog.Show();
    }

    private void UpdateSquadData()
    {
        if (_ticketId.Length > 0)
        {
            LeaveAndPlay(_ticketId);
            return;
        }

        (_state, _lastRequestCompleted) = (SquadState.Active, true);
        var members = Squad.ToList();
        for (var index = 0; index < _metaData.Catalog.SquadConfig.MaxMembers; index++)
        {
            if (index < members.Count) _squadWindow.UpdateMember(index, members[index]);
            else _squadWindow.ClearMember(index);
        }

        PlaySound(Squad.GetLeaderId() ?? "", members.ConvertAll(member => member.PlayerId));
        _squadWindow.SetLeaderMode(Squad.IsLeaderMode);
        // The strongest member's league is the squad's.
        if (members.Select(member => ViewArgs.TharnDb!.GetLeagueSettings(member.LeagueId)).MaxBy(league => league?.Id) is { } strongest)
            _squadWindow.SetSquadLeague(strongest.MetaId);
        else Log.Error("Squads: can't find squad league");
    }

    private void PlaySound(string leaderId, List<string> memberIds)
    {
        var sound = _memberIds.Count == 0 ? null
            : leaderId != _leaderId ? InterfaceSounds.ClickUnlock
            : memberIds.Except(_memberIds).Any() ? InterfaceSounds.PopUpBell
            : _memberIds.Except(memberIds).Any() ? InterfaceSounds.UiError : null;
        if (sound is not null) AudioWrapper.PlaySound(sound);
        (_leaderId, _memberIds) = (leaderId, memberIds);
    }

    private void OnUpdateSquad(MetaSquadResponse response)
    {
        _lastRequestCompleted = true;
        foreach (var @event in response.Events)
        {
            if (_state != SquadState.Active) return;
            if (@event is MatchmakingTicketCreated ticket) LeaveAndPlay(ticket.TicketId.Value);
            else if (@event is PlayerJoined or PlayerLeft) UpdateSquadData();
        }
    }

    private void LeaveAndPlay(string ticketId)
    {
        (_state, _ticketId) = (SquadState.Leaving, ticketId);
        Order(_metaData.LeaveSquad(), _ =>
        {
            _state = SquadState.Battle;
            Squad.LeaveForBattle(_squadId);
            SaveSquadId();
        });
    }

    private void LeaveAndExit()
    {
        _dialog.Hide();
        _state = SquadState.Leaving;
        Order(_metaData.LeaveSquad(), _ =>
        {
            Squad.AddLeaveNotification();
            ToLobby();
        });
    }

    /// <summary>
    /// What the player wants, and not only the screen: nothing else can be pressed until it is answered. He may be waiting for something
    /// already when his leader goes into battle, and follows all the same.
    /// </summary>
    private void Order(Task<MetaSquadResponse> command, Action<MetaSquadResponse> onSuccess)
    {
        _spinner.Run(() => command);
        Ask(command, onSuccess);
    }

    /// <summary>Without an answer, or with an unexpected one, the squad is loaded again.</summary>
    private void Ask(Task<MetaSquadResponse> command, Action<MetaSquadResponse> onSuccess) =>
        _callbackExecutor.AddCallback(new MetaResponseCallbackContainer<MetaSquadResponse>(
            command,
            response =>
            {
                if (!IsRefused(response)) Take(response, onSuccess);
            },
            _ => RecoverySquad()));

    private void Take(MetaSquadResponse response, Action<MetaSquadResponse> onSuccess)
    {
        Squad.Update(_metaData, response);
        onSuccess(response);
    }

    private bool IsRefused(MetaSquadResponse response)
    {
        if (!response.WithError) return false;
        if (response.ErrorType is MetaSquadErrors.PlayerIsNotSquadMember or MetaSquadErrors.SquadNotExist) ShowTimeoutPopup();
        else if (_state == SquadState.Reconnecting) ForceExit();
        else RecoverySquad();
        return true;
    }

    private void RecoverySquad()
    {
        if (_state == SquadState.Reconnecting) return;
        _state = SquadState.Reconnecting;
        _callbackExecutor.CancelAll();
        _callbackExecutor.AddCallback(new MetaResponseCallbackContainer<MetaSquadResponse>(
            _metaData.GetSquad(_squadId),
            response =>
            {
                if (!IsRefused(response)) Take(response, _ => UpdateSquadData());
            },
            _ => ForceExit()));
    }

    private void ShowTimeoutPopup()
    {
        _state = SquadState.Timeout;
        Squad.AddLeaveNotification();
        _squadSharePopup.Hide();
        _dialog.SetData(LocalizationKeys.SquadTimeoutTitle, LocalizationKeys.SquadTimeoutBody, LocalizationKeys.CommonButtonOk,
            PopupButtonColor.Green);
        _dialog.Show();
    }

    private void ForceExit()
    {
        Log.Error("SquadViewState: Unsupported error!");
        ToLobby();
    }

    private void ToLobby()
    {
        SaveSquadId();
        SetNewState(ViewArgs.ViewStateFactory.CreateLobbyViewState());
    }

    /// <summary>The way back is offered for a while.</summary>
    private void SaveSquadId()
    {
        if (_squadId.Length == 0 || ViewArgs.PrefsDataProvider?.AccountData?.SquadData is not { } remembered) return;
        (remembered.SquadId, remembered.SquadIdSaveTime) = (_squadId, _metaData.MetaServerTime);
    }
}
