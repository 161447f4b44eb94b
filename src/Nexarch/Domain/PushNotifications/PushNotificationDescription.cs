using Nexarch.Common;
using Nexarch.Domain.Model.Bundles;

namespace Nexarch.Domain.Model.PushNotification;

/// <summary>A push message of the catalog, before it is put into a player's language.</summary>
public sealed record PushNotificationDescription(
    PushNotificationDescriptionId Id, Option<string> Icon, Option<Text> Title, Option<Text> Body, IReadonlyBundle Attributes);

/// <summary>A text in several languages.</summary>
public sealed class Text(string defaultValue, IReadOnlyDictionary<Locale, string> localizedValue)
{
    public string DefaultValue { get; } = Ensure.NotBlank(defaultValue, nameof(defaultValue));

    public IReadOnlyDictionary<Locale, string> LocalizedValue { get; } = Ensure.NotNull(localizedValue, nameof(localizedValue));

    public string GetValue(Locale? locale = null) =>
        locale is not null && LocalizedValue.TryGetValue(locale, out var value) ? value : DefaultValue;
}
