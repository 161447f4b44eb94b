namespace Tharn.Sim;

/// <summary>The latest states of a match by tick.</summary>
public interface IGameStateHistory
{
    /// <summary>The version of the rule book that all states refer to.</summary>
    uint RuleBookVersion { get; }

    int LastTick { get; }

    /// <summary>The oldest tick that may still be held.</summary>
    int MinLeftElementIndex { get; }

    int Size { get; }

    /// <summary>The state in the tick's slot, whatever tick it is of.</summary>
    GameState Get(int tick);

    /// <summary>The state of exactly this tick.</summary>
    GameState? GetValidState(int tick);

    GameState GetLastState();

    GameState? FindNextValidState(int tick);

    GameState? FindPreviousValidState(int tick);

    void PutWithCopy(GameState state);

    /// <summary>Notes that the slot's state was written in place and is of this tick now.</summary>
    void MarkStateOverwritten(int tick);

    /// <summary>Time goes on from this tick.</summary>
    void ForgetAfter(int tick);

    void UpdateRulebook(Common.RuleBook.TableSet rules);

    void Clear();
}
