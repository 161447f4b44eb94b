using System.Numerics;
using Client.View;
using Engine;
using Tharn.Content;

namespace Client.Battle;

public interface IMovingPointsContainerWindow : IExtendedWindow
{
    /// <summary>No success while the marker's template is still loading.</summary>
    IMovingPointWidget? CreateMovingPoint(char litera, out bool success);

    void SetActive(bool isActive);

    void ShowTutorial(TutorialFlagType flagType);

    void HideAllTutorialFlags();
}

/// <summary>Floats over a capture tower.</summary>
public interface IMovingPointWidget : IDisposable
{
    void SetSettings(string pointName);

    void UpdatePosition(Vector3 pointPos, Camera currentCam);

    void SetNeutral();

    void SetCapturing(CapturePointColor team, float captureProgress, float towerHealth);

    void SetCaptured(CapturePointColor team, IReadOnlyList<bool> aliveWeakSpots, float towerHealth);

    void ShowTutorial(TutorialFlagType? flagType);

    void HideAllTutorialFlags();
}

public enum CapturePointColor
{
    Ally = 0,
    Enemy = 1,
    Neutral = 2,
}
