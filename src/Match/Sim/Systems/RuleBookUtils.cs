using Tharn.Common.Logger;

namespace Tharn.Sim.Systems;

public static class RuleBookUtils
{
    /// <summary>For tools and tests that get along with few damage types.</summary>
    public static bool ReportsUnknownDamageTypes { get; set; } = true;

    public static int GetVersion(Common.RuleBook.TableSet ruleBook) => (int)ruleBook.Version[SingletonUtils.EntityId]!.Version;

    /// <summary>The position of the damage type named <paramref name="damageId"/>, or the first one where there is none.</summary>
    public static int FindDamageTypeIndex(Common.RuleBook.TableSet ruleBook, string damageId)
    {
        var types = ruleBook.DamageType;
        for (var i = 0; i < types.Count; i++)
        {
            if (types.CmpAt(i).Id == damageId) return i;
        }

        if (ReportsUnknownDamageTypes)
            Log.Error("Damage type '" + damageId + "' was not found in catalog. Falling back to default damage type...");
        return 0;
    }
}
