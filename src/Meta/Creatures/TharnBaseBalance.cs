/*
 * Reads from a base blueprint the equipment that a creature's levels share. Create runs the
 * Collect methods and joins their Validated results into one record, while the ability slots are
 * looked up by the blueprint's id and may be an empty list. Weapons, armors and perks are named in
 * the blueprint and read through CollectListed; abilities are named there too but have a reader of
 * their own. Detail slots work the other way round: the details say which creature and slot they
 * belong to. TharnBalance calls Create for a line of levels and passes the values on.
 */
namespace Tharn.Meta;

/// <summary>What a creature can use, the same at each of its levels.</summary>
public sealed record TharnBaseBalance(
    ItemBlueprint ItemBlueprint,
    Option<WeaponDescription> DefaultWeapon,
    IReadOnlyList<WeaponDescription> Weapons,
    IReadOnlyList<ArmorBlueprint> Armors,
    IReadOnlyList<PerkDescription> Perks,
    AbilityDescriptionCollection Abilities,
    IReadOnlyList<AbilitySlotDescription> AbilitySlots,
    IReadOnlyList<DetailSlotBlueprint<WeaponDetailBlueprint>> WeaponSlots,
    IReadOnlyList<DetailSlotBlueprint<ArmorDetailBlueprint>> ArmorSlots)
{
    /// <summary>
    /// Slots are numbered from 1 to this count, and a slot blueprint is made for each number even
    /// when no detail belongs to it.
    /// </summary>
    public const int DetailsSlotsCount = 3;

    /// <summary>
    /// Both list readers split at these, so "a,b;c" holds three names.
    /// </summary>
    private static readonly char[] Separators = [',', ';'];

    /// <summary>Looks up what the base blueprint of a line names.</summary>
    public static Validated<TharnBaseBalance> Create(TharnEquipment equipment, TharnBalancePrefix prefix, ItemBlueprint @base) =>
        Validated.From(
            CollectWeapons(equipment.Weapons, @base),
            CollectArmors(equipment.Armors, @base),
            CollectPerks(equipment.Perks, @base),
            CollectAbilities(equipment.Abilities, @base),
            CollectDetailsSlots(prefix, @base, "weapon_slot", equipment.WeaponDetails),
            CollectDetailsSlots(prefix, @base, "armor_slot", equipment.ArmorDetails),
            (weapons, armors, perks, abilities, weaponSlots, armorSlots) => new TharnBaseBalance(
                @base,
                weapons.Default,
                weapons.All,
                armors,
                perks,
                abilities,
                equipment.AbilitySlots.FindTharnSlots(@base.Id).GetOr(() => []),
                weaponSlots,
                armorSlots));

    /// <summary>A default that is not in the list leaves the creature without one.</summary>
    private static Validated<(Option<WeaponDescription> Default, IReadOnlyList<WeaponDescription> All)> CollectWeapons(
        WeaponDescriptionCollection known, ItemBlueprint @base) =>
        Validated.From(
            CollectListed(
                @base,
                "weapons",
                id => known.GetValidated(ItemBlueprintId.ValueOf(id), @base),
                weapon => weapon.ViewOrder,
                "weapons",
                order => $"weapon with view order {order} (ui/order weapon attribute)."),
            Validate.ShouldHasOptStringAttr(@base, "default_weapon"),
            (weapons, id) =>
                (id.FlatMap(text => weapons.Where(weapon => weapon.Id == ItemBlueprintId.ValueOf(text)).FirstOption()), weapons));

    /// <summary>
    /// Armors are checked for view order only among themselves; an armor and a weapon may share a
    /// number.
    /// </summary>
    private static Validated<IReadOnlyList<ArmorBlueprint>> CollectArmors(ArmorBlueprintCollection known, ItemBlueprint @base) =>
        CollectListed(
            @base,
            "armors",
            id => known.GetValidated(ItemBlueprintId.ValueOf(id), @base),
            armor => armor.ViewOrder,
            "armors",
            order => $"armor with view order {order} ('ui/order' armor attribute).");

    /// <summary>
    /// The type names reach PerkType.ValueOf in lower case, because ReadNames lowers the whole list
    /// first.
    /// </summary>
    private static Validated<IReadOnlyList<PerkDescription>> CollectPerks(PerkDescriptionCollection known, ItemBlueprint @base) =>
        CollectListed(
            @base,
            "perks",
            type => known.GetValidated(PerkType.ValueOf(type), @base),
            perk => perk.ViewOrder,
            "UI/order",
            order => $"perk with view order {order}.");

    /// <summary>
    /// Reads a list of names, in which neither blanks nor letter case count. No two things may want the same place on the screen.
    /// </summary>
    private static Validated<IReadOnlyList<T>> CollectListed<T>(
        ItemBlueprint @base,
        BundlePath attribute,
        Func<string, Validated<T>> find,
        Func<T, int> viewOrderOf,
        string orderProperty,
        Func<int, string> orderMessage)
    {
        // One set serves all names of this call, so the first thing with a view order passes and a
        // later one with the same order fails. It must not be shared between calls, or weapons
        // would clash with armors.
        var viewOrders = new HashSet<int>();
        // A missing attribute is read as empty text, which yields no names and so an empty list
        // instead of an error.
        return Validate.ShouldHasOptStringAttr(@base, attribute)
            .FlatMap(text => ReadNames(text.GetOrElse("")).ReadAll(name => Check(find(name))));

        // The message is an argument and gets built even when the lookup failed, so 0 stands in
        // for the view order there and Value is read only on success.
        Validated<T> Check(Validated<T> found) => found.And(
            thing => viewOrders.Add(viewOrderOf(thing)),
            orderProperty,
            $"Tharn blueprint '{@base.Id}' has more then one {orderMessage(found.IsSuccess ? viewOrderOf(found.Value) : 0)}",
            @base);
    }

    private static IEnumerable<string> ReadNames(string text)
    {
        // Blanks go before the split, inside names as well, so "big gun" is looked up as "biggun".
        // Split returns at least one element even for empty text, which is why the last one can be
        // read below.
        var names = string.Concat(text.ToLowerInvariant().Where(letter => !char.IsWhiteSpace(letter))).Split(Separators);
        // Drops one empty name at the end, so a closing separator is allowed: "Laser,
        // Rocket;laser;" gives "laser" and "rocket". An empty name in the middle, as in "a,,b",
        // stays and goes to the lookup.
        return (names[^1].Length == 0 ? names[..^1] : names).Distinct();
    }

    /// <summary>
    /// Unlike CollectListed it keeps letter case, trims only around names and skips all empty
    /// entries, so "Dash,dash" is two names.
    /// </summary>
    private static Validated<AbilityDescriptionCollection> CollectAbilities(AbilityDescriptionCollection known, ItemBlueprint @base) =>
        Validate.ShouldHasOptStringAttr(@base, "ability").FlatMap(text =>
        {
            // The list is walked several times below; ToList keeps each lookup to a single run.
            var found = text.GetOrElse("")
                .Split(Separators, StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries)
                .Distinct()
                .Select(type => known.GetValidated(new AbilityType(type), @base))
                .ToList();
            // Failed lookups and view order clashes are reported together. Only successes are
            // grouped, as the others have no value to read. View orders 1, 2 and 2 give one error,
            // for 2 abilities with order 2.
            var errors = found.SelectMany(ability => ability.Errors)
                .Concat(found.Where(ability => ability.IsSuccess)
                    .GroupBy(ability => ability.Value.ViewOrder)
                    .Where(group => group.Count() > 1)
                    .Select(group => new ValidationError(
                        "UI/order",
                        $"Tharn blueprint '{@base.Id}' has {group.Count()} abilities with same view order {group.Key}.",
                        @base)))
                .ToList();
            return errors.Count > 0
                ? Validated.Fail<AbilityDescriptionCollection>(errors)
                : Validated.Success(new AbilityDescriptionCollection(found.Select(ability => ability.Value)));
        });

    /// <summary>Every slot that has details needs exactly one that new creatures carry.</summary>
    private static Validated<IReadOnlyList<DetailSlotBlueprint<T>>> CollectDetailsSlots<T>(
        TharnBalancePrefix prefix, ItemBlueprint @base, string slotName, IReadOnlyCollection<T> details)
        where T : IDetailBlueprint
    {
        // A lookup gives an empty sequence for a missing key, so slots without details can be
        // asked for below.
        var bySlot = details.Where(detail => detail.IsBelongsTo(prefix)).ToLookup(detail => detail.Slot);
        // Only slots that hold a detail occur as keys, so an empty slot needs no default.
        var errors = bySlot.SelectMany(slot => CheckDefault(slot.Key, [.. slot.Where(detail => detail.Default)])).ToList();
        // Slots are built only once the defaults are in order. With details in slots 1 and 2
        // alone, three blueprints result; the third has an empty list, and true is passed for its
        // coming_soon.
        return errors.Count > 0
            ? Validated.Fail<IReadOnlyList<DetailSlotBlueprint<T>>>(errors)
            : Enumerable.Range(1, DetailsSlotsCount)
                .ReadAll(number => Validate
                    .ShouldHasBoolAttr(@base, $"{slotName}_{number}/coming_soon", !bySlot.Contains(number))
                    .Map(isComingSoon => new DetailSlotBlueprint<T>(number, [.. bySlot[number]], isComingSoon)));

        // With no default there is no detail to point at, so the error is located by the detail
        // type's name; with several, by the ids of those that compete.
        IEnumerable<ValidationError> CheckDefault(int slot, IReadOnlyCollection<T> defaults) => defaults.Count switch
        {
            0 => [new ValidationError(
                "default", $"There is no default detail for slot #{slot} in tharn {prefix}", new CustomErrorLocation(typeof(T).Name))],
            1 => [],
            _ => [new ValidationError(
                "default",
                $"There are more then one default detail for slot #{slot} in tharn {prefix}",
                new CustomErrorLocation(string.Join(",", defaults.Select(detail => detail.BlueprintId))))],
        };
    }
}
