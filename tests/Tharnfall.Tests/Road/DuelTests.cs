using Tharn.Common;

namespace Tharnfall.Tests.Road;

/// <summary>A match of two people without bots, read on both sides from the first word to the results.</summary>
[Collection(nameof(RoadTests))]
public sealed class DuelTests
{
    /// <param name="fighting">So many of the two send in their creatures; the others stay away.</param>
    /// <param name="first">Some of what the first has to hear.</param>
    /// <param name="second">He falls at last, or stays away.</param>
    [Theory]
    [InlineData(MatchMode.Elimination, 0, "battle.timer.nobody postcombat.draw.header", "battle.timer.nobody postcombat.draw.header")]
    [InlineData(MatchMode.Elimination, 1, "battle.timer.noteam postcombat.win.header", "battle.timer.afkwarn postcombat.lose.header")]
    [InlineData(
        MatchMode.Elimination, 2, "common.killstreak.1 battle.spotlight.ally.pointsleft postcombat.win.header",
        "battle.killcam.1 battle.spotlight.enemy.pointsleft postcombat.lose.header")]
    [InlineData(MatchMode.Conquest, 0, "postcombat.draw.header", "postcombat.draw.header")]
    [InlineData(MatchMode.Conquest, 1, "battle.spotlight.timeleft postcombat.win.header", "postcombat.lose.header")]
    [InlineData(MatchMode.Conquest, 2, "common.killstreak.1 postcombat.win.header", "battle.killcam.1 postcombat.lose.header")]
    public void WhatBothReadIsTrue(MatchMode mode, int fighting, string first, string second)
    {
        using var duel = new Duel(mode, fighting);
        while (!duel.IsOver) duel.Step();

        var untrue = duel.Readers.SelectMany(static reader => reader.Untrue).ToList();
        Assert.True(untrue.Count == 0, string.Join('\n', untrue));
        foreach (var (expected, reader) in new[] { first, second }.Zip(duel.Readers))
            Assert.Equal([], expected.Split(' ').Except(reader.Heard));
    }
}
