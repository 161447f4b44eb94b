using Client.Texts;
using Client.View;
using Session.Models;
using Session.Preferences;
using Tharn.Common.Logger;

namespace Client.Lobby;

/// <summary>The lobby's ways into a squad: one of the player's own, or a friend's by its code.</summary>
public sealed class SquadsLobbyUpdater(
    ILobbyWindow lobbyWindow, IJoinSquadPopup joinSquadPopup, PopupSequenceUpdater sequence, BusySpinner spinner, IViewStateSetter view,
    BaseViewStateArgs viewArgs) : LobbyUpdater
{
    /// <summary>Codes that were refused since the popup opened: nobody has to ask again.</summary>
    private readonly HashSet<string> _wrongSquadId = [];

    private ISquadData? Remembered => viewArgs.PrefsDataProvider?.AccountData?.SquadData;

    public override bool Act(IModelOperations operations, IApplicationModel model)
    {
        var (metaData, isFree) = (model.MetaData!, !sequence.IsProcessing);
        if (isFree && metaData.SquadMembers.HasLobbyNotifications && lobbyWindow.CanShowMessage())
            metaData.SquadMembers.DequeLobbyNotification()?.ShowMessage(lobbyWindow);
        // What the battle has brought is shown here alone.
        if (model.State == ApplicationState.Idle && sequence.IsDone && !spinner.IsBusy
            && metaData.SquadMembers.TakeWayBack() is { } squadId)
        {
            spinner.Run(() => Return(metaData, squadId));
        }

        var config = metaData.Catalog.SquadConfig;
        if (isFree && lobbyWindow.SquadsMenu) lobbyWindow.ShowSquadMenu(config.PlayerRequiredLevel, config.Enabled);
        if (isFree && lobbyWindow.CreateSquad) spinner.Run(() => Create(metaData));
        if (isFree && lobbyWindow.JoinSquad) AskForCode(metaData, config.IdLength);
        if (!joinSquadPopup.IsShown) return false;
        if (joinSquadPopup.Close.TryGet()) joinSquadPopup.Hide();
        else if (joinSquadPopup.JointSquad.TryGet(out var code)) Join(metaData, code.ToUpperInvariant());
        return false;
    }

    private void AskForCode(IMetaData metaData, int idLength)
    {
        if (!viewArgs.HasSharedWorld)
        {
            lobbyWindow.ShowMessage("squad.alone.title", "squad.alone.body");
            return;
        }

        _wrongSquadId.Clear();
        joinSquadPopup.Show(FindLastSquad(metaData), idLength);
    }

    private string FindLastSquad(IMetaData metaData) =>
        Remembered is { SquadId: { } code } squad
        && metaData.MetaServerTime - squad.SquadIdSaveTime < metaData.Catalog.SquadConfig.IdLifeTimeAfterLeave
            ? code
            : "";

    private async Task Create(IMetaData metaData) => Enter(metaData, await metaData.CreateAndJoinSquad(), wasCreated: true, lobbyWindow);

    /// <summary>Who has fought together stays together. A squad that is gone meanwhile, or full, is no news after a battle.</summary>
    private async Task Return(IMetaData metaData, string squadId)
    {
        var response = await metaData.JoinSquad(squadId);
        if (response.IsLost) metaData.SquadMembers.LeaveForBattle(squadId);
        else if (!response.WithError) Enter(metaData, response, wasCreated: false, lobbyWindow);
    }

    private void Join(IMetaData metaData, string code)
    {
        if (_wrongSquadId.Contains(code))
        {
            Tell(MetaSquadErrors.SquadNotExist, joinSquadPopup);
            return;
        }

        Log.Info($"Try to join to squad for id: \"{code}\"");
        spinner.Run(async () =>
        {
            var response = await metaData.JoinSquad(code);
            if (response.ErrorType == MetaSquadErrors.SquadNotExist) _wrongSquadId.Add(code);
            Enter(metaData, response, wasCreated: false, joinSquadPopup);
        });
    }

    private void Enter(IMetaData metaData, MetaSquadResponse response, bool wasCreated, IFloatingMessage window)
    {
        if (response.WithError)
        {
            Tell(response.ErrorType, window);
            return;
        }

        metaData.SquadMembers.Update(metaData, response);
        joinSquadPopup.Hide();
        view.SetNewState(new SquadViewState(viewArgs, wasCreated));
    }

    private static void Tell(MetaSquadErrors error, IFloatingMessage window)
    {
        switch (error)
        {
            case MetaSquadErrors.UnknownError:
                window.ShowSmallMessage("shop.error.1.header");
                break;
            case MetaSquadErrors.SquadCreationOnCooldown:
                window.ShowSmallMessage(LocalizationKeys.SquadsTooltipTooMuch);
                break;
            case MetaSquadErrors.SquadNotExist:
                window.ShowMessage(LocalizationKeys.SquadsTooltipInvalidCodeTitle, LocalizationKeys.SquadsTooltipInvalidCodeBody);
                break;
            case MetaSquadErrors.SquadIsFull:
                window.ShowMessage(LocalizationKeys.SquadsTooltipFullTitle, LocalizationKeys.SquadsTooltipFullBody);
                break;
            case MetaSquadErrors.InvalidSquadVersion:
                window.ShowMessage(LocalizationKeys.SquadsTooltipUpdateTitle, LocalizationKeys.SquadsTooltipUpdateBody);
                break;
        }
    }
}
