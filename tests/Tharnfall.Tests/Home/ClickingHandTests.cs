using System.Numerics;
using Client.Lobby;
using Engine;

namespace Tharnfall.Tests.Home;

/// <summary>
/// Whoever clicks his rewards away goes on clicking. What comes next by itself, often only once, isn't clicked away with them.
/// </summary>
public sealed class ClickingHandTests
{
    /// <summary>A click beside them closes nothing.</summary>
    public static readonly string[] ComeOnce =
    [
        nameof(AutoCraftWindow), nameof(BattlePassPurchasePopup), nameof(GachaKeyContainerPopup), nameof(JokerPopup),
        nameof(SingleOfferPopup),
    ];

    private const int Battles = 15;
    private const double SecondsToStay = 6;

    /// <param name="pause">Seconds between two clicks.</param>
    [Theory]
    [InlineData(0.25)]
    [InlineData(0.5)]
    [InlineData(0.8)]
    public void WhatComesByItselfWaitsForTheCross(double pause)
    {
        using var visitor = new Visitor(framesToAnswer: 0, hasVideos: true);
        var stayed = new SortedSet<string>();
        // Its lower edge, where no popup lies over it.
        var chest = Find("/chest") + new Vector2(0, -34);
        visitor.ComeHome(Visitor.Day, Battles);
        // Without a chest the button tells how to earn one.
        while (GoOnClicking(chest) is var last && last != nameof(BattleChestPopup))
        {
            stayed.Add(last);
            visitor.Press(Key.Escape);
        }

        visitor.Press(Key.Escape);
        Press("/Market");
        Press("Container/price");
        Press("Buttons/price");
        // What it brought may be enough for a part, which is offered first.
        while (!stayed.Add(GoOnClicking(chest))) visitor.Press(Key.Escape);
        Assert.Equal(ComeOnce, stayed);

        Vector2 Find(string button) => visitor.FindButtons().First(found => found.Key.EndsWith(button)).Value;

        void Press(string button)
        {
            visitor.Wait(2);
            visitor.Click(Find(button));
        }

        // Until something stays, or he has opened something himself.
        string GoOnClicking(Vector2 point)
        {
            var sight = "";
            for (var seconds = 0.0; seconds < SecondsToStay && !visitor.Opened.Contains(nameof(BattleChestPopup)); seconds += pause)
            {
                if (sight != visitor.Sight) (sight, seconds) = (visitor.Sight, 0);
                visitor.Click(point);
                visitor.Wait(pause);
            }

            return visitor.Shown[^1];
        }
    }
}
