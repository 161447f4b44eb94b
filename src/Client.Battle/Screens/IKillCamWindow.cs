using System.Numerics;
using Client.View;
using Tharn.Net.Gameplay;

namespace Client.Battle;

/// <summary>What a dead player sees until the next creature may enter.</summary>
public interface IKillCamWindow : IExtendedWindow
{
    UIMessage Close { get; }

    UIMessage NextPlayer { get; }

    UIMessage LeaveGame { get; }

    Vector2 DeltaRotation { get; }

    IBattleInfoBarWindow BattleInfoBar { get; }

    void Init();

    void SetTimer(float remainingTime, float fullTime);

    void SetButtonEnabled();

    void SetStaticInfo(PlayerModel player, bool isKiller);

    void SetDynamicInfo(uint kills, uint deaths, uint assists);

    void SetClientInfo(bool eliminated);
}
