/*
 * Builds a finished PushNotification from a catalog message, a locale, and the caller's variables
 * and payload. The overload for a profile only takes the locale from it and calls the other. That
 * one sets the merged payload first, then icon, title and body where the description has them.
 */
using Nexarch.Common;
using Nexarch.Domain.Model;
using Nexarch.Domain.Model.Profiles;
using Nexarch.Domain.Model.PushNotification;

namespace Nexarch.Domain.PushNotification;

/// <summary>Turns the catalog's push messages into messages for one player.</summary>
public static class PushNotificationExtensions
{
    public static PushNotification ToNotification(
        this PushNotificationDescription description,
        IProfile profile,
        IReadOnlyDictionary<string, string>? localizationVars = null,
        IReadOnlyDictionary<string, string>? payload = null) =>
        description.ToNotification(profile.Locale, localizationVars, payload);

    /// <summary>In title and body, the name of each variable is replaced by its value, one variable after the other.</summary>
    public static PushNotification ToNotification(
        this PushNotificationDescription description,
        Option<Locale> locale,
        IReadOnlyDictionary<string, string>? localizationVars = null,
        IReadOnlyDictionary<string, string>? payload = null)
    {
        var builder = PushNotificationBuilder.New().WithPayload(MergeAttributes(description, payload));
        description.Icon.Just(icon => builder.WithIcon(icon));
        description.Title.Just(title => builder.WithTitle(Localize(title)));
        description.Body.Just(body => builder.WithMessage(Localize(body)));
        return builder.Build();

        // A fold: it starts with the text for the locale, or for null when there is none, and
        // feeds each result into the next replacement. With NAME = Bob, "Hi NAME" becomes "Hi
        // Bob". A later variable's name inside an inserted value is replaced too.
        string Localize(Text text) => (localizationVars ?? PushNotificationBuilder.EmptyPayload).Aggregate(
            text.GetValue(locale.GetOrElse(null)),
            (result, variable) => result.Replace(variable.Key, variable.Value, StringComparison.Ordinal));
    }

    private static IReadOnlyDictionary<string, string> MergeAttributes(
        PushNotificationDescription description, IReadOnlyDictionary<string, string>? payload)
    {
        payload ??= PushNotificationBuilder.EmptyPayload;
        // Without attributes the caller's own dictionary is passed on, not a copy.
        if (description.Attributes.IsEmpty) return payload;

        var merged = description.Attributes.ToDictionary(attribute => attribute.Key.Value, attribute => attribute.Value.ToString()!);
        // Runs after the catalog's attributes are in, so the caller's value wins where both have a
        // key.
        foreach (var (key, value) in payload) merged[key] = value;

        return merged;
    }
}
