using System.Numerics;
using Client.Creatures;
using Client.Effects;
using Engine;

namespace Client.Battle;

/// <summary>
/// Marks in the air that tell the sides apart by shape as well as by colour: rings over the player's own, triangles over the others.
/// Collect them anew in each frame.
/// </summary>
public sealed class SideMarks : IDisposable
{
    private const int MostMarks = 32;

    private readonly SceneObject _root = new("SideMarks");
    private readonly Board _own;
    private readonly Board _others;

    public SideMarks()
    {
        _root.KeepAcrossScenes();
        (_own, _others) = (new Board(_root, Stamp.Circle, 0), new Board(_root, Stamp.Triangle, 180));
    }

    public void Begin() => _own.Count = _others.Count = 0;

    /// <param name="at">Its middle.</param>
    /// <param name="size">Across, in metres.</param>
    /// <param name="isOwn">The player's side.</param>
    /// <param name="eye">Whose picture it is made for.</param>
    public void Add(Vector3 at, float size, bool isOwn, Vector3 eye)
    {
        var board = isOwn ? _own : _others;
        // The dark backing lies behind, so that the mark reads on sky and sand.
        board.Add(at, size * 1.28f, new Color(0.03f, 0.03f, 0.05f, 0.6f));
        board.Add(at + (Vectors.Normalize(eye - at) * 0.1f), size, SideColors.Light(isOwn));
    }

    public void End()
    {
        _own.Show();
        _others.Show();
    }

    public void Dispose() => _root.DestroyNow();

    private sealed class Board
    {
        private readonly ParticleSystem _system;
        private readonly Particle[] _particles = new Particle[MostMarks * 2];
        private readonly float _turn;

        public Board(SceneObject root, Stamp stamp, float turn)
        {
            _turn = turn;
            _system = new SceneObject(stamp.ToString(), root.Transform).AddComponent<ParticleSystem>();
            _system.Stop();
            (_system.RateOverTime, _system.UsesWorldSpace, _system.MaxParticles) = (0, true, _particles.Length);
            _system.Reserve(_particles.Length);
            (_system.SharedMaterial, _system.SortingOrder) = (SharedLook.CreateStamp(stamp, 0), 1);
        }

        public int Count { get; set; }

        public void Add(Vector3 at, float size, Color color)
        {
            if (Count >= _particles.Length) return;
            _particles[Count++] = new Particle
            {
                Position = at, StartSize = size, StartColor = color, Rotation = _turn, RemainingLifetime = 1, StartLifetime = 2,
            };
        }

        public void Show() => _system.SetParticles(_particles.AsSpan(0, Count));
    }
}
