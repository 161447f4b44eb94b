namespace VX.NativeServices;

/// <summary>What of the consent SDK the game calls. Its answers come on the main thread.</summary>
public interface IConsentSdk
{
    /// <summary>The player has decided something, wherever he was asked.</summary>
    event Action? ConsentReceived;

    /// <summary>The law asks for it.</summary>
    bool IsConsentRequired { get; }

    /// <summary>And he has not decided yet.</summary>
    bool ShouldUserStatusBeCollected { get; }

    /// <summary>He has accepted the agreement, advertisements, and those that are meant for him.</summary>
    bool CanShowPersonalizedAds { get; }

    /// <summary>What he allows, by the purposes' ids: nothing before he has decided.</summary>
    IReadOnlyDictionary<string, bool> Purposes { get; }

    /// <summary>Fails with the SDK's own message.</summary>
    Task Start(string apiKey, string noticeId);

    /// <summary>Ends when it is closed.</summary>
    Task ShowNotice();

    void ShowPreferences();

    void Reset();

    /// <summary>From now on the SDK itself tells Firebase what the player allows.</summary>
    void ShareWithFirebase();
}
