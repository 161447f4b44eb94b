namespace Client.Texts;

/// <summary>The rank letters of creatures.</summary>
public enum TharnRank
{
    D,
    C,
    B,
    A,
    S,
}

/// <summary>The keys of all texts that code shows by name. The constants come from the table of texts.</summary>
public static partial class LocalizationKeys
{
    public static IReadOnlyDictionary<TharnRank, string> TharnLevelLimit { get; } =
        Enum.GetValues<TharnRank>().ToDictionary(rank => rank, rank => "tharn.core.limit." + rank.ToString().ToLowerInvariant());

    /// <summary>By the slot's place in the team, from 0.</summary>
    public static IReadOnlyList<string> BuyTharnSlotMessage { get; } =
    [
        "slot.unlock.tooltip.small", "slot.unlock.tooltip.small", "slot.unlock.tooltip.small", "slot.unlock.tooltip.tharns",
        "slot.unlock.tooltip.large",
    ];

    /// <summary>By the slot's place in the team, from 0.</summary>
    public static IReadOnlyList<string> BuyTharnSlotHeader { get; } =
        ["slot.unlock.1", "slot.unlock.2", "slot.unlock.3", "slot.unlock.4", "slot.unlock.5"];
}
