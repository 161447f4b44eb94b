using Session.Models;

namespace Client.Battle;

/// <summary>What the player is at in a match.</summary>
public enum BattleState
{
    Battle = 0,
    Pause = 1,
    TharnSelect = 2,
    SpawnPointSelect = 3,
    Death = 4,
    Result = 5,
    Disposing = 6,
    Disposed = 7,

    /// <summary>Part of <see cref="Death"/>; no state reports it.</summary>
    KillCam = 8,
}

/// <summary>One of the modes of a match. It looks at the model twice a frame: before its step to command, after it to show.</summary>
public interface IBattleState
{
    BattleState State { get; }

    /// <summary>The screen is empty: show what is needed.</summary>
    void OnEnter();

    void OnPreModelUpdate(IModelOperations modelOperations, IApplicationModel applicationModel);

    void OnPostModelUpdate(IApplicationModel applicationModel);

    void OnExit();
}

/// <summary>States hand over to the next one through this, at once.</summary>
public interface IBattleStateSetter
{
    void SetNewState(IBattleState state);
}

/// <summary>Makes a new state for each change.</summary>
public interface IBattleStateFactory
{
    IBattleState CreateTharnSelectingState();

    IBattleState CreateBattleState();

    /// <param name="previousState">Where the way back leads.</param>
    /// <param name="selectedTharnId">For a way back to the choice of a place.</param>
    IBattleState CreatePauseState(BattleState previousState, uint selectedTharnId);

    IBattleState CreateResultState();

    IBattleState CreateDeathState();

    IBattleState CreateDisposingState();

    /// <param name="selectedTharnId">The chosen member of the drop team.</param>
    IBattleState CreateChooseSpawnPointState(uint selectedTharnId);
}

public sealed class BattleStatesFactory(BattleStateArgs args) : IBattleStateFactory
{
    public IBattleState CreateTharnSelectingState() => new TharnSelectingState(args);

    public IBattleState CreateBattleState() => new MainBattleViewState(args);

    public IBattleState CreatePauseState(BattleState previousState, uint selectedTharnId) =>
        new PauseState(args, previousState, selectedTharnId);

    public IBattleState CreateResultState() => new ResultState(args);

    public IBattleState CreateDeathState() => new DeathState(args);

    public IBattleState CreateDisposingState() => new DisposingState(args);

    public IBattleState CreateChooseSpawnPointState(uint selectedTharnId) => new ChooseSpawnPointState(args, selectedTharnId);
}
