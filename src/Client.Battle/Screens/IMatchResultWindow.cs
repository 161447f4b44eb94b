using Client.View;
using Tharn.Sim;

namespace Client.Battle;

public interface IMatchResultWindow : IExtendedWindow
{
    bool SkipClick { get; }

    void Initialize(GameState gameState, uint clientId);
}
