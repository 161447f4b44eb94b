/*
 * Holds the plain data of a reward's parts, as DefaultContentPartFactory makes them. Accept is a
 * default method of the interfaces, so it is reached through IContentPart and not on the records
 * themselves.
 */
namespace Tharn.Meta;

public sealed record DefaultTharnContentPart(TharnBlueprint Tharn, int Level) : ITharnContentPart;

public sealed record DefaultMoneyContentPart(Money Money) : IMoneyContentPart;

public sealed record DefaultWeaponDetailContentPart(TharnBlueprint Tharn, WeaponDetailBlueprint Detail) : IWeaponDetailContentPart;

public sealed record DefaultArmorDetailContentPart(TharnBlueprint Tharn, ArmorDetailBlueprint Detail) : IArmorDetailContentPart;

/// <summary>
/// An empty SlotNumber means that the ability is given without naming a slot for it.
/// </summary>
public sealed record DefaultAbilityContentPart(TharnBlueprint Tharn, AbilityDescription Ability, Option<int> SlotNumber)
    : IAbilityContentPart;

public sealed record DefaultPremiumContentPart(ProductId ProductId) : IPremiumContentPart;

public sealed record DefaultBattlepassPremiumContentPart : IBattlepassPremiumContentPart;

public sealed record DefaultBattlepassPointsContentPart(int Amount) : IBattlepassPointsContentPart;
