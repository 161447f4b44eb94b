using System.Numerics;
using Engine;
using Match.Testing;
using Nexarch.Domain.Model.Bundles;
using Tharn.Common;
using Tharn.Common.RuleBook;
using Tharn.Meta;
using Tharn.Sim.Rules;

namespace Tharn.Tests.RuleBooks;

public sealed class RuleBookTests(ContentFixture content, ITestOutputHelper output) : IClassFixture<ContentFixture>
{
    private static readonly DamageTypeCollection ThreeTypes =
        new([new() { Id = "bullet_dmg" }, new() { Id = "lava_dmg" }, new() { Id = "flame_dmg" }]);

    /// <summary>Whoever changes a number in the content files sees here what matches are played with.</summary>
    [Fact]
    public void AMatchOfTwoPlayersHasTheApprovedRules()
    {
        using var log = EngineLog.Record();
        var ruleBook = content.CreateRuleBook(MatchMode.Conquest);
        content.CreateDropTeamBuilder(new ContentFixture.Team(content.CreateTharn("horned"))).FillDropTeam(ruleBook, "one", 100, false);
        content.CreateDropTeamBuilder(new ContentFixture.Team(content.CreateTharn("longneck"))).FillDropTeam(ruleBook, "two", 101, false);
        ruleBook.Repack();

        Assert.Empty(log.Lines);
        Approved.Check("RuleBook.txt", RuleBookPrinter.Print(ruleBook), output);
    }

    [Fact]
    public void EntitiesFollowTheDamageTypesAndTheMap()
    {
        var map = new MockMap();
        map.CreateCaptureTower().Tag = 'B';
        var zone = map.CreateSpawnZone();
        zone.SpawnPositions.Add(new MockTransform { Position = new Vector3(1, 2, 3), Rotation = Rotations.Yaw(-90) });
        zone.SpawnPositions.Add(new MockTransform());
        map.CreateBush();
        var ruleBook = Create(map, ThreeTypes, MatchMode.Conquest);

        Assert.Equal([1u, 2u, 3u], ruleBook.DamageType.Ids.ToArray());
        Assert.Equal(('B', 2), ((char)ruleBook.CaptureTower[4]!.Tag, ruleBook.CaptureTower[4]!.WeakSpotCount));
        Assert.Equal(2, ruleBook.SpawnArea[5]!.SpawnPointCount);
        Assert.Equal([6u, 7u], ruleBook.SpawnPoint.Ids.ToArray());
        Assert.Equal((5u, new Vector3(1, 2, 3)), (ruleBook.SpawnPoint[6]!.SpawnPointId, ruleBook.SpawnPoint[6]!.Position));
        Assert.Equal(270, ruleBook.SpawnPoint[6]!.Rotation, 3);
        Assert.Equal(TharnSize.S, ruleBook.Bush[8]!.Size);
        Assert.Equal(8, ruleBook.EntityCount);
    }

    [Theory]
    [InlineData(0.5f, 10)]
    [InlineData(4000f, 65534)]
    [InlineData(-1f, -1)]
    public void WhatBreaksComesBackAfterTicksThatFitTheWire(float seconds, int ticks)
    {
        var map = new MockMap();
        map.CreateDestructible().RestoreTime = seconds;
        Assert.Equal(ticks, Create(map, ThreeTypes, MatchMode.Conquest).Destructible[4]!.RestoreTime);
    }

    [Theory]
    [InlineData(MatchMode.Conquest, true, "Tokens")]
    [InlineData(MatchMode.Elimination, true, "MatchInactivity")]
    [InlineData(MatchMode.Elimination, false, "")]
    public void EachModeHasItsOwnRows(MatchMode mode, bool endsByInactivity, string expected)
    {
        var settings = Bundles.Of(("match_end_by_inactivity/enabled", endsByInactivity));
        var ruleBook = Create(new MockMap(), ThreeTypes, mode, settings);
        Assert.Equal(expected, (ruleBook.Tokens.Count > 0 ? "Tokens" : "") + (ruleBook.MatchInactivity.Count > 0 ? "MatchInactivity" : ""));
    }

    [Fact]
    public void ACatalogWithoutDamageTypesStillMakesAMatch()
    {
        using var log = EngineLog.Record();
        Assert.Equal("DebugType", Create(new MockMap(), new DamageTypeCollection(), MatchMode.Conquest).DamageType[1]!.Id);
        Assert.StartsWith("DamageTypes table is missing or empty!", Assert.Single(log.Errors));
    }

    /// <summary>A second match must not start from what the first one's settings said.</summary>
    [Fact]
    public void SettingsOfOneMatchLeaveTheNextAlone()
    {
        var record = new GamePlaySettings();
        var changed = new GamePlay();
        record.CopyTo(changed, Bundles.Of(("gameplay_DamageZoneDmgPerInterval(2)", 250.9), ("gameplay_DamageZoneDmgPerInterval(3)", -1)));
        var plain = new GamePlay();
        record.CopyTo(plain, null);

        Assert.Equal([100, 250, uint.MaxValue], changed.DamagePerSlot!);
        Assert.Equal([100, 200, 300], plain.DamagePerSlot!);
    }

    private static TableSet Create(MockMap map, DamageTypeCollection damageTypes, MatchMode mode, IReadonlyBundle? settings = null) =>
        new RuleBookFactory(new GamePlaySettings())
            .Create("test", new TableSet.Pools(), 1, new MockWorld { Map = map }, damageTypes, mode, settings);
}
