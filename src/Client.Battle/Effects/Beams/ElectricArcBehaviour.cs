using System.Numerics;
using Engine;

namespace Client.Battle;

/// <summary>Lightning through some points, with a hit at each but the first.</summary>
public sealed class ElectricArcBehaviour : FxBehavior
{
    /// <summary>A whole team; more are made where it leaps further.</summary>
    public const int MostHits = 6;

    private readonly List<SceneObject> _hits = new(MostHits);
    private List<LineRenderer> _lineRenderers = [];

    [Authored]
    private SceneObject? _hitFx = null;

    public void SetPositions(List<Vector3> positions)
    {
        foreach (var line in _lineRenderers)
        {
            line.Points.Clear();
            line.Points.AddRange(positions);
        }

        MakeHits(positions.Count - 1);
        for (var hit = 0; hit < _hits.Count; hit++)
        {
            if (hit + 1 < positions.Count) _hits[hit].Transform.Position = positions[hit + 1];
            _hits[hit].Active = hit + 1 < positions.Count;
        }
    }

    protected override void OnCreated()
    {
        _lineRenderers = SceneObject.GetComponentsInChildren<LineRenderer>(true);
        MakeHits(MostHits);
    }

    private void MakeHits(int count)
    {
        while (_hitFx is not null && _hits.Count < count)
        {
            _hits.Add(_hitFx.Instantiate(Transform));
            _hits[^1].Active = false;
        }
    }
}
