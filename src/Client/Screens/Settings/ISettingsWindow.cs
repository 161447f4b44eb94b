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

    void Initialize(SettingsView view);

    void SwitchTutorial(bool isEnabled);
}
