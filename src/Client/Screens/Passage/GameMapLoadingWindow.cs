/*
 * Fills the screen that covers a map's loading. Init takes the map's picture and name key together
 * with the mode's settings, and writes them straight into the widget's fields. It sets each of
 * them on every call, so nothing of an earlier battle stays.
 */
using Client.Texts;
using Client.View;
using Engine;
using Tharn.Content;

namespace Client.Screens;

/// <summary>Says where the next battle is, and how it is won, while the map loads.</summary>
public interface IGameMapLoadingWindow : IExtendedWindow
{
    /// <param name="name">The key of the map's name.</param>
    void Init(Sprite? image, string name, MatchModeDb.MatchModeSettings modeSettings);
}

/// <inheritdoc cref="IGameMapLoadingWindow"/>
public sealed class GameMapLoadingWindow(IPrefabsProvider prefabsProvider, IUiRootProvider uiRootProvider)
    : BaseWindow<GameMapLoadingWidget>(prefabsProvider, uiRootProvider, "mapload.prefab", true), IGameMapLoadingWindow
{
    public void Init(Sprite? image, string name, MatchModeDb.MatchModeSettings modeSettings)
    {
        Widget.Image.Sprite = image;
        // Without a picture the image is switched off; a later call that has one switches it on
        // again.
        Widget.Image.Enabled = image is not null;
        Widget.MapName.Localize(name);
        Widget.ModeName.Localize(LocalizationKeys.MatchMode, "@" + modeSettings.Name, "@tutorial.gamemode.header");
        Widget.FirstTipHeader.Localize(modeSettings.FirstTipHeader);
        Widget.FirstTipSubheader.Localize(modeSettings.FirstTipSubheader);
        Widget.SecondTipHeader.Localize(modeSettings.SecondTipHeader);
        Widget.SecondTipSubheader.Localize(modeSettings.SecondTipSubheader);
    }
}

/// <summary>The widget of <see cref="GameMapLoadingWindow"/>.</summary>
public sealed class GameMapLoadingWidget : Component
{
    /// <summary>
    /// Init uses these fields without a null check, so they must be filled before it runs.
    /// </summary>
    public Image Image = null!;
    public Text MapName = null!;
    public Text ModeName = null!;
    public Text FirstTipHeader = null!;
    public Text FirstTipSubheader = null!;
    public Text SecondTipHeader = null!;
    public Text SecondTipSubheader = null!;
}
