namespace VX.NativeServices;

/// <summary>Where and as whom the game is known at the publisher.</summary>
/// <param name="Host">Null or empty for the publisher's own.</param>
/// <param name="IsOnlyForEU">Only players in the EU see the agreement.</param>
public sealed record PublisherAccount(string AppId, string AppSecret, string? Host, bool IsOnlyForEU)
{
    /// <summary>Where the settings have chosen none: the publisher is not called.</summary>
    public static PublisherAccount None { get; } = Missing("");

    /// <summary>By which messages name it.</summary>
    public string PresetId { get; init; } = "";

    private bool IsMissing { get; init; }

    /// <summary>The store that the game was bought in, by the publisher's own number.</summary>
    public int AndroidStore { get; init; }

    /// <summary>Where the settings have chosen one that there is not.</summary>
    public static PublisherAccount Missing(string presetId) => new("", "", null, false) { PresetId = presetId, IsMissing = true };

    /// <exception cref="InvalidDataException">The publisher can't be called with it.</exception>
    public PublisherAccount Check() =>
        IsMissing ? throw new InvalidDataException($"[OstrelConfig]. The selected preset does not exist: \"{PresetId}\"")
        : string.IsNullOrEmpty(Host) || Uri.IsWellFormedUriString(Host, UriKind.Absolute) ? this
        : throw new InvalidDataException($"[OstrelConfig]. OverrideOstrelHost has an invalid host name. Preset {PresetId}, host {Host}");
}

public enum AgreementReason
{
    /// <summary>It need not be shown.</summary>
    None,
    Initial,
    VersionUpdate,
    PublisherUpdate,
}

public enum UserLegalStatus
{
    Verified = 0,
    Supervised = 1,
    SupervisedApprovalPending = 2,
    SupervisedApprovalDenied = 3,
    Unknown = 4,
    Empty = 5,
}

/// <summary>What the publisher knows of the player's age.</summary>
/// <param name="AgeLower">He is at least as old; null where nobody has said.</param>
public sealed record AgeRange(int? AgeLower, UserLegalStatus UserLegalStatus);

/// <summary>What of the publisher's SDK the game calls. Its answers come on the main thread.</summary>
public interface IPublisherSdk
{
    /// <summary>The player may forbid that his data are sold, and wants a button for it.</summary>
    bool ShouldShowCcpaButton { get; }

    /// <summary>He has forbidden it.</summary>
    bool IsNotSharing { get; set; }

    /// <param name="serverDataLoaded">Gets what the publisher's server says of the game, as JSON, whenever it does.</param>
    Task Start(PublisherAccount account, bool isDebug, Action<string> serverDataLoaded);

    Task<AgreementReason> ShouldShowAgreement(PublisherAccount account);

    /// <returns>He has accepted it.</returns>
    Task<bool> ShowAgreement(AgreementWindow window);

    /// <summary>Null where nobody knows.</summary>
    Task<AgeRange?> RequestAgeRange(PublisherAccount account);

    void SetUserId(string playerId);

    /// <summary>For developers: tells in the device's own log what is wrong with the way in which the game calls it.</summary>
    void CheckIntegration();

    /// <param name="product">As JSON.</param>
    /// <param name="purchaseData">The store's own record.</param>
    void TrackPurchase(string product, string purchaseData, string signature);
}
