namespace Tharn.Meta;

/// <summary>Quests that belong together, such as those of a day: how many there can be at once and how often new ones come.</summary>
public sealed class QuestGroupBlueprint
{
    public static readonly Tag Tag = "quest_group";

    public readonly ItemBlueprintId Id = Attributes.Custom(blueprint => blueprint.Id);

    /// <summary>So many quests can be active or wait for their reward at once.</summary>
    public readonly int QuestLimit = Attributes.Int("QuestLimit");

    public readonly TimeSpan Cooldown =
        Attributes.Custom(blueprint => ValidationUtils.ShouldHasTimeSpanAttr(blueprint.Attributes, "Timer", blueprint));

    public readonly bool IsHidden = Attributes.Bool("Hidden", false);
    public readonly bool IsVisibleWithoutActiveQuests = Attributes.Bool("VisibleWithoutQuests", false);
    public readonly bool IsVisibleWithoutActiveSeason = Attributes.Bool("VisibleWithoutSeason", false);
    public readonly bool HasBattlePassButton = Attributes.Bool("HasBattlePassButton", false);

    /// <summary>Whether players are told when new quests come.</summary>
    public readonly bool HasActivateTimer = Attributes.Bool("HasActivateTimer", false);

    /// <summary>Its periods are counted from the start of a season, and between seasons it rests.</summary>
    public readonly bool BattlePassOnlyActiveTimer = Attributes.Bool("BattlePassOnlyActiveTimer", false);

    public readonly bool HasQuestCounter = Attributes.Bool("HasCounter", false);
    public readonly int SortOrder = Attributes.Int("SortOrder");
    public readonly string Icon = Attributes.String("Icon");

    private QuestGroupBlueprint()
    {
    }

    public static Validated<QuestGroupBlueprint> CreateFrom(ICatalog catalog, ItemBlueprint blueprint) =>
        Parsers.Parse(catalog, blueprint, _ => new QuestGroupBlueprint());
}
