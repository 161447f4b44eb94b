using Client.Texts;
using Client.View;
using ReactiveBindings;
using Session.Models;
using Tharn.Meta;

namespace Client.Lobby;

/// <summary>Who the player is, and how he takes another name.</summary>
public sealed class PlayerNamePresenter : Presenter
{
    private readonly PlayerProfileProperties _profile;
    private readonly RenamePopupProperties _rename;
    private readonly IWindowView _renamePopup;
    private readonly IWindowView _hintPopup;
    private readonly BusySpinner _spinner;
    private readonly Refusals _refusals;
    private readonly IMetaData _meta;

    public PlayerNamePresenter(
        PlayerProfileProperties profile, IWindowView renamePopup, BusySpinner spinner, Refusals refusals, IWindowView hintPopup,
        IMetaData meta)
    {
        (_profile, _renamePopup, _hintPopup, _spinner, _refusals, _meta) = (profile, renamePopup, hintPopup, spinner, refusals, meta);
        _rename = new RenamePopupProperties(renamePopup.ViewModel!);
        var validator = new PlayerNameValidator(meta.Catalog.ValidPlayerNameCharRanges);
        Lifetime
            .Retain(profile.OpenRenamePopup.Subscribe(() => Open(renamePopup, Cancel)))
            .Retain(profile.HintShow.Subscribe(() => Open(hintPopup, CloseHint)))
            .Retain(new ProfileHintPopupProperties(hintPopup.ViewModel!).Close.Subscribe(CloseHint))
            .Retain(_rename.Cancel.Subscribe(Cancel))
            .Retain(_rename.Accept.Subscribe(Rename))
            .Retain(_rename.Name.Subscribe(name => _rename.NameIsValid.Value = validator.IsValid(name.Trim())));
        ShowName();
        profile.SystemId.Value = meta.PlayerId;
        profile.RegTime.Value = meta.LatestPlayerSnapshot?.Profile.RegisteredAt.ToString("d", LocalizationWrapper.CurrentCultureInfo) ?? "";
    }

    private void ShowName() => _profile.Name.Value = _rename.Name.Value = _meta.LatestPlayerSnapshot?.Profile.Name ?? "";

    /// <summary>The back key closes it, too.</summary>
    private static void Open(IWindowView popup, Action close)
    {
        popup.Show();
        WindowActionsStack.AddAction(close);
    }

    private static void Close(IWindowView popup, Action close)
    {
        WindowActionsStack.Remove(close);
        popup.Hide();
    }

    private void CloseHint() => Close(_hintPopup, CloseHint);

    private void Cancel()
    {
        ShowName();
        Close(_renamePopup, Cancel);
    }

    private void Rename()
    {
        // A field that is left by pressing Enter may ask for a name that the button would refuse.
        if (!_rename.NameIsValid.Value) return;
        _spinner.Run(async () =>
        {
            if (_refusals.IsDone(await _meta.SetNameAsync(_rename.Name.Value.Trim()), isFree: true) && !IsDisposed) Cancel();
        });
    }
}
