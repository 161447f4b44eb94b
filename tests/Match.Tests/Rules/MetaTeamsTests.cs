using Engine;
using Nexarch.Domain.Model;
using Nexarch.Domain.Model.Bundles;
using Nexarch.Domain.Model.Catalogs;
using Nexarch.Domain.Model.Experiments;
using Nexarch.Domain.Model.Inventories;
using Nexarch.Domain.Model.Migrations;
using Nexarch.Domain.Model.Players;
using Nexarch.Domain.Model.Profiles;
using Nexarch.Domain.Model.PushNotification;
using Nexarch.Domain.Model.Schedule;
using Nexarch.Domain.Model.Wallets;
using Tharn.Meta;
using Tharn.Net;
using Tharn.Sim;

namespace Tharn.Tests.RuleBooks;

public sealed class MetaTeamsTests
{
    [Fact]
    public async Task TheBackendSLineUpIsTakenAsItComes()
    {
        using var log = EngineLog.Record();
        var gs = new GameState(new GameState.GameStatePools());
        foreach (var id in (uint[])[4, 6]) gs.WorldState.CreateEntity(id).AddTeamScore();
        var reader = new NameReader();
        var lineUp = new[] { Side("red", "a", "b", "bot1"), Side("blue", "c", "bot2", "a") };
        var teams = new MetaTeams("game", reader, new SpeedUpTimeService(), lineUp, gs);

        Assert.Equal(["a", "b", "bot1", "c", "bot2"], teams.Profiles.Select(profile => profile.PlayerId));
        Assert.Equal(["a", "b", "c"], teams.NotConnectedPlayers.Select(profile => profile.PlayerId));
        Assert.Contains("Player a already exists!", Assert.Single(log.Errors));
        Assert.Equal(new TeamAuthResult(true, 6, "Name of c"), teams.Authenticate("c"));
        Assert.False(teams.Authenticate("x").IsSuccess);

        teams.Extend(Side("blue", "d", "a"));
        teams.Extend(Side("green", "e"));
        teams.RemoveNotConnected("a");
        Assert.Equal((4, 3), (teams.ReservedPlayerCount, log.Errors.Count()));
        Assert.Contains(log.Errors, error => error.StartsWith("Player a from extension already exists! Ignoring... (existing="));
        Assert.Equal(["b", "c", "d"], teams.NotConnectedPlayers.Select(profile => profile.PlayerId));

        await teams.FindProfile("d")!.InitializeAsync();
        var team = new List<DropTeamTharn>();
        new MatchmakingDropTeam(teams, reader).GatherDropTeam(team, "d");
        Assert.Equal("Name of d", Assert.Single(team).BotBehaviour);
    }

    [Fact]
    public void APlaceIsForTheDeviceThatTheBackendVouchesFor()
    {
        var gs = new GameState(new GameState.GameStatePools());
        gs.WorldState.CreateEntity(4).AddTeamScore();
        var attributes = new Dictionary<BundlePath, BundleValue> { [MatchmakingAttributes.SeatKey] = SeatKey.Of("secret") };
        var member = Member("a");
        var known = new GameMemberPlayer(member.Id, default, member.Snapshot, new ReadonlyBundle(attributes, copyOnWrite: false));
        var teams = new MetaTeams(
            "game", new NameReader(), new SpeedUpTimeService(), [new Team(new TeamId("red"), [known, Member("b")])], gs);

        Assert.True(teams.IsFor("a", "secret"));
        Assert.False(teams.IsFor("a", "guess"));
        Assert.True(teams.IsFor("b", "whoever comes first"));
    }

    /// <summary>A side of the line-up; who is called bot is one.</summary>
    internal static Team Side(string name, params string[] ids) => new(new TeamId(name), ids.Select(Member));

    private static IGameMember Member(string id)
    {
        var snapshot = new PlayerSnapshot(
            ExperimentsSnapshot.Empty,
            new ProfileSnapshot("Name of " + id, default, default, default, CatalogVersion.Initial, ReadonlyBundle.Empty),
            InventorySnapshot.Empty,
            WalletSnapshot.Empty,
            ScheduleSnapshot.Empty,
            PushTokenStorageSnapshot.Empty,
            ProfileMigrationsSnapshot.Empty,
            default);
        return id.StartsWith("bot", StringComparison.Ordinal)
            ? new GameMemberBot(new PlayerId(id), snapshot, ReadonlyBundle.Empty)
            : new GameMemberPlayer(new PlayerId(id), default, snapshot, ReadonlyBundle.Empty);
    }

    internal sealed class NameReader : IPlayerDataReader
    {
        public IReadOnlyList<DropTeamTharn> ReadDropTeam(PlayerSnapshot snapshot) =>
            [new DropTeamTharn { Stats = new DropTeamTharnStats(), BotBehaviour = snapshot.Profile.Name }];

        public ClientProfileInfo ReadProfile(PlayerSnapshot snapshot) => default;
    }
}
