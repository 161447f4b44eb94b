/*
 * Parses the content behind a catalog tag and refuses the kinds of part that a battle pass can't
 * give. ContentParser does the reading; each part is then checked against the refused types, and
 * the parts are wrapped if all pass.
 */
namespace Tharn.Meta;

/// <summary>What one level of a season gives on one line, in the order of granting.</summary>
public sealed record BattlepassContent(IReadOnlyCollection<IContentPart> Parts)
{
    /// <summary>
    /// These are matched by IsInstanceOfType, so a part is refused if its class implements either
    /// interface. The interface's name goes into the error text.
    /// </summary>
    public static readonly IReadOnlyList<Type> UnsupportedContentTypes = [typeof(ITharnContentPart), typeof(IAbilityContentPart)];

    public static Validated<BattlepassContent> Create(
        ICatalogData catalog,
        Tag tag,
        TharnBlueprintCollection tharns,
        DetailsCollection<WeaponDetailBlueprint> weaponDetails,
        DetailsCollection<ArmorDetailBlueprint> armorDetails,
        IReadOnlyCollection<PremiumBlueprint> premiums) =>
        ContentParser.Create(catalog, new DefaultContentPartFactory(), tag, tharns, weaponDetails, armorDetails, premiums)
            .FlatMap(parts =>
                parts.ReadAll(part => UnsupportedContentTypes.FirstOrDefault(kind => kind.IsInstanceOfType(part)) is { } refused
                ? Validated.Fail<IContentPart>($"Content '{tag}'", $"'{refused.Name}' item is not supported in battlepass content")
                : Validated.Success(part)))
            .Map(parts => new BattlepassContent(parts));
}
