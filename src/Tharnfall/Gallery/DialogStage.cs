using Client.Battle;
using Client.Content;
using Client.Screens;
using Client.Texts;
using Client.View;
using Tharnfall.Commands;

namespace Tharnfall.Gallery;

/// <summary>Shows each dialog as its callers fill it.</summary>
internal sealed class DialogStage(ScreenStage screen) : ICompensationLink
{
    private static readonly Dictionary<string, Action<DialogStage>> Dialogs = new()
    {
        ["dialog"] = stage => stage.Open<ILeaveMatchPopup>().SetData(false),
        ["dialog-eliminated"] = stage => stage.Open<ILeaveMatchPopup>().SetData(true),
        ["dialog-notice"] = stage => stage.Open<ICommonDialog>().SetData(
            LocalizationKeys.DeleteAccountResultHeader, LocalizationKeys.CommonButtonOk, LocalizationKeys.DeleteAccountResultText),
        ["dialog-survey"] = stage => stage.Open<IFeedbackLeavePopup>(),
        ["dialog-lost"] = stage => stage.Open<IGameNoConnectionPopup>().ShowInputRequest(),
        ["dialog-returning"] = stage => stage.Open<IGameNoConnectionPopup>().ShowReconnectionProcessCircle(),
        ["dialog-gone"] = stage => stage.Open<IGameNotFoundPopup>(),
        ["dialog-offline"] = stage => stage.Open<IMetaNoConnectionPopup>(),
        ["dialog-connecting"] = stage => stage.Open<IMetaReconnectionPopup>().ShowProgress(),
        ["dialog-connected"] = stage => stage.Open<IMetaReconnectionPopup>().ShowSuccess(),
        ["dialog-unreachable"] = stage => stage.Open<IMetaReconnectionPopup>().ShowFailure(),
        ["dialog-signout"] = stage => stage.Open<ISignOutPopup>(),
        ["dialog-restart"] = stage => stage.Open<IResetTutorialPopup>(),
        ["dialog-welcome"] = stage => stage.Open<ITutorialWelcomeBackPopup>().SetDaysSinceLastLogin(21),
        ["dialog-terms"] = stage => stage.Open<IGdprAgreementPopup>().SetText(stage.ReadTerms()),
        ["dialog-compensation"] = stage => stage.Open<ICompensationPopup>(),
    };

    public static IEnumerable<string> Names => Dialogs.Keys;

    public void Show(string name) => Dialogs[name](this);

    public string GetCompensationLink() => "https://example.org/";

    private string ReadTerms() =>
        new GdprTextProvider(screen.Resources, screen.UiRoot, "gdprconfig.asset").GetGdprAgreement(1).Text!.Text.TrimEnd();

    private T Open<T>() where T : class, IExtendedWindow
    {
        var window = new WindowFactory(ContentCommand.Types.Assemblies, true, screen.Templates, screen, this).CreateWindow<T>()!;
        if (((IWindow)window).IsReady) window.Show();
        return (T)window;
    }
}
