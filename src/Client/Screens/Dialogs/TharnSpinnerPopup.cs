using Client.View;
using Tharn.Content;

namespace Client.Screens;

/// <summary>Covers the screen while the client waits for an answer; whoever asked hides it.</summary>
public sealed class TharnSpinnerPopup(IPrefabsProvider prefabsProvider, IUiRootProvider uiRootProvider)
    : BaseWindow<TharnSpinnerWidget>(prefabsProvider, uiRootProvider, "tharnspinner.prefab", true), ITharnSpinnerPopup;
