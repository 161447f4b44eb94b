namespace Tharn.Meta;

/// <summary>What a quest pays.</summary>
public sealed class QuestContent(IReadOnlyCollection<IContentPart> parts)
{
    /// <summary>Too precious for a quest.</summary>
    private static readonly Type[] UnsupportedContentTypes = [typeof(ITharnContentPart), typeof(IAbilityContentPart)];

    public IReadOnlyCollection<IContentPart> Parts { get; } = parts;

    public static Validated<QuestContent> Create(
        ICatalogData catalog,
        TharnBlueprintCollection tharns,
        DetailsCollection<WeaponDetailBlueprint> weaponDetails,
        DetailsCollection<ArmorDetailBlueprint> armorDetails,
        IReadOnlyCollection<PremiumBlueprint> premiums,
        Tag tag) =>
        ContentParser.Create(catalog, new DefaultContentPartFactory(), tag, tharns, weaponDetails, armorDetails, premiums).FlatMap(parts =>
        {
            var errors = parts
                .Select(part => Array.Find(UnsupportedContentTypes, type => type.IsInstanceOfType(part)))
                .OfType<Type>()
                .Select(type => new ValidationError($"Content '{tag}'", $"'{type.Name}' item is not supported in quest content"))
                .ToList();
            return errors.Count > 0 ? Validated.Fail<QuestContent>(errors) : Validated.Success(new QuestContent(parts));
        });
}
