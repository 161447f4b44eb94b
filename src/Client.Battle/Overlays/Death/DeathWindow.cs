using Client.View;
using Tharn.Content;

namespace Client.Battle;

public sealed class DeathWindow(IPrefabsProvider prefabsProvider, IUiRootProvider uiRootProvider)
    : BaseWindow<DeathWidget>(prefabsProvider, uiRootProvider, "deathscreen.prefab", true), IDeathWindow
{
    public void Initialize(float time, string killerName, bool killedByPlayer, bool endGame) =>
        Widget.Play(time, killerName, killedByPlayer, endGame);
}
