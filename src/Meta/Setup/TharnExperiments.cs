/*
 * Keeps the experiment ids in one place, so that code asking for a player's group names a field
 * instead of repeating a string.
 */
namespace Tharn.Meta;

/// <summary>The experiments that the rules ask for a player's group.</summary>
public static class TharnExperiments
{
    /// <summary>
    /// The string identifies the experiment, not the field name. Renaming a field changes nothing,
    /// but another string asks for another experiment.
    /// </summary>
    public static readonly ExperimentId InitialTharn = new("initial_tharn_test");
    public static readonly ExperimentId TutorialEnabled = new("tutorial_enabled");
    public static readonly ExperimentId PostCombatOfferAdPopup = new("postcombat_offer_ad_popup");
    public static readonly ExperimentId SpawnType = new("spawn_type");
    public static readonly ExperimentId InitialLeagueRating = new("initial_league_rating");
    public static readonly ExperimentId VivuzuviviShopVisibility = new("vivuzuvivi_shop_visibility");
    public static readonly ExperimentId PriceProgression = new("price_progression_01");
    public static readonly ExperimentId PromoVideoUrl = new("promo_video_url");
    public static readonly ExperimentId PushNotification = new("push_notifications");
    public static readonly ExperimentId GachaLootboxId = new("gacha_lootbox_id");
}
