/*
 * Holds a player's profile during an operation and expresses its changes as events. The setters
 * and Set methods check the input and give an event to Pass; after construction, only Play writes
 * the fields. Replayed events reach Play without those checks, so a rule for new input belongs in
 * the setters, and Play must accept what was recorded. Attributes are kept in a bundle with its
 * own event path, and reads of name, locale and last login are reported to Observation.
 */
using Nexarch.Common;
using Nexarch.Domain.Events;
using Nexarch.Domain.Model.Bundles;
using Nexarch.Domain.Model.Catalogs;
using Nexarch.Infrastructure.Events;

namespace Nexarch.Domain.Model.Profiles;

/// <summary>The live profile of an operation.</summary>
public sealed class Profile : EventsPlayerEntity<ProfileSnapshot>, IProfile
{
    public static readonly EventPath ProfilePath = new("profile");
    public static readonly EventPath AttributesPath = new("attr");

    private readonly Bundle _attributes;
    private string _name;
    private CatalogVersion _lastUsedCatalog;

    private Profile(IOperationContext context, EventPath path, ProfileSnapshot snapshot)
        : base(context, path)
    {
        // The bundle's path extends the profile's, profile and then attr, which keeps attribute
        // events apart from those that Play handles here.
        _attributes = Bundle.Restore(context, path.CombineWith(AttributesPath), snapshot.Attributes);
        _name = snapshot.Name;
        _lastUsedCatalog = snapshot.LastUsedCatalog;
        Locale = snapshot.Locale;
        LastLogin = snapshot.LastLogin;
        RegisteredAt = snapshot.RegisteredAt;
    }

    public string Name
    {
        // Reported under the event's type, because ObservedThings.IsChangedBy looks a name change
        // up by exactly that type.
        get => Observed(_name, typeof(NameChanged));
        set
        {
            Ensure.NotBlank(value, nameof(value), "Name should not be null. Empty string is used as initial value.");
            // Setting the same name again makes no event. The comparison is case-sensitive, so
            // going from "Ann" to "ann" does make one.
            if (value != _name) Pass(new NameChanged(_name, value));
        }
    }

    public Option<Locale> Locale
    {
        get => Observed(field, typeof(LocaleChanged));
        private set;
    }

    public Option<DateTime> LastLogin
    {
        get => Observed(field, typeof(NewLogin));
        private set;
    }

    public DateTimeOffset RegisteredAt { get; }

    public CatalogVersion LastUsedCatalog
    {
        // Not reported as observed, and it needn't be: ObservedThings.IsChangedBy answers true for
        // a LastUsedCatalogUpdated in any case.
        get => _lastUsedCatalog;
        internal set
        {
            if (value != _lastUsedCatalog) Pass(new LastUsedCatalogUpdated(_lastUsedCatalog, value));
        }
    }

    public IMutableBundle Attributes => _attributes;

    public override IEnumerable<IEventsPlayer> Underlying => [_attributes];

    /// <summary>The profile of a player who comes for the first time.</summary>
    public static Profile New(IOperationContext context, EventPath parentPath) => Restore(
        context,
        parentPath,
        new ProfileSnapshot(
            "", default, Option.Some(context.CreatedAt), context.CreatedAtOffset(), context.Catalog.Version, ReadonlyBundle.Empty));

    public static Profile Restore(IOperationContext context, EventPath parentPath, ProfileSnapshot snapshot) =>
        new(context, parentPath.CombineWith(ProfilePath), snapshot);

    public void SetLocale(Locale locale)
    {
        // The current value is read through the property, so setting a locale also counts as
        // having looked at it.
        if (!Locale.Match(Ensure.NotNull(locale, nameof(locale)))) Pass(new LocaleChanged(locale));
    }

    /// <summary>
    /// There is no comparison with the old value, unlike for name and locale: each call passes an
    /// event, even for the same time.
    /// </summary>
    public void SetLastLogin(DateTime now) => Pass(new NewLogin(now));

    public override void Play(IEvent @event)
    {
        switch (@event)
        {
            case NameChanged name:
                _name = name.NewValue;
                break;
            case LocaleChanged locale:
                Locale = Option.Some(locale.NewValue);
                break;
            case NewLogin login:
                LastLogin = Option.Some(login.Timestamp);
                break;
            case LastUsedCatalogUpdated catalog:
                _lastUsedCatalog = catalog.NewValue;
                break;
            default:
                // An event without a case above stops the replay with an exception, so a new kind
                // of profile event needs its case here before it is recorded.
                throw EventsPlayerExtensions.Unexpected(@event);
        }
    }

    /// <summary>
    /// Name, Locale and LastLogin are read through their observing properties, so taking a snapshot
    /// counts as looking at all three.
    /// </summary>
    public override ProfileSnapshot CreateSnapshot() =>
        new(Name, Locale, LastLogin, RegisteredAt, LastUsedCatalog, _attributes.CreateSnapshot());

    private static T Observed<T>(T value, Type change)
    {
        Observation.Saw(change);
        return value;
    }
}

/// <summary>Restores a profile that only replays events.</summary>
public static class ProfileEventsPlayer
{
    public static IEventsPlayerEntity<ProfileSnapshot> Restore(EventPath parentPath, ProfileSnapshot snapshot) =>
        Profile.Restore(NullOperationContext.Instance, parentPath, snapshot);
}
