using Client.Texts;
using Client.View;
using Tharn.Content;

namespace Client.Screens;

/// <inheritdoc cref="ISettingsWindow"/>
public sealed class SettingsWindow(IPrefabsProvider prefabsProvider, IUiRootProvider uiRootProvider)
    : BasePopup<SettingsWidget>(prefabsProvider, uiRootProvider, "settings.prefab", true), ISettingsWindow
{
    public UIMessage Leave { get; } = new();

    public UIMessage<float> MusicVolume { get; } = new();

    public UIMessage<float> SoundVolume { get; } = new();

    public UIMessage<string> SelectLanguage { get; } = new();

    public UIMessage TutorialSwitch { get; } = new();

    public void Initialize(SettingsView view)
    {
        Widget.LeaveMatch.Active = view.OnBattle;
        Widget.Tutorial.Active = !view.TutorialIsDisabledForever;
        Widget.MusicSettings.SetValue(view.MusicVolume);
        Widget.SoundSettings.SetValue(view.SoundVolume);
        Widget.TutorialSettingWidget.SwitchTutorial(view.TutorialIsEnabled);
        Widget.Language.Select(view.Language);
    }

    public void SwitchTutorial(bool isEnabled) => Widget.TutorialSettingWidget.SwitchTutorialWithAnimation(isEnabled);

    protected override void OnWidgetInstantiate()
    {
        Widget.Close.Clicked.AddListener(Close.Set);
        Widget.BGClose.Clicked.AddListener(Close.Set);
        Widget.Leave.Clicked.AddListener(Leave.Set);
        Widget.MusicSettings.Bind(MusicVolume.Set);
        Widget.SoundSettings.Bind(SoundVolume.Set);
        Widget.TutorialSettingWidget.Tutorial.Clicked.AddListener(TutorialSwitch.Set);
        Widget.Language.Fill(LocalizationWrapper.Languages, SelectLanguage.Set);
    }

    protected override void OnShow() => Widget.Show();

    protected override void DeactivateScreen()
    {
        if (!IsShown) return;
        // The game has the mouse back at once, while the panel still shrinks.
        IsShown = false;
        Widget.Hide().Call(base.DeactivateScreen);
    }
}
