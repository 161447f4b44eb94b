using Client.View;
using Engine;
using Tharn.Content;

namespace Client.Lobby;

/// <summary>Celebrates a new level of the player's account.</summary>
public interface IPlayerLevelUpPopup : IExtendedWindow
{
    UIMessage Close { get; }

    /// <summary>Before it is shown.</summary>
    void SetLevel(int level);
}

/// <inheritdoc cref="IPlayerLevelUpPopup"/>
public sealed class PlayerLevelUpPopup(IPrefabsProvider prefabsProvider, IUiRootProvider uiRootProvider)
    : BasePopup<PlayerLevelUpWidget>(prefabsProvider, uiRootProvider, "profileleveluppopup.prefab", true), IPlayerLevelUpPopup
{
    public void SetLevel(int level)
    {
        Widget.Level.Write(level);
        Widget.LevelUnder.Write(level);
    }

    protected override void OnWidgetInstantiate() => Widget.Close.Clicked.AddListener(Close.Set);
}

/// <summary>The parts of <see cref="PlayerLevelUpPopup"/>.</summary>
public sealed class PlayerLevelUpWidget : Component
{
    public Button Close = null!;
    public Text Level = null!;

    /// <summary>The same number, which swells and fades.</summary>
    public Text LevelUnder = null!;

    protected override void OnCreated() => KeyStep.GoOn(SceneObject, Close);
}
