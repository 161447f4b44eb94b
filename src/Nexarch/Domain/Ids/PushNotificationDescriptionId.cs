namespace Nexarch.Domain.Model.PushNotification;

/// <summary>A push message of the catalog.</summary>
public sealed class PushNotificationDescriptionId(string id) : StringId<PushNotificationDescriptionId>(id);
