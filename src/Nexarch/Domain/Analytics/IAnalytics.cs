namespace Nexarch.Domain.Analytics;

/// <summary>What an operation tells analytics; each call makes an action, which can get properties until the operation ends.</summary>
public interface IAnalytics
{
    /// <summary>The properties set on the result stay with the player.</summary>
    IAnalyticsAction AttachProperties();

    IAnalyticsAction TrackPlayerEvent(string name);

    /// <summary>An event that is about no player.</summary>
    IAnalyticsAction TrackEvent(string name);

    IAnalyticsAction AttachEntityAttributes(string entityName, string entityValue);

    IResourceMovementAnalyticsAction CreateResourceMovement(string transactionType);

    IResourceMovementAnalyticsAction CreateResourceMovement(string transactionType, string transaction);

    IResourceMovementAnalyticsAction CreateResourceMovement(string transactionType, string transaction, string transactionId);

    IResourceMovementAnalyticsAction CreateResourceMovement(ResourceMovementTransaction transaction);
}
