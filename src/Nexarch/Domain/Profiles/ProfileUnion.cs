/*
 * Wraps either a stored ProfileSnapshot or a live IProfile, so that code can read a profile
 * without knowing which it has. Each read asks IsReadonly and takes the value from the matching
 * side, while changes go through Mutable. The side is chosen by the constructor, Left for stored
 * and Right for live.
 */
using Nexarch.Common;
using Nexarch.Domain.Model.Bundles;
using Nexarch.Domain.Model.Catalogs;
using Nexarch.Infrastructure.Events;

namespace Nexarch.Domain.Model.Profiles;

/// <summary>The profile of a stored or of a live player: read both alike, change only the live one.</summary>
public sealed class ProfileUnion : AggregateUnion<ProfileSnapshot, IProfile>, IProfileProvider
{
    private const string ReadonlyMessage = "Can't mutate readonly profile.";

    /// <summary>
    /// Made from the same side as the profile, so attributes are stored or live exactly as the rest
    /// is.
    /// </summary>
    public readonly BundleUnion Attributes;

    public ProfileUnion(IProfile profile)
        : base(Either<ProfileSnapshot, IProfile>.Right(profile), ReadonlyMessage) => Attributes = new BundleUnion(profile.Attributes);

    public ProfileUnion(ProfileSnapshot profile)
        : base(Either<ProfileSnapshot, IProfile>.Left(profile), ReadonlyMessage) => Attributes = new BundleUnion(profile.Attributes);

    public string Name
    {
        get => IsReadonly ? Snapshot.Name : Live.Name;
        set => Mutable.Name = value;
    }

    public Option<Locale> Locale => IsReadonly ? Snapshot.Locale : Live.Locale;

    public Option<DateTime> LastLogin => IsReadonly ? Snapshot.LastLogin : Live.LastLogin;

    public DateTimeOffset RegisteredAt => IsReadonly ? Snapshot.RegisteredAt : Live.RegisteredAt;

    public CatalogVersion LastUsedCatalog => IsReadonly ? Snapshot.LastUsedCatalog : Live.LastUsedCatalog;

    public void SetLocale(Locale locale) => Mutable.SetLocale(locale);

    /// <summary>
    /// Returns the union itself, so it can be passed wherever a provider is expected. The explicit
    /// form keeps the method off the class's own surface.
    /// </summary>
    ProfileUnion IProfileProvider.GetRawProfile() => this;
}
