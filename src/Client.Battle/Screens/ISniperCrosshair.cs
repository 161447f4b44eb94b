using Engine;

namespace Client.Battle;

public interface ISniperCrosshair
{
    bool IsActive { get; }

    void Show();

    void Hide(bool isDead);

    void UpdateFeedback(bool isEnemyHit);

    void UpdateZoom(Camera battleCamera);

    void UpdateWarning(float remainingDurationS);

    void Init();
}
