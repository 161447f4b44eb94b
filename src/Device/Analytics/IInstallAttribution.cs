namespace VX.NativeServices;

/// <summary>
/// What the game calls of the SDK that knows by which advertisement a player has come: it wants to hear who he is, and what he does and
/// pays.
/// </summary>
public interface IInstallAttribution
{
    void Start(string devKey);

    void SetCustomerUserId(string id);

    void SendEvent(string eventName, IReadOnlyDictionary<string, string> values);

    /// <summary>Has the store's record of a purchase checked, and counts it.</summary>
    /// <param name="purchaseData">As the store has signed it.</param>
    void ValidateAndSendInAppPurchase(
        string publicKey, string signature, string purchaseData, string price, string currency,
        IReadOnlyDictionary<string, string> additionalParameters);
}
