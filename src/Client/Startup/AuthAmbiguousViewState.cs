using Client.Screens;
using Client.View;
using Nexarch.Gateway.Client.Domain.Model.Auth;
using Session.Models;
using Session.Preferences;
using Tharn.Common.Logger;

namespace Client.Startup;

/// <summary>Asks a player who is known twice, by this device and by its game service, which of the two he wants to be.</summary>
public sealed class AuthAmbiguousViewState(BaseViewStateArgs viewArgs) : BaseViewState(viewArgs)
{
    private readonly ISelectProfilePopup _popup = viewArgs.WindowsStack.RegisterPopupForUsage<ISelectProfilePopup>();
    private bool _initialized;
    private AuthResult.Player? _local;
    private AuthResult.Player? _native;

    public override string StateId => "auth_ambiguous";

    protected override void RegisterWindows() => ViewArgs.WindowsStack.RegisterWindowForUsage<IResourcesLoadingWindow>();

    protected override void OnPreModelUpdateDerived(IModelOperations modelOperations, IApplicationModel applicationModel)
    {
        if (_popup.LocalProfile) SetPreferredToken(applicationModel, _local);
        else if (_popup.NativeFactorProfile) SetPreferredToken(applicationModel, _native);
        else if (_popup.HelpShift) AskForHelp();
    }

    protected override void OnPostModelUpdateDerived(IApplicationModel applicationModel)
    {
        if (applicationModel.State != ApplicationState.AuthenticateAmbiguous)
        {
            SetNewState(ViewArgs.ViewStateFactory.CreateMetaConnectingViewState());
            return;
        }

        if (_initialized || applicationModel.MetaData is not { PlayerAmbiguous: { Count: > 0 } players } metaData) return;
        _initialized = true;
        (_local, _native) = (players.FirstOrDefault(IsLocal), players.FirstOrDefault(IsNative));
        _popup.SetData(_local?.PlayerSnapshot, _native?.PlayerSnapshot, metaData.Catalog, metaData.SocialName ?? "");
        _popup.Show();
    }

    private static bool IsLocal(AuthResult.Player player) => player.Used.InstallToken.IsExists;

    private static bool IsNative(AuthResult.Player player) => player.Used.GoogleIdToken.IsExists;

    private static void SetPreferredToken(IApplicationModel model, AuthResult.Player? player)
    {
        if (player is null || IsNative(player) && !IsLocal(player)) model.MetaData!.SetPreferredToken(PreferredToken.NativeToken);
        else if (IsLocal(player)) model.MetaData!.SetPreferredToken(PreferredToken.InstallToken);
        else Log.Error($"Player don't have any factors. playerId: {player.PlayerId.Value}");
    }

    private void AskForHelp()
    {
        var who = _native is not null ? $"Native: {_native.PlayerId.Value}" : _local is not null ? $"Local: {_local.PlayerId.Value}" : "";
        ViewArgs.SupportWrapper.SetUserIdentity("IDs: " + who);
        ViewArgs.SupportWrapper.OpenSupportWindow();
    }
}
