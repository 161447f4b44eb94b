namespace Tharn.Meta;

/// <summary>The catalog's marks for the kinds of items that more than one feature looks for.</summary>
public static class TharnTags
{
    public static readonly Tag Tharn = "tharn";
    public static readonly Tag Balance = "balance";
    public static readonly Tag Slot = "slot";
    public static readonly Tag Map = "map";
    public static readonly Tag GenericBotPreset = "bot_preset";
    public static readonly Tag StarterAllyBotPreset = "bot_preset_starter_ally";
    public static readonly Tag StarterEnemyBotPreset = "bot_preset_starter_enemy";
    public static readonly Tag Gem = "stone";
    public static readonly Tag TutorialStep = "tutor_step";
}
