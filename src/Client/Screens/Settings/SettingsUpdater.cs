using Client.Sound;
using Client.Texts;
using Client.Tutorials;

namespace Client.Screens;

/// <summary>Fills the settings screen and carries out what takes effect at once: volumes, language, closing.</summary>
public sealed class SettingsUpdater(ISettingsWindow settingsWindow, IAudioManager? audioManager, ITutorialModel tutorialModel)
{
    private bool _inBattle;

    /// <summary>Is told the language that the player has chosen, once everything is written in it.</summary>
    public Action<string> LanguageChanged { get; init; } = static _ => { };

    /// <param name="inBattle">Less can be set there.</param>
    /// <param name="account">What is known of the player's account.</param>
    public void Init(bool inBattle, SettingsView account = default)
    {
        _inBattle = inBattle;
        settingsWindow.Initialize(account with
        {
            OnBattle = inBattle,
            Language = LocalizationWrapper.CurrentLanguage,
            MusicVolume = audioManager?.MusicVolume ?? 0,
            SoundVolume = audioManager?.SoundVolume ?? 0,
            TutorialIsEnabled = tutorialModel.TutorialIsEnabled,
            TutorialIsDisabledForever = tutorialModel.TutorialIsDisabledForever || tutorialModel is FakeTutorialModel,
        });
    }

    public void PreModelUpdate()
    {
        if (settingsWindow.MusicVolume.TryGet(out var volume)) audioManager?.SetMusicVolume(volume);
        if (settingsWindow.SoundVolume.TryGet(out volume))
        {
            audioManager?.SetSoundVolume(volume);
            // The music is heard anyway; between fights nothing else would tell how loud the rest is.
            AudioWrapper.PlaySound(InterfaceSounds.ClickUnlock);
        }

        if (!_inBattle && settingsWindow.SelectLanguage.TryGet(out var language) && language != LocalizationWrapper.CurrentLanguage)
        {
            LocalizationWrapper.SetLanguage(language);
            LanguageChanged(language);
        }

        if (settingsWindow.Close.TryGet()) settingsWindow.Hide();
    }
}
