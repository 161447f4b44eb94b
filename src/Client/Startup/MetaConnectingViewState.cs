using Client.Screens;
using Client.View;
using Session.Models;

namespace Client.Startup;

/// <summary>Waits until the backend knows the player, and tells him what stands in the way.</summary>
public sealed class MetaConnectingViewState : BaseViewState
{
    private readonly IResourcesLoadingWindow _res;
    private readonly ICommonDialog _popup;
    private readonly ReconnectionViewUpdater _reconnectionViewUpdater;
    private bool _isObsolete;

    public MetaConnectingViewState(BaseViewStateArgs viewArgs) : base(viewArgs)
    {
        _res = viewArgs.WindowsStack.RegisterPopupForUsage<IResourcesLoadingWindow>();
        _popup = viewArgs.WindowsStack.RegisterPopupForUsage<ICommonDialog>();
        _reconnectionViewUpdater = new ViewParts(viewArgs).Get<ReconnectionViewUpdater>();
    }

    public override string StateId => "meta_connection";

    protected override void OnEnterDerived(IApplicationModel applicationModel) => _res.Show();

    protected override void OnPreModelUpdateDerived(IModelOperations modelOperations, IApplicationModel applicationModel)
    {
        if (_res.Support.TryGet()) ViewArgs.SupportWrapper.OpenSupportWindow();
        if (!_popup.Close.TryGet()) return;
        applicationModel.MetaData?.ApplyGcAuthenticationProblem();
        _popup.Hide();
    }

    protected override void OnPostModelUpdateDerived(IApplicationModel applicationModel)
    {
        if (_isObsolete) return;
        var factory = ViewArgs.ViewStateFactory;
        switch (applicationModel.State)
        {
            case ApplicationState.VersionIsObsolete:
                _isObsolete = true;
                ViewArgs.SupportWrapper.SetNotification(_res.SetSupportNotify);
                _res.ShowUpdatePopup(applicationModel.UpdateURL);
                // Above whatever was said of the connection.
                ViewArgs.WindowsStack.ShowPopup(_res);
                return;
            case ApplicationState.AuthenticateAmbiguous:
                SetNewState(factory.CreateAmbiguousViewState());
                return;
            case ApplicationState.CantAuthenticateByGc when !_popup.IsShown:
                Tell("gamecenter.header", "common.button.ok", "gamecenter.text");
                break;
        }

        if (_reconnectionViewUpdater.IsConnected(applicationModel, ViewArgs.Time!.UnscaledDeltaTime)
            && applicationModel.State == ApplicationState.Idle)
        {
            SetNewState(factory.CreateGdprViewState());
        }
    }

    protected override void OnExitDerived() => ViewArgs.SupportWrapper.ResetNotificationAction();

    private void Tell(string header, string button, string text)
    {
        _popup.SetData(header, button, text);
        _popup.Show();
    }
}
