using Client.Screens;
using Client.View;
using Engine;

namespace Client.Lobby;

/// <summary>Shows the chests that battles earn.</summary>
public interface IBattleChestPopup : IExtendedWindow
{
    UIMessage Close { get; }

    void SetTimer(BattleChestState state, TimeSpan remainingTimer, int currentBattles);
}
