using System.Numerics;
using Client.View;
using Common;
using Engine;
using Tharn.Common.WorldState;
using Tharn.Content;
using Tharn.Net.Gameplay;
using Tharn.Sim;

namespace Client.Battle;

public enum TeamType
{
    Self = 0,
    Neutral = 1,
    Ally = 2,
    Enemy = 3,
}

/// <param name="AbilityDbId">What made the kill; negative for a weapon.</param>
/// <param name="IsKilledByPlayer">False where no creature killed the victim.</param>
public readonly record struct KillLogMessage(
    string KillerName, string VictimName, TeamType KillerTeam, TeamType VictimTeam, int AbilityDbId, int KillerTharnDbId,
    bool IsKilledByPlayer);

/// <param name="TowerTag">The point's letter.</param>
public readonly record struct CaptureLogMessage(string TowerTag, TeamType Team);

/// <summary>Short lines about kills and captures.</summary>
public interface IKillLogWindow : IExtendedWindow
{
    /// <summary>Older events, in seconds, are not worth a line.</summary>
    float MessageLifeTime { get; }

    void AddMessage(KillLogMessage killMessage);

    void AddMessage(CaptureLogMessage captureMessage);
}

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

/// <summary>Says who killed the player.</summary>
public interface IDeathWindow : IExtendedWindow
{
    /// <param name="time">Seconds that the message stays.</param>
    void Initialize(float time, string killerName, bool killedByPlayer, bool endGame);
}

public enum IncomingDamageType
{
    Regular = 0,
    Weak = 1,
    Strong = 2,
}

public readonly record struct IncomingDamageId(uint SourceId, IncomingDamageType Type);

/// <summary>Points at an attacker for a moment after a hit.</summary>
public interface IDamageEffectWidget
{
    bool IsAlive { get; }

    IncomingDamageId Id { get; }

    void Play();

    void UpdatePosition(Vector3 sourcePosition);
}

/// <summary>Shows from where the player is being hit.</summary>
public interface IIncomeDamageContainerWindow : IExtendedWindow
{
    IDamageEffectWidget Create(Camera battleCamera, IncomingDamageId damageId);

    void Return(IDamageEffectWidget widget);

    void SetDanger(bool inDanger);
}

/// <summary>The numbers over one target that the player damages.</summary>
public interface IDamageNumberGroup
{
    uint TargetId { get; }

    /// <summary>The target's body has given a position; the coarse one of the world state is not needed any more.</summary>
    bool HasAccuratePosition { get; set; }

    bool IsAlive { get; }

    void SetPosition(Vector3 worldPosition, Camera battleCamera);

    void Update();

    void AddDamage(Damage damage, Tharn.Common.RuleBook.DamageType damageType, bool isShield);
}

public interface IDamageNumbersWindow : IExtendedWindow
{
    IReadOnlyList<IDamageNumberGroup> DamageGroups { get; }

    /// <summary>The target's group, a new one where it has none.</summary>
    IDamageNumberGroup CreateDamageGroup(uint targetId);

    /// <summary>Lets go of the groups that have ended.</summary>
    void CleanUpDamageGroups();
}

public interface IWeakSpotWidget : IDisposable
{
    void PlayOpen();

    void UpdateWidget(Vector3 targetPos, Camera currentCam, float heat, bool forcedInvisible);

    void PlayClose();

    void SetActive(bool val);
}

public interface IWeakSpotContainerWindow : IExtendedWindow
{
    IWeakSpotWidget CreateWeakSpot();
}

public interface IDeathMarkerWidget : IDisposable
{
    void Play(Vector3 position, bool isAlly, Camera currentCam);
}

public interface IDeathMarkerWindow : IExtendedWindow
{
    IDeathMarkerWidget Create();
}

public enum CapturePointColor
{
    Ally = 0,
    Enemy = 1,
    Neutral = 2,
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

public interface IMovingPointsContainerWindow : IExtendedWindow
{
    /// <summary>No success while the marker's template is still loading.</summary>
    IMovingPointWidget? CreateMovingPoint(char litera, out bool success);

    void SetActive(bool isActive);

    void ShowTutorial(TutorialFlagType flagType);

    void HideAllTutorialFlags();
}

public enum MovingPointerType
{
    None = 0,
    PlayerMark = 1,
    EnemyMark = 2,
    Enemy = 3,
}

public interface IMovingPointerWidget
{
    void SetActive(bool active);

    void UpdatePosition(Vector3 targetPosition, Camera battleCamera);
}

/// <summary>Points from the edge of the screen at a target that the camera does not see.</summary>
public readonly record struct MovingPointer(IMovingPointerWidget? Widget, MovingPointerType Type, Camera? Camera)
{
    public static MovingPointer Empty => default;

    public bool IsEmpty => Type == MovingPointerType.None;

    public void Show(Vector3 targetPosition)
    {
        if (Widget is null || Camera is null) return;
        var place = Camera.WorldToViewport(targetPosition);
        var isSeen = place is { X: > 0 and < 1, Y: > 0 and < 1, Z: > 0 };
        Widget.SetActive(!isSeen);
        if (!isSeen) Widget.UpdatePosition(targetPosition, Camera);
    }

    public void Hide() => Widget?.SetActive(false);
}

public interface IMovingPointersWindow : IExtendedWindow
{
    MovingPointer CreatePointer(MovingPointerType type);

    void ReturnPointer(MovingPointer pointer);
}

/// <summary>Marks what a tutorial hint is about.</summary>
public interface ITargetTutorialFlagWidget : IDisposable
{
    float Height { get; set; }

    void UpdateWidget(Vector3 playerPos, Vector3 selfPlayerPos, Camera currentCam, bool pivotInCenter);

    void SetActive(bool active);
}

/// <summary>The hints of the first battles.</summary>
public interface IBattleTutorialWindow : IExtendedWindow
{
    UIMessage SkipAll { get; }

    UIMessage Skip { get; }

    UIMessage TutorialSwitch { get; }

    ITargetTutorialFlagWidget TowerWeakSpotTargetFlag { get; }

    /// <summary>After so many skips the whole tutorial is skipped.</summary>
    int SkipFlagCount { get; set; }

    void Init(bool firstBattle);

    void ShowFlag(TutorialFlagType flagType);

    void HideAll(bool isCompleted);

    void Refresh(ITargetTutorialFlagWidget widget, int tharnType);

    ITargetTutorialFlagWidget CreateTargetEnemyFlag();

    void NeutralPointSetPosition(Vector3 position, Camera currentCam, bool active);

    void LavaFlagSetPosition(Vector3 position, Camera currentCam, bool active);

    /// <param name="open">The abilities that the creature has, as the player's input names them.</param>
    void SetAbilityKeys(BitMask open);

    void SwitchTutorial(bool tutorialEnabled);
}

/// <summary>Counts down to an early end of the match.</summary>
public interface IMatchEndNotifyPopup : IExtendedWindow
{
    void SetData(int timeToEnd, bool isEnemyInactive);
}

public interface IMatchResultWindow : IExtendedWindow
{
    bool SkipClick { get; }

    void Initialize(GameState gameState, uint clientId);
}

public interface ILeaveMatchPopup : IExtendedWindow
{
    UIMessage Close { get; }

    UIMessage Leave { get; }

    void SetData(bool eliminated);
}
