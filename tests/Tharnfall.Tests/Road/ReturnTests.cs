using System.Numerics;
using Client.Battle;
using Client.Texts;
using Engine;
using Tharn.Sim.Systems;

namespace Tharnfall.Tests.Road;

/// <summary>The way back into a match, from wherever the player was in it.</summary>
[Collection(nameof(RoadTests))]
public sealed class ReturnTests
{
    private const string Reconnect = LocalizationKeys.GameReconnectionReconnect;

    [Theory]
    [InlineData(BattleState.TharnSelect)]
    [InlineData(BattleState.Battle)]
    [InlineData(BattleState.Pause)]
    [InlineData(BattleState.Death)]
    public void WhoComesBackToAServerThatStoodStillPlaysOn(BattleState state)
    {
        using var player = Player.Join(state);
        var avatar = player.Client.Model!.ClientId;
        player.Server.IsFrozen = true;
        player.WaitFor(Reconnect);
        // The question stays, whatever else is pressed.
        player.Press(Key.Escape);
        player.Wait(20);
        player.Server.IsFrozen = false;
        player.Click(Reconnect);
        player.Wait(() => player.Client.Model is not null);
        Assert.False(player.Sees(LocalizationKeys.GameReconnectionPopupHeader));
        Assert.Equal(avatar, player.Client.Model!.ClientId);

        if (player.Client.Battle == BattleState.Pause) player.Press(Key.Escape);
        player.GoOnUntil(() => player.IsInCombat);
        var place = Place();
        player.Press(Key.W, seconds: 2);
        Assert.True(Vector3.Distance(place, Place()) > 3, "The server does not hear the player.");
        Assert.Equal(1, player.MatchCount);

        Vector3 Place() => player.Server.Match.CurrentGameState.WorldState.CTransform[avatar]!.Position;
    }

    [Fact]
    public void NoBeamHumsOnWhileThePlayerIsAsked()
    {
        using var player = new Player(joins: true);
        player.StartServer(bots: 7, creature: "sailback");
        player.GoOnUntil(() => player.IsInCombat);
        player.Wait(() => SeesBeam(), seconds: 90);
        player.Server.IsFrozen = true;
        player.WaitFor(Reconnect);
        Assert.False(SeesBeam());

        static bool SeesBeam() =>
            Runtime.Current.Scenes.Persistent.Roots.Any(static root => root.GetComponentInChildren<LaserBehavior>() is not null);
    }

    [Theory]
    [InlineData(BattleState.Battle)]
    [InlineData(BattleState.Pause)]
    public void WhatABotHasDoneInThePlayersPlaceIsNoNewsToHim(BattleState state)
    {
        using var player = Player.Join(state);
        var (avatar, match) = (player.Client.Model!.ClientId, player.Server.Match.CurrentGameState);
        var world = match.WorldState;
        player.IsCutOff = true;
        player.Wait(() => BotFights() && player.Sees(Reconnect));
        player.IsCutOff = false;
        player.Click(Reconnect);
        player.Wait(() => !BotFights() && player.Client.Model is not null);
        if (state == BattleState.Pause) player.Press(Key.Escape);
        player.Wait(0.5);
        Assert.Equal(BattleState.Battle, player.Client.Battle);
        Assert.False(player.Sees("common.assist"));
        Assert.Empty(player.Client.Screens.GetComponentsInChildren<DamageNumberGroupWidget>());

        bool BotFights()
        {
            player.Server.Match.CheatHandler.Kill(avatar, CheatKillCommandType.Enemies);
            if (!world.Client[avatar]!.IsBotControl) return false;
            world.AvatarStatistic[avatar]!.Assist = 1;
            world.OutgoingDamageHistory[avatar]!.Add().Tick = match.Time;
            return true;
        }
    }
}
