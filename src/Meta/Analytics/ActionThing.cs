namespace Tharn.Meta;

/// <summary>A thing that takes part in a change of equipment.</summary>
public sealed record ActionThing(string Name, Option<ItemId> Id)
{
    public static ActionThing Tharn(Tharn tharn) => new($"{tharn.BalancePrefix}_lvl_{tharn.Level:00}", Option.Some(tharn.Id));

    public static ActionThing Gem(PerkGemKind kind, int size) => new($"{kind}_lvl_{size:00}", default);

    public static ActionThing Ability(Ability ability) => new(ability.Description.Type.Value, ability.Id);

    public static ActionThing AbilitySlot(AbilitySlot slot) => new($"ability_slot_{slot.Number}", default);

    public override string ToString() => Name;
}

/// <summary>What a change of equipment was made to.</summary>
public sealed record ActionObject(ItemId Id)
{
    public ActionObject(Tharn tharn)
        : this(tharn.Id)
    {
    }
}
