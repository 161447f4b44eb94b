namespace Client.Screens;

/// <summary>How the settings screen starts.</summary>
public readonly record struct SettingsView
{
    /// <summary>Opened from a match: leaving is offered.</summary>
    public bool OnBattle { get; init; }

    public string Language { get; init; }

    /// <summary>The player's name at the device's own game service; null without an account there.</summary>
    public string? SocialName { get; init; }

    /// <summary>The device has accounts with which the player's backend lets him in.</summary>
    public bool CanSignIn { get; init; }

    /// <summary>There is a page to read the terms on.</summary>
    public bool HasTermsOfService { get; init; }

    /// <summary>There is a page to read the privacy policy on.</summary>
    public bool HasPrivacyPolicy { get; init; }

    /// <summary>Whether the player's data may not be sold; null where nobody has to ask.</summary>
    public bool? CcpaEnabled { get; init; }

    /// <summary>The player may choose what is done with his data.</summary>
    public bool HasConsentWindow { get; init; }

    public float MusicVolume { get; init; }

    public float SoundVolume { get; init; }

    public bool TutorialIsEnabled { get; init; }

    /// <summary>There are no hints to switch.</summary>
    public bool TutorialIsDisabledForever { get; init; }
}
