using Engine;
using Tharn.Meta;
using Tharn.Sim.Systems;

namespace Tharn.Net.Bots;

/// <summary>How far beside its target a bot aims: far at first, then closing in, with a slip now and then.</summary>
public sealed class AccuracyController(SeededRandom random)
{
    private Vector2 _lastOffset;
    private int _lastFluctuationTick;
    private int _nextFluctuationTick;

    public Vector2 CurrentOffset { get; private set; }

    public void StartTargeting(int tick, BotBehaviourStrategy strategy) => Randomize(tick, strategy, strategy.OrtoOffsetInitial);

    public void UpdateInaccuracyTarget(int tick, BotBehaviourStrategy strategy)
    {
        if (tick >= _nextFluctuationTick)
        {
            Randomize(tick, strategy, random.Range(strategy.OrtoOffsetRandomizeMin, strategy.OrtoOffsetRandomizeMax));
            return;
        }

        var duration = TimeUtils.GetTimeInTicks(strategy.OrtoOffsetDecreaseTime);
        var share = duration == 0 ? 0 : Math.Clamp((float)(tick - _lastFluctuationTick) / duration, 0, 1);
        CurrentOffset = _lastOffset * (1 - share);
    }

    private void Randomize(int tick, BotBehaviourStrategy strategy, float magnitude)
    {
        _lastFluctuationTick = tick;
        CurrentOffset = _lastOffset = Vectors.Normalize(random.InDisc()) * magnitude;
        _nextFluctuationTick = tick + random.Range(
            TimeUtils.GetTimeInTicks(strategy.OrtoOffsetRandomizeIntervalMin),
            TimeUtils.GetTimeInTicks(strategy.OrtoOffsetRandomizeIntervalMax));
    }
}
