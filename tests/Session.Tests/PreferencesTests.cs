using System.Text.RegularExpressions;
using Engine;
using Nexarch.Domain.Model.Players;
using Session.Preferences;
using Tharn.Meta;
using Tharn.Net.Gameplay;
using Tharn.Startup;

namespace Session.Tests;

public sealed class PreferencesTests
{
    private readonly StoredPreferences _stored = new();

    [Theory]
    [InlineData("1.0", "Ada", 3)]
    [InlineData("1.0", "Bram", 0)]
    [InlineData("1.0", "CommonData", 0)]
    [InlineData("1.1", "Ada", 0)]
    public void TheDeviceRemembersAlwaysAndAPlayerUntilTheNextVersion(string version, string player, int remembered)
    {
        var first = Start("1.0", "Ada");
        first.CommonData.MusicVolume = 0.25f;
        first.AccountData!.MatchCount = 3;
        first.AccountData.TutorialData.FlagViewCount = new() { ["walk"] = new FlagViewCount { ViewCount = 3 } };

        Start(version, player);
        var later = Start(version, player);

        Assert.Equal(0.25f, later.CommonData.MusicVolume);
        Assert.Equal(remembered, later.AccountData!.MatchCount);
        Assert.Equal(remembered, later.AccountData.TutorialData.FlagViewCount.Values.Sum(flag => flag.ViewCount));
    }

    /// <summary>Somebody else has written it.</summary>
    [Fact]
    public void ARecordWithoutOneOfItsPartsKeepsTheOthers()
    {
        Start("1.0", "Ada").AccountData!.MatchCount = 3;
        var key = "Account.Ada";
        var damaged = Regex.Replace(_stored.GetString(key), "\"NotifyData\": {.*?\n  }", "\"NotifyData\": null", RegexOptions.Singleline);
        _stored.SetString(key, damaged);
        Assert.Contains("\"NotifyData\": null,", damaged);
        var account = Start("1.0", "Ada").AccountData!;
        Assert.Equal((3, true), (account.MatchCount, account.NotifyData.Inbox));
    }

    /// <summary>He signs in anew whenever the link was lost, and somebody may hold on to what he had before.</summary>
    [Fact]
    public void APlayerWhoIsBackHasOneMemory()
    {
        var provider = Start("1.0", "Ada");
        var before = provider.AccountData!.TutorialData;
        provider.LoadPlayer("Bram");
        provider.LoadPlayer("Ada");
        provider.AccountData!.MatchCount = 3;
        before.AutoCraftedTharnId = "alpha";
        Assert.Equal((3, "alpha"), (Start("1.0", "Ada").AccountData!.MatchCount, Start("1.0", "Ada").AccountData!.TutorialData.AutoCraftedTharnId));
    }

    [Fact]
    public void WhatATesterSetsCountsFromTheNextStartOn()
    {
        var authored = new LaunchSettings
        {
            DefaultEnvironmentType = LaunchSettings.EnvironmentType.Stage,
            DefaultZendeskEnvironment = ZendeskEnvironment.Game
        };
        Assert.False(Override(new BuildInfoProvider()).HasAnyOverrides);
        Override(new BuildInfoProvider()).ZendeskEnvironment = ZendeskEnvironment.Test;
        Assert.True(Override(new BuildInfoProvider()).HasAnyOverrides);
        Override(new BuildInfoProvider()).ZendeskEnvironment = ZendeskEnvironment.Game;
        Assert.Equal(
            (LaunchSettings.EnvironmentType.Local, true),
            Override(new BuildInfoProvider { HasEnvironmentOverride = true, EnvType = LaunchSettings.EnvironmentType.Local }) is var built
                ? (built.PrefsEnvProperty, built.HasAnyOverrides) : default);

        OverridedSettingsMediator Override(BuildInfoProvider build) =>
            new(authored, new PrefsDataProvider(new PrefsStorage(_stored), "1.0", authored), build);
    }

    [Fact]
    public void APlayerIsWelcomedBackOnce()
    {
        var choices = Start("1.0", "Ada").CommonData.DebugData;
        choices.TutorialWelcomeBack = true;
        Assert.Equal((true, false), (choices.TutorialWelcomeBack, choices.TutorialWelcomeBack));
        choices.BotControl = true;
        Assert.False(Start("1.0", "Ada").CommonData.DebugData.TutorialWelcomeBack);
    }

    [Fact]
    public void ResultsOfLocalMatchesAreKeptWhileThereIsRoomAndUntilTheNextVersion()
    {
        var files = new PrefsStorage(new StoredPreferences());
        for (var game = 1; game <= 12; game++) Open("1.0").AddGameplayStatistic(Result($"g{game}"));
        Assert.Equal(Enumerable.Range(1, 11).Select(game => $"g{game}"), Kept("1.0"));

        Open("1.0").RemoveGameplayStatistic("g3");
        Open("1.0").RemoveGameplayStatistic("g12");
        Open("1.0").AddGameplayStatistic(Result("g1"));
        Assert.Equal(10, Kept("1.0").Count());
        Assert.False(_stored.Has(UnsentStatistics.Key));

        Assert.Empty(Kept("1.1"));
        Assert.Empty(Kept("1.0"));

        PrefsDataProvider Open(string version) => new(new PrefsStorage(_stored), version, fileDataStorage: files);
        IEnumerable<string> Kept(string version) => Open(version).GetAllGameplayStatistic().Select(result => result.GameId);
        static LocalGameplayStatistic Result(string id) =>
            new(id, new Dictionary<PlayerId, PlayerSnapshot>(), new DirezIrorodedGameStatistics());
    }

    private PrefsDataProvider Start(string version, string player)
    {
        var provider = new PrefsDataProvider(new PrefsStorage(_stored), version);
        provider.LoadPlayer(player);
        return provider;
    }
}
