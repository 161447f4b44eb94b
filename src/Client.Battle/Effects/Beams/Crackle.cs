using System.Numerics;
using Engine;

namespace Client.Battle;

/// <summary>Makes lightning of the straight line beside it.</summary>
public sealed class Crackle : Component
{
    private const int Pieces = 14;
    private const int MostCorners = ElectricArcBehaviour.MostHits + 1;

    private readonly List<Vector3> _corners = new(MostCorners);
    private LineRenderer? _line;
    private double _nextTime;
    private int _made;

    /// <summary>Metres by which it leaves the line.</summary>
    public float Spread = 0.3f;

    protected override void OnCreated()
    {
        _line = GetComponent<LineRenderer>();
        _line?.Points.EnsureCapacity(MostCorners * Pieces);
    }

    protected override void OnLateUpdate()
    {
        if (_line is null || _line.Points.Count < 2) return;
        if (_line.Points.Count != _made)
        {
            // Somebody has drawn a new line.
            _corners.Clear();
            _corners.AddRange(_line.Points);
        }
        else if (Clock.Time < _nextTime)
        {
            return;
        }

        _nextTime = Clock.Time + 0.035;
        var scale = _line.UsesWorldSpace ? 1 : MathF.Max(Transform.WorldScale.X, 0.0001f);
        var random = Runtime.Random;
        _line.Points.Clear();
        _line.Points.Add(_corners[0]);
        for (var corner = 1; corner < _corners.Count; corner++)
        {
            var (from, to) = (_corners[corner - 1], _corners[corner]);
            var side = Vectors.AnyPerpendicular(to - from);
            var up = Vector3.Cross(Vectors.Normalize(to - from), side);
            for (var piece = 1; piece < Pieces; piece++)
            {
                var away = (side * (random.NextSingle() - 0.5f)) + (up * (random.NextSingle() - 0.5f));
                _line.Points.Add(Vector3.Lerp(from, to, piece / (float)Pieces) + (away * (2 * Spread / scale)));
            }

            _line.Points.Add(to);
        }

        _made = _line.Points.Count;
    }
}
