/*
 * Looks up a creature's ability by type or its slot by number, and returns null where none
 * matches, so the caller decides whether that is an error.
 */
namespace Tharn.Meta;

/// <summary>Finds what a command names.</summary>
internal static class TharnAbilitiesExtensions
{
    public static Ability? FindAbility(this Tharn tharn, string abilityType)
    {
        // A blank name throws here, in AbilityType's constructor, and does not give null.
        var type = new AbilityType(abilityType);
        return tharn.Abilities.FirstOrDefault(ability => ability.Type == type);
    }

    public static AbilitySlot? FindAbilitySlot(this Tharn tharn, int number) =>
        tharn.AbilitySlots.FirstOrDefault(slot => slot.Number == number);
}
