using Client.Sound;
using Client.Texts;
using Client.Tutorials;

namespace Client.Screens;

/// <summary>Fills the settings screen and carries out what takes effect at once: volumes, language, closing.</summary>
public sealed class SettingsUpdater(ISettingsWindow settingsWindow, IAudioManager? audioManager, ITutorialModel tutorialModel)
{
    public void Init(bool inBattle) => settingsWindow.Initialize(new SettingsView
    {
        OnBattle = inBattle,
        Language = LocalizationWrapper.CurrentLanguage,
        MusicVolume = audioManager?.MusicVolume ?? 0,
        SoundVolume = audioManager?.SoundVolume ?? 0,
        TutorialIsEnabled = tutorialModel.TutorialIsEnabled,
        TutorialIsDisabledForever = tutorialModel.TutorialIsDisabledForever || tutorialModel is FakeTutorialModel,
    });

    public void PreModelUpdate()
    {
        if (settingsWindow.MusicVolume.TryGet(out var volume)) audioManager?.SetMusicVolume(volume);
        if (settingsWindow.SoundVolume.TryGet(out volume))
        {
            audioManager?.SetSoundVolume(volume);
            // The music is heard anyway; between fights nothing else would tell how loud the rest is.
            AudioWrapper.PlaySound(InterfaceSounds.ClickUnlock);
        }

        if (settingsWindow.SelectLanguage.TryGet(out var language) && language != LocalizationWrapper.CurrentLanguage)
            LocalizationWrapper.SetLanguage(language);
        if (settingsWindow.Close.TryGet()) settingsWindow.Hide();
    }
}
