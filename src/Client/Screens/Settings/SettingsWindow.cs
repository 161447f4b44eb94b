/*
 * Turns what the player does on the settings panel into messages, and lays the panel out from a
 * SettingsView. The buttons are bound once, when the widget is made, and their handlers only set a
 * message; SettingsUpdater reads volumes, language and closing from there with TryGet and carries
 * them out. Initialize decides which rows are seen and puts the switches in place without
 * movement. Opening and closing are animated by the widget, and the screen itself is deactivated
 * only after the panel has shrunk.
 */
using Client.Kit;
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

    public UIMessage SignOut { get; } = new();

    public UIMessage DeleteAccount { get; } = new();

    public UIMessage OpenHelpShift { get; } = new();

    public UIMessage ResetTutorial { get; } = new();

    public UIMessage ShowTermsOfService { get; } = new();

    public UIMessage ShowPrivacyPolicy { get; } = new();

    public UIMessage Ccpa { get; } = new();

    public UIMessage ShowTcfWindow { get; } = new();

    public void Initialize(SettingsView view)
    {
        Widget.LeaveMatch.Active = view.OnBattle;
        Widget.LanguageBlock.Active = Widget.Account.Active = !view.OnBattle;
        Widget.TutorialRestart.SceneObject.Active = !view.OnBattle && !view.TutorialIsDisabledForever;
        Widget.TermsOfService.SceneObject.Active = view.HasTermsOfService;
        Widget.PrivacyPolicy.SceneObject.Active = view.HasPrivacyPolicy;
        Widget.DidomiWindow.SceneObject.Active = view.HasConsentWindow;
        // The block stays while any one of its three buttons does: with a consent window but
        // neither page to read, it is still shown.
        Widget.LegalPages.Active = view.HasTermsOfService || view.HasPrivacyPolicy || view.HasConsentWindow;
        // Null hides the switch, while false shows it turned off.
        Widget.CcpaPart.Active = view.CcpaEnabled is not null;
        Widget.Tutorial.Active = !view.TutorialIsDisabledForever;
        Widget.MusicSettings.SetValue(view.MusicVolume);
        Widget.SoundSettings.SetValue(view.SoundVolume);
        Widget.TutorialSettingWidget.SwitchTutorial(view.TutorialIsEnabled);
        Widget.Language.Select(view.Language);
        // Each life in a battle comes through here, and none of them shows the account.
        if (view.OnBattle) return;
        SwitchCcpa(view.CcpaEnabled is true);
        // Jumps to the end of the toggle's movement, so that the panel opens with the switch
        // already in place.
        Widget.CcpaStyle.Finish();
        // A known name is enough, so that a player who has an account still gets the button where
        // CanSignIn is false.
        Widget.SignOut.SceneObject.Active = view.CanSignIn || view.SocialName is not null;
        ShowAccount(view.SocialName);
    }

    public void SwitchTutorial(bool isEnabled) => Widget.TutorialSettingWidget.SwitchTutorialWithAnimation(isEnabled);

    public void SetSupportNotification(bool active) => Widget.SupportNotification.Active = active;

    protected override void OnWidgetInstantiate()
    {
        Widget.SignOut.Clicked.AddListener(SignOut.Set);
        Widget.DeleteAccount.Clicked.AddListener(DeleteAccount.Set);
        Widget.TutorialRestart.Clicked.AddListener(ResetTutorial.Set);
        Widget.DidomiWindow.Clicked.AddListener(ShowTcfWindow.Set);
        Widget.TermsOfService.Clicked.AddListener(ShowTermsOfService.Set);
        Widget.PrivacyPolicy.Clicked.AddListener(ShowPrivacyPolicy.Set);
        Widget.OpenHelpShift.Clicked.AddListener(() =>
        {
            // The mark goes with the click itself and doesn't wait for whoever reads the message.
            SetSupportNotification(false);
            OpenHelpShift.Set();
        });
        Widget.Close.Clicked.AddListener(Close.Set);
        Widget.Cross.Clicked.AddListener(Close.Set);
        CloseBeside(Widget.BGClose);
        Widget.Leave.Clicked.AddListener(Leave.Set);
        Widget.MusicSettings.Bind(MusicVolume.Set);
        Widget.SoundSettings.Bind(SoundVolume.Set);
        Widget.TutorialSettingWidget.Tutorial.Clicked.AddListener(TutorialSwitch.Set);
        Widget.Language.Fill(LocalizationWrapper.Languages, SelectLanguage.Set);
    }

    protected override void OnShow() => Widget.Show();

    protected override void DeactivateScreen()
    {
        // A second call during the shrinking would restart the sequence and lose the deactivation
        // that waits at its end.
        if (!IsShown) return;
        // The game has the mouse back at once, while the panel still shrinks.
        IsShown = false;
        // The base runs when the shrinking is over. If the panel is shown again before that, the
        // sequence restarts and this call is dropped with it.
        Widget.Hide().Call(base.DeactivateScreen);
    }

    /// <summary>The switch answers at once; its owner carries it out.</summary>
    private void SwitchCcpa(bool isEnabled)
    {
        if (isEnabled) Widget.CcpaStyle.ToggleOn();
        else Widget.CcpaStyle.ToggleOff();
        // The handler keeps the value it was bound with, so each click binds a new one for the
        // opposite: from true it shows off and binds false.
        Widget.CcpaButton.Does(() =>
        {
            Ccpa.Set();
            SwitchCcpa(!isEnabled);
        });
    }

    private void ShowAccount(string? name)
    {
        // Only null means no account; an empty name would be shown as a name.
        if (name is null) Widget.Nickname.Localize("settings.account.none");
        else Widget.Nickname.Localize("settings.account.name", new Typed(name));
        Widget.Warning.Localize(name is null ? "settings.account.warning" : "settings.account.signedin");
        Widget.SignOutText.Localize(name is null ? "settings.account.connect" : "settings.account.signout");
    }
}
