using Client.View;
using Session.Models;
using Tharn.Meta;

namespace Client.Lobby;

/// <summary>The leagues, and what battles bring in each.</summary>
public sealed class LeaguesViewState : BaseMetaViewState
{
    private readonly ILeaguesWindow _leaguesWindow;
    private readonly ILeagueChestsHintPopup _leagueChestsHintPopup;
    private LeagueGroupId? _selected;

    public LeaguesViewState(BaseViewStateArgs viewArgs) : base(viewArgs, hasUpBar: true, cullingLobbyCamera: true, "leagues.leagues")
    {
        _leaguesWindow = Parts.Add(viewArgs.WindowsStack.RegisterWindowForUsage<ILeaguesWindow>());
        _leagueChestsHintPopup = Parts.Get<ILeagueChestsHintPopup>();
        Parts.Get<StoreUpdater>().Below = _leaguesWindow;
    }

    public override string StateId => "leagues";

    protected override void OnEnterMetaDerived(IApplicationModel applicationModel) =>
        WindowActionsStack.AddAction(() => SetNewState(ViewArgs.ViewStateFactory.CreateLobbyViewState()));

    protected override void OnPlayerChanged(IMetaData metaData) => Show(metaData);

    protected override void OnPreModelUpdateMetaDerived(IModelOperations modelOperations, IApplicationModel applicationModel)
    {
        if (_leaguesWindow.Help.TryGet()) _leagueChestsHintPopup.Show();
        if (_leagueChestsHintPopup.Close.TryGet()) _leagueChestsHintPopup.Hide();
        if (!_leaguesWindow.LeagueButton.TryGet(out var league)) return;
        _selected = league.Id;
        Show(applicationModel.MetaData!);
    }

    private void Show(IMetaData metaData)
    {
        var (leagues, standing) = (metaData.Catalog.Leagues, metaData.LatestPlayerSnapshot!.Profile.League);
        var selected = leagues.Groups.Groups.FirstOrDefault(group => group.Id == _selected) ?? standing.Group;
        var chests = LeagueChests.Of(metaData, selected.Id);
        _leagueChestsHintPopup.SetView(chests.CountsAllBattles);
        _leaguesWindow.SetData(leagues.Groups.Groups, standing.Group, selected, chests, leagues.MaxRating.Value, standing.Rating.Value);
    }
}
