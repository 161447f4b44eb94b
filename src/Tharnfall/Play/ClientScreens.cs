/*
 * Sets up the client's texts, canvas, pools and window stack, all in the constructor and in an
 * order that matters: the pools hang under the canvas, and the window factory receives both.
 * Callers then work through Windows, Pools and Root until Dispose destroys the canvas.
 */
using Client.Battle;
using Client.Lobby;
using Client.Texts;
using Client.Tools;
using Client.View;
using Engine;
using Session.Preferences;
using Tharn.Net.Gameplay;
using Tharnfall.Commands;

namespace Tharnfall.Play;

/// <summary>The canvas on which all of the client's windows lie, and the texts that they show.</summary>
internal sealed class ClientScreens : IDisposable
{
    /// <param name="services">Further ones that screens ask for.</param>
    public ClientScreens(
        PlayedContent content, IBattleCameraView camera, IPrefsDataProvider preferences, params ReadOnlySpan<object> services)
    {
        var (templates, resources) = (content.Templates, content.Resources);
        var referrer = new SceneObject("Texts");
        // Static, so it replaces whatever texts were loaded before, such as those of FirstTexts.
        // The player's stored choices and the device's language go in together.
        LocalizationWrapper.Localization = new Localization(
            resources.GetAsset<LocalizationSettings>(LocalizationSettings.FileName, referrer)!,
            new TextTable(resources.GetAsset<TextAsset>(TextTable.FileName, referrer)!.Text),
            preferences.CommonData, Device.SystemLanguage);
        Root = new UiRootProvider(templates, editorMode: false);
        referrer.Transform.SetParent(Root.UiRoot.Transform, false);
        Pools = new UiPoolManager("Screens", Root.UiRoot.Transform, templates, editorMode: false);
        // Whatever a screen may ask for has to be in this list when the factory is made. The span
        // of further services is spread into it, since a span can't be kept in a field of a class.
        Windows = new WindowsStack(new WindowFactory(
            ContentCommand.Types.Assemblies, Device.IsDebugBuild,
            [
                templates, Root, content.Game.TharnDb, Pools, camera, preferences, new EnvironmentTypeProvider(),
                new LauncherOffer(
                    [content.Launch.CurrentPreset().GameServerAddressForFakeRequests + "@this machine",
                        .. content.Launch.PredefinedServerAddresses],
                    LocalPlayIsEnabled: true),
                new TharnProfileNotifications(new NotifyHelper(preferences)), .. services, .. content.Hub.Databases,
            ]));
    }

    public IUiRootProvider Root { get; }

    /// <summary>Of what many screens show.</summary>
    public UiPoolManager Pools { get; }

    public WindowsStack Windows { get; }

    public void Dispose() => Root.UiRoot.DestroyNow();
}
