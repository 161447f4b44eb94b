using Client.Samples;

namespace Client.Lobby;

/// <summary>All leagues, for somebody in the fourth.</summary>
public sealed class LeaguesSample : ScreenSample
{
    public override bool IsOverLobby => true;

    public override void Show(SampleStage stage)
    {
        var (leagues, catalog) = (stage.Game.Catalog.Leagues, stage.Game.Catalog);
        var current = leagues.Groups.Groups.ElementAt(4);
        stage.Open<ILeaguesWindow>().SetData(
            leagues.Groups.Groups, current, current, LeagueChests.Of(catalog, current.Id, premiumIsActive: true), leagues.MaxRating.Value,
            9999);
        SampleBar.Show(stage, "leagues.leagues");
    }
}

public sealed class LeagueChangePopupSample : ScreenSample
{
    public override bool IsOverLobby => true;

    public override void Show(SampleStage stage)
    {
        var league = stage.Game.Catalog.Leagues.Groups.Groups.ElementAt(3);
        stage.Open<ILeagueChangePopup>().SetData(league, LeagueChests.Of(stage.Game.Catalog, league.Id, premiumIsActive: true));
    }
}

public sealed class LeagueResetPopupSample : ScreenSample
{
    public override bool IsOverLobby => true;

    public override void Show(SampleStage stage) => stage.Make<ILeagueResetPopup>().Show("league_ancient", 3500);
}

public sealed class LeagueInfoPopupSample : ScreenSample
{
    public override bool IsOverLobby => true;

    public override void Show(SampleStage stage) =>
        stage.Open<ILeagueInfoPopup>().SetData(stage.Game.Catalog.Leagues.Groups.Groups.ElementAt(3), 3482, 3500);
}

public sealed class LeagueChestsHintPopupSample : ScreenSample
{
    public override void Show(SampleStage stage) => stage.Open<ILeagueChestsHintPopup>().SetView(legacyView: false);
}
