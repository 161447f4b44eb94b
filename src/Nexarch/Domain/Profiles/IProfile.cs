using Nexarch.Common;
using Nexarch.Domain.Model.Bundles;
using Nexarch.Domain.Model.Catalogs;

namespace Nexarch.Domain.Model.Profiles;

/// <summary>Who a player is, and the attributes that the game keeps with them.</summary>
public interface IProfile
{
    /// <summary>Empty until the player is named; cannot be made empty again.</summary>
    string Name { get; set; }

    Option<Locale> Locale { get; }

    void SetLocale(Locale locale);

    Option<DateTime> LastLogin { get; }

    void SetLastLogin(DateTime now);

    DateTimeOffset RegisteredAt { get; }

    CatalogVersion LastUsedCatalog { get; }

    IMutableBundle Attributes { get; }

    ProfileSnapshot CreateSnapshot();
}

/// <summary>A profile as it is stored.</summary>
public sealed record ProfileSnapshot(
    string Name,
    Option<Locale> Locale,
    Option<DateTime> LastLogin,
    DateTimeOffset RegisteredAt,
    CatalogVersion LastUsedCatalog,
    IReadonlyBundle Attributes)
{
    public string Name { get; init; } = Name ?? "";

    public override string ToString() =>
        $"Name={Name},RegisteredAt={RegisteredAt},LastUsedCatalog={LastUsedCatalog},Attributes={Attributes}";
}
