using Client.Screens;

namespace Client.Lobby;

public enum RewardOrigin
{
    Unknown = 0,
    TharnPurchase = 1,
    TharnUpgrade = 2,
    WeaponPurchase = 3,
    ArmorPurchase = 4,
    AbilityPurchase = 5,
    PerkPurchase = 6,
    PerkUpgrade = 7,
    DropTeamSlotPurchase = 8,
}

/// <summary>What the player has got at once, and under which title it is shown.</summary>
/// <param name="HeaderKey">A text's key; null for none.</param>
/// <param name="SubHeaderKey">A text's key; null for none.</param>
public sealed record RewardCollection(
    RewardOrigin Origin, string? HeaderKey = RewardCollection.Congratulation, string? SubHeaderKey = RewardCollection.YourReward)
{
    public const string Congratulation = "bigwindow.congrats", YourReward = "common.your.reward";

    /// <summary>One that begins with "@" is the key of a text.</summary>
    public IReadOnlyList<object> HeaderLocalizationParams { get; init; } = [];

    public required IReadOnlyList<BaseRewardContent> Contents { get; init; }

    /// <summary>Who has lost his place in the team to it; null for nobody.</summary>
    public TharnViewModel? Replaced { get; init; }
}
