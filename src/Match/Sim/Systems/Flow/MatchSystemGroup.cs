namespace Tharn.Sim.Systems;

/// <summary>The match's own state, moved on once this tick's kills and scores are known.</summary>
public sealed class MatchSystemGroup : ExecutableSystemGroup
{
    public MatchSystemGroup(MatchMode mode) : base("MatchSystemGroup")
    {
        Add(new CommonMatchSystem());
        Add(new ScoreMatchSystem());
        if (mode == MatchMode.Elimination)
        {
            Add(new EliminationMatchSystem());
            Add(new EndMatchByInactivitySystem());
        }

        Add(new MatchMetricsSystem());
    }
}
