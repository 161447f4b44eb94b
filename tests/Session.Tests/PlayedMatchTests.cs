using Engine;
using Match.Testing;
using Nexarch.Gateway.Client.Domain.Model;
using Session.Models;
using Tharn.Common;
using Tharn.Meta;
using Tharn.Net;
using Tharn.Net.Metrics;
using Tharn.Sim.Systems;

namespace Session.Tests;

public sealed class PlayedMatchTests(ContentFixture content) : IClassFixture<ContentFixture>
{
    private static readonly ReadonlyBundle ShortMatch = new(
        new Dictionary<BundlePath, BundleValue>
        {
            ["match_MaxPreCombatDurationS"] = 1, ["match_MaxCombatPreparationDurationS"] = 1, ["match_MaxCombatDurationS"] = 20,
        },
        copyOnWrite: false);

    [Fact]
    public void AMatchAgainstBotsIsFoundAtOncePlayedAndPaidOnce()
    {
        using var service = new TestService();
        var installation = new StoredPreferences();
        int soft;
        using (var player = Start(service, installation))
        {
            player.Until(() => player.State == ApplicationState.Idle);
            var before = Soft(player);
            player.Session.Model.Execute.StartGameSearching();
            player.Until(() => player.State == ApplicationState.InGame);
            var model = player.Session.Model.Execute;
            Assert.True(model.IsRewarded);
            player.Play(() => SingletonUtils.MatchEnded(model.InterpolatedState!), 120);

            var statistic = model.LocalGameplay!.LocalGameplayStatistic!;
            // His other device asks too early, as after a match whose server or backend has died at its end, and then for a later one.
            using var other = new TestPlayer(service.Link, installation, beside: player);
            other.Until(() => other.State == ApplicationState.Idle);
            foreach (var match in new[] { statistic.GameId, "later" }) Assert.Null(other.Wait(other.Meta.GetMatchResultAsync(match)));
            var result = player.Wait(model.SaveMatchResultAsync(statistic))!;
            Assert.Equal(10, result.Participants.Count);
            Assert.Contains(result.Participants, participant => participant.Id.Value == player.Meta.PlayerId);
            player.Until(() => player.Meta.GamesCount == 1);
            soft = Soft(player);
            Assert.True(soft > before, $"{before} before the match, {soft} after it.");
            other.Until(() => Soft(other) == soft);

            // Whoever did not hear the answer asks again.
            Assert.NotNull(player.Wait(model.SaveMatchResultAsync(statistic)));
            Assert.Equal((soft, 1), (Soft(player), player.Meta.GamesCount));
        }

        using var again = Start(service, installation);
        again.Until(() => again.State == ApplicationState.Idle);
        Assert.Equal((soft, 1), (Soft(again), again.Meta.GamesCount));
    }

    [Fact]
    public void WhoseVersionEndsDuringAMatchPlaysOnAndHearsOfItAfterwards()
    {
        using var service = new TestService(isRemote: true);
        using var player = Start(service, new StoredPreferences());
        player.Until(() => player.State == ApplicationState.Idle);
        player.Session.Model.Execute.StartGameSearching();
        player.Until(() => player.State == ApplicationState.InGame);
        service.Restart("obsolete_version_android/0", "https://example.org/new");
        player.Until(() => player.Meta.State == MetaState.ObsoleteClientVersion);
        player.Pass(5);
        Assert.Equal(ApplicationState.InGame, player.State);
        player.Session.Model.Execute.Disconnect();
        player.Until(() => player.State == ApplicationState.VersionIsObsolete);
    }

    /// <summary>Left to itself, the matchmaker keeps most maps for those who have played a while.</summary>
    [Fact]
    public void ANewcomerWhoNamesAMapPlaysThere()
    {
        using var service = new TestService();
        using var player = new TestPlayer(service.Link);
        player.Until(() => player.State == ApplicationState.Idle);
        var maps = player.Meta.Catalog.Maps;
        Assert.Contains(maps, map => map.RequiredGamesCount > 0);
        foreach (var map in maps)
        {
            var match = Assert.IsType<LocalGameFoundResult>(player.Wait(player.Meta.FindGameAsync(TimeSpan.Zero, map.Id.Value)));
            Assert.Equal(map.Id.Value, match.Attributes["map"].AsString());
            // Only with it does a match server know whose place this is.
            var own = match.Teams.SelectMany(team => team.Members).Single(member => member.Id.Value == player.Meta.PlayerId);
            Assert.Equal(SeatKey.Of(player.Session.DeviceId), own.Attributes[MatchmakingAttributes.SeatKey].AsString());
            player.Wait(CallOff());
        }

        async Task<bool> CallOff()
        {
            await player.Meta.StopFindingGameAsync();
            return true;
        }
    }

    private static int Soft(TestPlayer player) => player.Meta.LatestPlayerSnapshot!.Wallet[TharnCurrency.Soft];

    private TestPlayer Start(TestService service, StoredPreferences installation) => new(
        service.Link, installation, createMatches: time => new BackendMatchFactory(
            content.Content, content.Templates, time, MatchMode.Conquest,
            new MatchHosting("", IsLocal: true, new SilentAnalytics(), static (_, _, _) => { }) { Changes = ShortMatch }));
}
