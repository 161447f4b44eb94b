using Client.Screens;
using Client.Sound;
using Client.Startup;
using Client.Tutorials;
using Client.View;
using Engine;
using Nexarch.Sandbox;
using Session.Models;
using Session.Preferences;

namespace Client.Lobby;

/// <summary>Opens the settings from the bar along the top, and carries out what is chosen there.</summary>
public sealed class LobbySettingsUpdater : LobbyUpdater
{
    private readonly IMetaUpBarWindow _bar;
    private readonly ISettingsWindow _window;
    private readonly ISignOutPopup _signOutPopup;
    private readonly IResetTutorialPopup _resetTutorialPopup;
    private readonly ICommonDialog _dialog;
    private readonly ITutorialModel _tutorial;
    private readonly PopupSequenceUpdater _sequence;
    private readonly IViewStateSetter _view;
    private readonly BaseViewStateArgs _viewArgs;
    private readonly SettingsUpdater _settings;
    private readonly DeviceStartup? _device;
    private readonly INotifyHelper _notify;
    private bool _tutorialIsEnabled;
    private readonly BusySpinner _spinner;
    private bool _asksToDelete;
    private bool _isDeleted;

    public LobbySettingsUpdater(
        IMetaUpBarWindow bar, ISettingsWindow window, ISignOutPopup signOutPopup, IResetTutorialPopup resetTutorialPopup,
        ICommonDialog dialog,
        PopupSequenceUpdater sequence, BusySpinner spinner, INotifyHelper notify, IMetaData metaData, IViewStateSetter view,
        BaseViewStateArgs viewArgs,
        IAudioManager? audio = null, ITutorialModel? tutorial = null)
    {
        (_bar, _window, _signOutPopup, _resetTutorialPopup, _dialog) = (bar, window, signOutPopup, resetTutorialPopup, dialog);
        (_notify, _spinner) = (notify, spinner);
        (_sequence, _view, _viewArgs, _tutorial, _device) = (sequence, view, viewArgs, tutorial ?? new FakeTutorialModel(),
            (DeviceStartup?)viewArgs.FindService(typeof(DeviceStartup)));
        _settings = new SettingsUpdater(window, audio, _tutorial)
        {
            LanguageChanged = language => spinner.Run(async () =>
            {
                await metaData.ChangeLocale(language);
                await metaData.GetNews(language);
            }),
        };
    }

    public override void Enter(IApplicationModel model)
    {
        _tutorialIsEnabled = _tutorial.TutorialIsEnabled;
        _settings.Init(inBattle: false, new SettingsView
        {
            SocialName = model.MetaData?.SocialName,
            CanSignIn = model.MetaData is { } metaData && _notify.SettingsNotify(metaData),
            HasTermsOfService = model.MetaData?.Catalog.LegalSettings is { TermsOfServiceUrl.Length: > 0 },
            HasPrivacyPolicy = model.MetaData?.Catalog.LegalSettings is { PrivacyPolicyUrl.Length: > 0 },
            CcpaEnabled = _device is { Ostrel: { ShouldShowCcpaButton: true } publisher } ? publisher.CcpaEnabled : null,
            HasConsentWindow = _device is { Consent.CanShowWindow: true },
        });
    }

    /// <summary>An answer of those who help comes with the player's data.</summary>
    public override void TakePlayer(IMetaData metaData)
    {
        _bar.SetSettingsNotify(_notify.SettingsNotify(metaData));
        _viewArgs.SupportWrapper.SetNotification(_window.SetSupportNotification);
    }

    public override void Exit() => _viewArgs.SupportWrapper.ResetNotificationAction();

    public override bool Act(IModelOperations operations, IApplicationModel model)
    {
        if (_bar.Settings && !_sequence.IsProcessing) _window.Show();
        _settings.PreModelUpdate();
        SwitchTutorial();
        DeleteAccount(model.MetaData!);
        if (_window.OpenHelpShift.TryGet()) _viewArgs.SupportWrapper.OpenSupportWindow();
        if (_window.ShowTermsOfService.TryGet()) Runtime.Current.OpenAddress(model.MetaData!.Catalog.LegalSettings.TermsOfServiceUrl);
        if (_window.ShowPrivacyPolicy.TryGet()) Runtime.Current.OpenAddress(model.MetaData!.Catalog.LegalSettings.PrivacyPolicyUrl);
        SetPrivacy();
        return SignOut(model.MetaData!);
    }

    private void SwitchTutorial()
    {
        if (_window.TutorialSwitch.TryGet()) _tutorial.SwitchTutorial();
        if (_window.ResetTutorial.TryGet()) _resetTutorialPopup.Show();
        if (_resetTutorialPopup.Restart.TryGet()) _tutorial.ResetTutorial();
        if (_resetTutorialPopup.Restart.TryGet() || _resetTutorialPopup.Close.TryGet()) _resetTutorialPopup.Hide();
        // The inbox has a switch for the same thing.
        if (_tutorialIsEnabled == _tutorial.TutorialIsEnabled) return;
        _tutorialIsEnabled = _tutorial.TutorialIsEnabled;
        _window.SwitchTutorial(_tutorialIsEnabled);
    }

    private void SetPrivacy()
    {
        if (_window.ShowTcfWindow.TryGet()) _device?.Consent.ShowPreferenceWindow("settings");
        if (!_window.Ccpa.TryGet() || _device?.Ostrel is not { } publisher) return;
        publisher.CcpaEnabled = !publisher.CcpaEnabled;
        _viewArgs.AnalyticsService?.SendEvent("ccpa_preference",
            new Dictionary<string, object> { ["ccpa_enabling_changed"] = publisher.CcpaEnabled }, flush: true);
    }

    private void DeleteAccount(IMetaData metaData)
    {
        if (_window.DeleteAccount.TryGet())
        {
            _asksToDelete = true;
            _dialog.SetData(
                "settings.deleteme.confirm.header", "common.yes", "common.no",
                metaData.HasOwnBackend ? "settings.deleteme.confirm.text" : "settings.deleteme.request.text", PopupButtonColor.Red,
                PopupButtonColor.Green);
            _dialog.Show();
        }
        else if (_asksToDelete && !_spinner.IsBusy && _dialog.Ok.TryGet())
        {
            _asksToDelete = false;
            _spinner.Run(() => Delete(metaData));
        }
        else if (_dialog.Close.TryGet())
        {
            _asksToDelete = false;
        }
    }

    /// <summary>An own backend does it at once. Elsewhere people do it, and may not have heard of it.</summary>
    private async Task Delete(IMetaData metaData)
    {
        if (metaData.HasOwnBackend)
        {
            _isDeleted = (await metaData.AskOperators(Guid.NewGuid().ToString("N"), PlayerRequests.DeleteAccount, "")).IsSuccess;
        }
        else if (await _viewArgs.SupportWrapper.DeleteAccount())
        {
            _dialog.SetData("settings.deleteme.report.header", "settings.deleteme.report.text", "common.button.ok", PopupButtonColor.Blue);
            return;
        }

        if (_isDeleted) _dialog.Hide();
        else _dialog.SetData("settings.deleteme.failed.header", "settings.deleteme.failed.text", "common.button.ok", PopupButtonColor.Blue);
    }

    /// <returns>True when the player goes.</returns>
    private bool SignOut(IMetaData metaData)
    {
        if (_signOutPopup.Close.TryGet()) _signOutPopup.Hide();
        var isAsked = _window.SignOut.TryGet();
        if (isAsked && metaData.SocialName is not null)
        {
            _signOutPopup.Show();
        }
        else if (isAsked || _signOutPopup.Ok.TryGet() || _isDeleted)
        {
            // Whoever only begins anew did not ask to sign in otherwise.
            if (!_isDeleted) metaData.SetPreferredToken(PreferredToken.Empty);
            metaData.SignOut();
            _view.SetNewState(_viewArgs.ViewStateFactory.CreateMetaConnectingViewState());
            return true;
        }

        return false;
    }
}
