namespace Tharn.Meta;

/// <summary>All quests of a catalog, by group.</summary>
public sealed class QuestConfig(
    bool enabled, int reqLevel, IReadOnlyCollection<QuestGroupBlueprint> groups, IReadOnlyCollection<QuestBlueprint> quests)
{
    private readonly ILookup<ItemBlueprintId, QuestBlueprint> _questsByGroup = quests.ToLookup(quest => quest.QuestGroupId);

    public bool Enabled { get; } = enabled;

    /// <summary>The account level from which on players see their quests.</summary>
    public int ReqLevel { get; } = reqLevel;

    public IReadOnlyCollection<QuestGroupBlueprint> Groups { get; } = groups;

    public IReadOnlyCollection<QuestBlueprint> Quests { get; } = quests;

    public static Validated<QuestConfig> CreateFrom(
        ICatalog catalog,
        TharnBlueprintCollection tharns,
        DetailsCollection<WeaponDetailBlueprint> weaponDetails,
        DetailsCollection<ArmorDetailBlueprint> armorDetails,
        IReadOnlyCollection<PremiumBlueprint> premiums,
        bool validateOfferConditions)
    {
        var errors = new List<ValidationError>();
        var enabled = catalog.BoolSetting("quests_enabled", false);
        var reqLevel = catalog.IntSetting("quests/reqlevel", 0);
        errors.AddRange([.. enabled.Errors, .. reqLevel.Errors]);
        var groups = catalog.FindItemBlueprints(QuestGroupBlueprint.Tag)
            .Select(blueprint => QuestGroupBlueprint.CreateFrom(catalog, blueprint))
            .TakeValid(errors);
        var quests = catalog.FindItemBlueprints(QuestBlueprint.Tag)
            .Select(blueprint => QuestBlueprint.CreateFrom(
                catalog, groups, tharns, weaponDetails, armorDetails, premiums, blueprint, validateOfferConditions))
            .TakeValid(errors);
        return errors.Count > 0
            ? Validated.Fail<QuestConfig>(errors)
            : Validated.Success(new QuestConfig(enabled.Value, reqLevel.Value, groups, quests));
    }

    public IEnumerable<QuestBlueprint> QuestsInGroup(ItemBlueprintId questGroupId) => _questsByGroup[questGroupId];

    public bool CheckRequirements(int playerLevel) => playerLevel >= ReqLevel;
}
