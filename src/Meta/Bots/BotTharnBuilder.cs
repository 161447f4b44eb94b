/*
 * Changes a bot's creature in place, and its player's inventory along with it; the methods return
 * the builder so that calls can be chained. BotFactory raises the level first, then installs
 * details and abilities, and names the behaviour last.
 */
namespace Tharn.Meta;

/// <summary>Raises and equips one creature of a bot.</summary>
public sealed class BotTharnBuilder(ITharnAnalytics analytics, TharnPlayer player, Tharn tharn)
{
    public int CurrentLevel => tharn.Level;

    /// <summary>
    /// Only ever raises: a creature at level 5 that is asked for 3 stays at 5.
    /// </summary>
    public BotTharnBuilder UpgradeToLevel(int level)
    {
        if (level > CurrentLevel) tharn.ForceToLevel(tharn.GetBalanceForLevel(level).Level);
        return this;
    }

    /// <summary>
    /// Both lookups come before the unlocking, so an unknown ability or slot throws while the locks
    /// are still untouched.
    /// </summary>
    public BotTharnBuilder InstallAbility(AbilityType abilityType, int slotNumber)
    {
        var ability = tharn.Abilities.FirstOrDefault(ability => ability.Type == abilityType)
            ?? throw new TharnException($"Can't find bot ability (tharn={tharn.BalancePrefix},ability={abilityType})");
        var slot = tharn.AbilitySlots.FirstOrDefault(slot => slot.Number == slotNumber)
            ?? throw new TharnException($"Can't find bot ability slot (tharn={tharn.BalancePrefix},slot_number={slotNumber})");
        ability.Lock.Unlock();
        slot.Lock.Unlock();
        slot.Install(ability, analytics);
        return this;
    }

    public BotTharnBuilder InstallDetail(WeaponDetailBlueprint detail)
    {
        // The detail is granted to the player's inventory first and installed from there.
        player.Inventory.GrantWeaponDetail(detail).InstallTo(tharn);
        return this;
    }

    public BotTharnBuilder InstallDetail(ArmorDetailBlueprint detail)
    {
        player.Inventory.GrantArmorDetail(detail).InstallTo(tharn);
        return this;
    }

    /// <summary>Names the strategy by which the creature is played.</summary>
    public BotTharnBuilder BehaveAs(string behaviour)
    {
        tharn.BotBehaviour = Option.Some(behaviour);
        return this;
    }
}
