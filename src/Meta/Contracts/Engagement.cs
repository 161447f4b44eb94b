// Shapes of quests, chests, leagues and results. Whoever builds a type for real deletes its shape here.
#pragma warning disable CS9113, IDE0060
namespace Tharn.Meta;

public sealed class BattleChestDescription
{
    public static Validated<Option<BattleChestDescription>> Create(ICatalog catalog, LeagueGroups groups) => throw Open.Shape;
}

public sealed class QuestConfig
{
    public static Validated<QuestConfig> CreateFrom(
        ICatalog catalog,
        TharnBlueprintCollection tharns,
        DetailsCollection<WeaponDetailBlueprint> weaponDetails,
        DetailsCollection<ArmorDetailBlueprint> armorDetails,
        IReadOnlyCollection<PremiumBlueprint> premiums,
        bool validateConditions) => throw Open.Shape;
}

public sealed class TharnQuests(ITharnCatalog catalog, TharnProfile profile, TharnInventory inventory, IBattlepassManager battlepassManager);

/// <summary>Counts what happened in one operation, for the quests.</summary>
public interface IQuestCounters
{
    void Add(string name, int value);
}

public sealed class TutorialConfig
{
    public static Validated<TutorialConfig> Create(ICatalog catalog) => throw Open.Shape;
}
