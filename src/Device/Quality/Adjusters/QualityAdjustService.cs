using Engine;

namespace VX.QualityManager;

/// <summary>
/// Asks its adjusters every so many frames; the first that changes something ends the round. For projects that want rules of their own in
/// place of one for whole presets.
/// </summary>
public sealed class QualityAdjustService : Component
{
    private readonly List<QualityAdjuster> _qualityAdjusters = [];

    public int FramesPeriod { get; set; } = 60;

    /// <summary>Null for a service that rests.</summary>
    public QualityManager? QualityManager { get; set; }

    public IReadOnlyList<QualityAdjuster> QualityAdjusters => _qualityAdjusters;

    public bool Paused { get; set; }

    public void Initialize(QualityManager qualityManager, params IEnumerable<QualityAdjuster> qualityAdjusters)
    {
        ArgumentNullException.ThrowIfNull(qualityManager);
        ArgumentNullException.ThrowIfNull(qualityAdjusters);
        QualityManager = qualityManager;
        _qualityAdjusters.Clear();
        _qualityAdjusters.AddRange(qualityAdjusters);
    }

    public void AddQualityAdjuster(QualityAdjuster qualityAdjuster) => _qualityAdjusters.Add(qualityAdjuster);

    public void AddQualityAdjuster(QualityChanger qualityChanger, params IReadOnlyList<ICondition> conditions) =>
        AddQualityAdjuster(new QualityAdjuster(qualityChanger, conditions));

    protected override void OnUpdate()
    {
        if (QualityManager is null || Paused || Clock.Frame % FramesPeriod != 0) return;
        foreach (var adjuster in _qualityAdjusters)
        {
            if (adjuster.TryAdjustQuality()) return;
        }
    }
}
