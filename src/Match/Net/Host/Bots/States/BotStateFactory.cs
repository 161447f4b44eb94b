using Tharn.Sim;
using Tharn.Sim.Physics;

namespace Tharn.Net.Bots.States;

/// <summary>
/// Gives a bot its next state, as new. A bot is in one state at a time, so one object of each kind serves it for the whole match.
/// </summary>
public sealed class BotStateFactory
{
    private readonly IdleState _idle;
    private readonly NewDecisionState _newDecision;
    private readonly TharnSelectState _tharnSelect;
    private readonly GoToCapturePointState _goToCapturePoint;
    private readonly WaitPointCapturedState _waitPointCaptured;
    private readonly GoToPatrolPoint _goToPatrolPoint;
    private readonly RandomMovementOnPatrolPoint _randomMovementOnPatrolPoint;
    private readonly AttackEnemyState _attackEnemy;
    private readonly RandomInputState _randomInput;
    private readonly EndGameState _endGame;
    private readonly DeadState _dead;

    public BotStateFactory(BotContext bot)
    {
        Bot = bot;
        _idle = new IdleState(this);
        _newDecision = new NewDecisionState(this);
        _tharnSelect = new TharnSelectState(this);
        _goToCapturePoint = new GoToCapturePointState(this);
        _waitPointCaptured = new WaitPointCapturedState(this);
        _goToPatrolPoint = new GoToPatrolPoint(this);
        _randomMovementOnPatrolPoint = new RandomMovementOnPatrolPoint(this);
        _attackEnemy = new AttackEnemyState(this);
        _randomInput = new RandomInputState(this);
        _endGame = new EndGameState(this);
        _dead = new DeadState(this);
    }

    public BotContext Bot { get; }

    public IBotState CreateIdleState() => _idle.Begin();

    public IBotState CreateNewDecisionState(GameState state) => _newDecision.Begin(state);

    public IBotState CreateTharnSelectState() => _tharnSelect.Begin();

    public IBotState CreateGoToCapturePointState() => _goToCapturePoint.Begin();

    public IBotState CreateWaitPointCapturedState(uint pointEntityId) => _waitPointCaptured.Begin(pointEntityId);

    public IBotState CreateGoToPatrolPointState() => _goToPatrolPoint.Begin();

    public IBotState CreateRandomMovementOnPatrolPointState(IBotPatrolPoint patrolPoint, GameState state) =>
        _randomMovementOnPatrolPoint.Begin(patrolPoint, state);

    public IBotState CreateAttackEnemyState(bool attackOnlyPlayer) => _attackEnemy.Begin(attackOnlyPlayer);

    public IBotState CreateRandomInputState() => _randomInput.Begin();

    public IBotState CreateEndGameState() => _endGame.Begin();

    public IBotState CreateDeadState() => _dead.Begin();
}
