using Tharn.Content;

namespace Client.Lobby;

/// <summary>What hints say that lead to a slot of the team.</summary>
public static class TeamSlotHints
{
    /// <summary>The words' key; empty for a hint that only points, null for one that has nothing to do with the team.</summary>
    public static string? FindWords(TutorialFlagType type) => type switch
    {
        TutorialFlagType.TharnPurchase or TutorialFlagType.TharnPurchaseSlot3 => "tutorial.meta.newtharn",
        TutorialFlagType.TharnLevelUp => "tutorial.meta.improvetharn",
        TutorialFlagType.SlotPurchase => "tutor.slot.buy",
        TutorialFlagType.NewFactionBlue or TutorialFlagType.NewFactionRed or TutorialFlagType.NewFactionGreen =>
            "tutorial.meta.learnfaction",
        _ => LeadsToCreature(type) ? "" : null,
    };

    /// <summary>Something waits at a creature, or at what it carries.</summary>
    public static bool LeadsToCreature(TutorialFlagType type) =>
        type is TutorialFlagType.TharnPurchase or TutorialFlagType.TharnPurchaseSlot3
        or TutorialFlagType.TharnLevelUp or TutorialFlagType.AbilityPurchase or TutorialFlagType.CraftTharn or TutorialFlagType.CraftAbility
        or TutorialFlagType.WeaponDetailPurchase or TutorialFlagType.ArmorDetailPurchase or TutorialFlagType.CraftDetail;
}
