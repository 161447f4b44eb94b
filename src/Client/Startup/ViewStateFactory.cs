using Client.View;
using Tharn.Common;
using Tharn.Common.RuleBook;

namespace Client.Startup;

/// <summary>The only place where view states are made, a new one for each change.</summary>
/// <param name="args">Gets the factory too, for the states to reach each other.</param>
/// <param name="createLobby">Where the player is between two matches; see <see cref="CreateLobbyViewState"/>.</param>
/// <param name="createBattle">Where the player is during a match.</param>
public sealed class ViewStateFactory(BaseViewStateArgs args, Func<int?, bool, BaseViewState> createLobby, Func<BaseViewState> createBattle)
{
    public BaseViewState CreateInitViewState() => new InitViewState(args);

    public BaseViewState CreateMetaConnectingViewState() => new MetaConnectingViewState(args);

    public BaseViewState CreateAmbiguousViewState() => new AuthAmbiguousViewState(args);

    public BaseViewState CreateGdprViewState() => new GdprAgreementViewState(args);

    public BaseViewState CreateAdsProviderViewState() => new AdsProviderInitViewState(args);

    public BaseViewState CreateLobbyLoadingViewState() => new LobbyLoadingViewState(args);

    /// <param name="withSlotIndexFadeIn">A slot that has just got its creature, which walks in; counted from 0.</param>
    /// <param name="withCameraMove">The camera comes in from afar, as after a match.</param>
    public BaseViewState CreateLobbyViewState(int? withSlotIndexFadeIn = null, bool withCameraMove = false) =>
        createLobby(withSlotIndexFadeIn, withCameraMove);

    public BaseViewState CreateGameSearchingViewState() => new GameSearchingViewState(args);

    public BaseViewState CreateSquadGameSearchingViewState(string ticketId) => new SquadGameSearchingViewState(args, ticketId);

    public BaseViewState CreateGameConnectingViewState() => new GameConnectingViewState(args);

    public BaseViewState CreateGameMapLoadingViewState(Map? map, MatchMode mode) => new GameMapLoadingViewState(args, map, mode);

    public BaseViewState CreateBattleViewState() => createBattle();
}
