using Client.Samples;
using Client.Screens;
using Tharn.Content;

namespace Client.Lobby;

/// <summary>Made-up friends for samples.</summary>
internal static class SampleSquad
{
    public const string Id = "KRT482";

    public static SquadMemberViewData[] MakeMembers(GameContent game)
    {
        var team = game.Catalog.Tharns.Skip(2).Take(5)
            .Select(tharn => TharnRewardContent.Create(tharn, tharn.Progression.Entries.Last().Balance.Level)).ToList();
        return
        [
            new("48201337", SamplePlayer.Names[0], 100, "league_hatchling", team, 18565) { IsOwn = true, IsLeader = true, MaxLevel = 100 },
            new("48201338", SamplePlayer.Names[^1], 100, "league_hunter", team, 19840) { MaxLevel = 100 },
            new("48201339", SamplePlayer.Names[2], 87, "league_runner", team, 16120),
        ];
    }
}

/// <summary>Three friends, and room for two.</summary>
public sealed class SquadSample : ScreenSample
{
    public override bool IsOverLobby => true;

    public override void Show(SampleStage stage)
    {
        var (window, members) = (stage.Open<ISquadWindow>(), SampleSquad.MakeMembers(stage.Game));
        window.SetSquad(SampleSquad.Id, 5);
        for (var index = 0; index < members.Length; index++) window.UpdateMember(index, members[index]);
        window.SetLeaderMode(true);
        window.SetSquadLeague(members[1].LeagueId);
        LobbyChestsSample.ShowWaiting(window.BattleGiftWindow, stage.Game.TharnDb.GetLeagueSettings("league_hunter")!);
    }
}

/// <summary>In a player's own world.</summary>
public sealed class LonelySquadSample : ScreenSample
{
    public override bool IsOverLobby => true;

    public override void Show(SampleStage stage)
    {
        var window = stage.Open<ISquadWindow>();
        window.SetSquad(null, 5);
        window.UpdateMember(0, SampleSquad.MakeMembers(stage.Game)[0]);
        window.SetLeaderMode(true);
        window.SetSquadLeague("league_hunter");
        window.ShowMessage("squad.alone.title", "squad.alone.body");
    }
}

public sealed class JoinSquadPopupSample : ScreenSample
{
    public override bool IsOverLobby => true;

    public override void Show(SampleStage stage) => stage.Make<IJoinSquadPopup>().Show("WNX107", 6);
}

public sealed class ShareSquadCodePopupSample : ScreenSample
{
    public override bool IsOverLobby => true;

    public override void Show(SampleStage stage) => stage.Open<IShareSquadCodePopup>().SetSquadId(SampleSquad.Id);
}

public sealed class MemberSquadPopupSample : ScreenSample
{
    public override bool IsOverLobby => true;

    public override void Show(SampleStage stage) =>
        stage.Make<IMemberSquadPopup>().Show(SampleSquad.MakeMembers(stage.Game)[1], stage.Make<ICommonTooltipPopup>());
}
