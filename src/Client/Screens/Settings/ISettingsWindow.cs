using Client.View;

namespace Client.Screens;

/// <summary>Volumes, language, hints and the way out of a match. <see cref="SettingsUpdater"/> fills it and acts on it.</summary>
public interface ISettingsWindow : IExtendedWindow
{
    UIMessage Close { get; }

    UIMessage Leave { get; }

    UIMessage<float> MusicVolume { get; }

    UIMessage<float> SoundVolume { get; }

    /// <summary>The language's id.</summary>
    UIMessage<string> SelectLanguage { get; }

    /// <summary>The switch moves only when its owner answers with <see cref="SwitchTutorial"/>.</summary>
    UIMessage TutorialSwitch { get; }

    /// <summary>Also signs in, where the player has no account yet.</summary>
    UIMessage SignOut { get; }

    UIMessage DeleteAccount { get; }

    /// <summary>To the people who help players.</summary>
    UIMessage OpenHelpShift { get; }

    UIMessage ResetTutorial { get; }

    UIMessage ShowTermsOfService { get; }

    UIMessage ShowPrivacyPolicy { get; }

    /// <summary>The player's data may not be sold, or may be again.</summary>
    UIMessage Ccpa { get; }

    /// <summary>To what else may be done with his data.</summary>
    UIMessage ShowTcfWindow { get; }

    void Initialize(SettingsView view);

    /// <param name="active">An answer of theirs is unread.</param>
    void SetSupportNotification(bool active);

    void SwitchTutorial(bool isEnabled);
}
