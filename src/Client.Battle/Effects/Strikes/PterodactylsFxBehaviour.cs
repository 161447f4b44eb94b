/*
 * Runs one air strike on a clock of its own, with rays, bombs and explosions borrowed from a pool.
 * Init must come before Spawn, which lays out the strip, starts the clock and takes the rays. Each
 * UpdateFx then works out the time since the last call and moves rays, flock, bombs and explosions
 * by it. The three lists hold what is borrowed at the moment, and Stop returns it all, so it has
 * to run before the instance is spawned again.
 */
using System.Numerics;
using Engine;
using Engine.Physics;
using Tharn.Sim.Physics;

namespace Client.Battle;

/// <summary>
/// A strike from the air on a strip of ground: rays sweep apart from its middle line to mark it, then waves of bombs fall from one end to
/// the other.
/// </summary>
public sealed class PterodactylsFxBehaviour : AbilityFxBehavior
{
    /// <summary>
    /// The order matters: UpdateLasers reads a ray's pair and side from its index. Line is null if
    /// the prefab has no LineRenderer, but the object is kept so that it can be returned.
    /// </summary>
    private readonly List<(TimedDisposeFxBehavior Object, LineRenderer? Line)> _laserRays = new(100);
    private readonly List<TimedDisposeFxBehavior> _bombs = new(100);
    private readonly List<(TimedDisposeFxBehavior Object, float TimeLeft)> _explosions = new(100);
    private IFxPool _pool = null!;
    private Vector3 _spawnPosition;
    private Vector3 _spawnDirection;
    private Vector3 _sideDirection;
    private float _zoneLength;
    private bool _isFriendly;
    private float _startTime;
    /// <summary>
    /// Seconds from Spawn to the latest UpdateFx.
    /// </summary>
    private float _currTime;
    private float _chargeTime;
    private float _castTime;
    /// <summary>
    /// Seconds left until the next wave. It starts as the charge time and is then refilled with the
    /// interval.
    /// </summary>
    private float _bombDropTimeout;
    private float _bombSpawnInterval;
    /// <summary>
    /// Counts the waves already dropped, and so also names the segment of the strip that the next
    /// one hits.
    /// </summary>
    private int _bombSpawnIndex;

    [Authored]
    private TimedDisposeFxBehavior? _laserPrefab = null;

    [Authored]
    private TimedDisposeFxBehavior? _bombPrefab = null;

    [Authored]
    private TimedDisposeFxBehavior? _explosionPrefab = null;

    /// <summary>Flies along the strip, over where the bombs fall.</summary>
    [Authored]
    private SceneObject? _flock = null;

    /// <summary>Parts of the flock in the colour of the rays.</summary>
    [Authored]
    private Renderer[] _flockMarks = [];

    [Authored]
    private float _zoneWidth = 40;

    /// <summary>Pairs of rays along the strip.</summary>
    [Authored]
    private int _numLasers = 7;

    /// <summary>
    /// Seconds that the rays take to move apart; after that they go back to the pool.
    /// </summary>
    [Authored]
    private float _moveLasersTime = 1;

    [Authored]
    private float _laserTopOffset = 100;

    /// <summary>
    /// Like the top offset, counted from the height of the strip, so a negative value lets the ray
    /// reach below the ground line.
    /// </summary>
    [Authored]
    private float _laserBottomOffset = -100;

    [Authored]
    private Curve _moveLasersCurve = Curve.Linear;

    [Authored]
    private Gradient _laserFriendlyColor = Gradient.Constant(Color.White);

    [Authored]
    private Gradient _laserEnemyColor = Gradient.Constant(Color.White);

    [Authored]
    private int _bombsPerDrop = 10;

    [Authored]
    private float _bombSpawnAltitude = 100;

    [Authored]
    private float _bombSpawnRandomizeAltitude = 20;

    /// <summary>Metres a second.</summary>
    [Authored]
    private float _bombDropSpeed = 25;

    /// <summary>Waves.</summary>
    [Authored]
    private int _numBombDrops = 4;

    [Authored]
    private float _explosionLifeTime = 2;

    /// <summary>
    /// A bit mask of layers. Bombs fall through whatever lies on a layer that is not in it.
    /// </summary>
    [Authored]
    private int _bombCollisionMask = 1 << LayerIds.Geometry;

    /// <summary>What one strike takes from the pool at most.</summary>
    public (FxBehavior? Prefab, int Count)[] Parts =>
        [(_laserPrefab, _numLasers * 2), (_bombPrefab, _numBombDrops * _bombsPerDrop), (_explosionPrefab, _numBombDrops * _bombsPerDrop)];

    /// <summary>Over the sweep.</summary>
    private Gradient RayColors => _isFriendly ? _laserFriendlyColor : _laserEnemyColor;

    public void Init(IFxPool pool) => _pool = pool;

    /// <param name="friendly">Decides the colour of the rays.</param>
    /// <param name="from">Where the strip begins.</param>
    /// <param name="to">Where it ends.</param>
    /// <param name="chargeTime">Seconds until the first wave.</param>
    /// <param name="castTime">Seconds from the first wave to the last.</param>
    /// <param name="now">The match's time in seconds.</param>
    public void Spawn(bool friendly, Vector3 from, Vector3 to, float chargeTime, float castTime, float now)
    {
        (_isFriendly, _spawnPosition, _startTime, _currTime) = (friendly, from, now, 0);
        _spawnDirection = Vectors.Normalize(to - from);
        // Level and at right angles to the strip: for a strip along +X this is +Z. It has length 1
        // only if both ends are equally high, and the widths below rely on that.
        _sideDirection = Vector3.Cross(_spawnDirection, Vector3.UnitY);
        _zoneLength = Vector3.Distance(from, to);
        (_bombSpawnIndex, _bombDropTimeout, _bombSpawnInterval) = (0, chargeTime, castTime / Math.Max(_numBombDrops - 1, 1));
        (_chargeTime, _castTime) = (chargeTime, castTime);
        foreach (var mark in _flockMarks) mark.Tint(RayColors.Evaluate(0));
        // Places the flock for time 0 before it is switched on.
        UpdateFlock();
        // Without rays the strike still goes on, since bombs and flock do not depend on them.
        if (_laserPrefab is null) return;
        for (var ray = 0; ray < _numLasers * 2; ray++)
        {
            var laser = _pool.Get(_laserPrefab);
            laser.SceneObject.Active = true;
            _laserRays.Add((laser, laser.GetComponent<LineRenderer>()));
        }

        // Pooled lines may still hold the points of an earlier strike, so they are set before the
        // first UpdateFx.
        UpdateLasers();
    }

    public void UpdateFx(float time, ITharnWorld world)
    {
        // Time since the last call, not since the start: started at 100 with 2 seconds counted, a
        // call at 102.5 gives 0.5.
        var seconds = time - _startTime - _currTime;
        _currTime += seconds;
        UpdateLasers();
        UpdateFlock();
        // New bombs are added before the bombs move, so they already fall in this call. Explosions
        // come last and so age from the call that makes them.
        SpawnBombs(seconds);
        UpdateBombs(seconds, world);
        UpdateExplosions(seconds);
    }

    /// <summary>Only its sound: the strike itself has a view of its own.</summary>
    public override void Play() => GetComponent<SoundOnFxPlay>()?.PlayAudio();

    /// <summary>
    /// Everything borrowed goes back and the lists are emptied; otherwise a later strike with this
    /// instance would move and return objects that it no longer owns.
    /// </summary>
    public override void Stop()
    {
        ReturnLasers();
        if (_flock is not null) _flock.Active = false;
        foreach (var bomb in _bombs) _pool.Return(bomb);
        foreach (var (explosion, _) in _explosions) _pool.Return(explosion);
        _bombs.Clear();
        _explosions.Clear();
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        foreach (var mark in _flockMarks) mark.Tint(Color.White);
    }

    private void UpdateFlock()
    {
        if (_flock is null) return;
        // Timed to reach the start with the first wave and the end with the last. With a length of
        // 100, a charge of 2 and a cast of 4 seconds it is at -50 at first, at 0 after 2 seconds
        // and at 100 after 6, and then flies on. Without a cast time it stays at the start.
        var along = _castTime > 0 ? _zoneLength * (_currTime - _chargeTime) / _castTime : 0;
        _flock.Transform.SetPositionAndRotation(_spawnPosition + (_spawnDirection * along), Rotations.Look(_spawnDirection));
        _flock.Active = true;
    }

    private void UpdateLasers()
    {
        if (_laserRays.Count == 0) return;
        var share = _currTime / _moveLasersTime;
        if (share > 1)
        {
            ReturnLasers();
            return;
        }

        // From here on the share is the curve's value, which drives both the distance and the
        // colour.
        share = _moveLasersCurve.Evaluate(share);
        for (var ray = 0; ray < _laserRays.Count; ray++)
        {
            if (_laserRays[ray].Line is not { } line) continue;
            // The whole-number division puts rays 4 and 5 both in pair 2; with 7 pairs on 60
            // metres that is 20 metres along. Max keeps a single pair from dividing by zero.
            var along = _zoneLength * (ray / 2) / Math.Max(_numLasers - 1, 1);
            // Odd rays go to one side and even ones to the other: half way through a width of 40
            // they stand at +10 and -10.
            var aside = share * _zoneWidth / 2 * (ray % 2 == 1 ? 1 : -1);
            var at = _spawnPosition + (_spawnDirection * along) + (_sideDirection * aside);
            line.Points.Clear();
            line.Points.Add(at + new Vector3(0, _laserTopOffset, 0));
            line.Points.Add(at + new Vector3(0, _laserBottomOffset, 0));
            line.Tint(RayColors.Evaluate(share));
        }
    }

    private void ReturnLasers()
    {
        foreach (var (laser, _) in _laserRays) _pool.Return(laser);
        _laserRays.Clear();
    }

    private void SpawnBombs(float seconds)
    {
        // Also keeps a wave count of zero from reaching the division below.
        if (_bombSpawnIndex >= _numBombDrops || _bombPrefab is null) return;
        _bombDropTimeout -= seconds;
        // At most one wave falls in a call, however long the frame was.
        if (_bombDropTimeout > 0) return;
        var (random, segment) = (Runtime.Random, _zoneLength / _numBombDrops);
        for (var number = 0; number < _bombsPerDrop; number++)
        {
            var altitude = _bombSpawnAltitude + (_bombSpawnRandomizeAltitude * Spread());
            var aside = _zoneWidth * 0.5f * Spread();
            // Each wave scatters over its own segment: with 4 waves on 100 metres, wave 1 lands
            // between 25 and 50.
            var along = segment * (_bombSpawnIndex + random.NextSingle());
            var bomb = Place(_bombPrefab,
                _spawnPosition + (_spawnDirection * along) + (_sideDirection * aside) + new Vector3(0, altitude, 0));
            _bombs.Add(bomb);
        }

        _bombSpawnIndex++;
        _bombDropTimeout = _bombSpawnInterval;

        // From -1 up to, but not including, 1.
        float Spread() => (random.NextSingle() * 2) - 1;
    }

    private void UpdateBombs(float seconds, ITharnWorld world)
    {
        var fall = seconds * _bombDropSpeed;
        for (var index = 0; index < _bombs.Count;)
        {
            var bomb = _bombs[index];
            var from = bomb.Transform.Position;
            // The ray is just as long as this step, so a fast bomb cannot skip the ground between
            // two frames. A bomb that meets nothing falls until Stop.
            if (fall <= 0 || !world.Raycast(from, -Vector3.UnitY, out RayHit hit, fall, _bombCollisionMask))
            {
                bomb.Transform.Position = from - new Vector3(0, fall, 0);
                index++;
                continue;
            }

            if (_explosionPrefab is not null) _explosions.Add((Place(_explosionPrefab, hit.Point), _explosionLifeTime));
            _pool.Return(bomb);
            // The last bomb fills the gap, and the index stays so that this one is looked at next.
            _bombs[index] = _bombs[^1];
            _bombs.RemoveAt(_bombs.Count - 1);
        }
    }

    private void UpdateExplosions(float seconds)
    {
        // Runs backwards, so the entry moved into a gap has already been aged in this call and
        // does not lose time twice.
        for (var index = _explosions.Count - 1; index >= 0; index--)
        {
            var (explosion, left) = _explosions[index];
            _explosions[index] = (explosion, left - seconds);
            if (left > seconds) continue;
            _pool.Return(explosion);
            _explosions[index] = _explosions[^1];
            _explosions.RemoveAt(_explosions.Count - 1);
        }
    }

    /// <summary>
    /// Sets the place before switching the object on. The caller must keep the result in a list, or
    /// Stop cannot return it.
    /// </summary>
    private TimedDisposeFxBehavior Place(TimedDisposeFxBehavior prefab, Vector3 position)
    {
        var instance = _pool.Get(prefab);
        instance.Transform.SetPositionAndRotation(position, Rotations.Look(_spawnDirection));
        instance.SceneObject.Active = true;
        return instance;
    }
}
