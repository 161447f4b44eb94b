/*
 * Drives a match client through a list of steps read from JSON. Each call of Play empties the set
 * of held keys, lets the current step refill it and set a mouse movement, then hands both to the
 * input. A key therefore stays down only while a step asks for it again in each call. Steps
 * advance only while the client is fighting, and after the last one the list begins again. Load
 * only parses: an unknown action, key or tower throws when its step is played.
 */
using System.Numerics;
using System.Text.Json;
using Engine;
using Engine.Navigation;
using Tharn.Common;
using Tharn.Sim;
using Tharn.Sim.Physics;

namespace Tharnfall.Play;

/// <summary>
/// Plays by pressing keys and moving the mouse as a person would, step by step from a file under content/scripts:
/// <c>{ "do": "walk", "tower": "B" }</c>, <c>{ "do": "fight", "seconds": 20 }</c>, <c>{ "do": "press", "key": "Tab", "seconds": 2 }</c>.
/// </summary>
public sealed class PlayerScript
{
    private const float PixelsPerDegree = 8;
    private const float NearTower = 9;
    /// <summary>
    /// Wider than NearTower, so that a fight may drift up to 28 units away before he is sent back,
    /// while a walk goes on until he is within 9.
    /// </summary>
    private const float FarFromTower = 28;
    private static readonly JsonSerializerOptions Layout =
        new() { PropertyNameCaseInsensitive = true, ReadCommentHandling = JsonCommentHandling.Skip, AllowTrailingCommas = true };

    private readonly ScriptStep[] _steps;
    private readonly NavigationPath _path = new();
    private readonly HashSet<Key> _held = [];
    private Vector2 _mouse;
    private int _current;
    /// <summary>
    /// When the current step's time is up, in unscaled seconds. Negative while the step has not
    /// begun.
    /// </summary>
    private double _until = -1;
    private double _nextChoice;

    private PlayerScript(ScriptStep[] steps) => _steps = steps;

    private sealed record ScriptStep(string Do, string Tower = "", string Key = "", float Seconds = 1);

    public static PlayerScript Load(string name)
    {
        // GetFileName drops any folders from the name, so only files directly in scripts are
        // found.
        var file = Path.Combine(FolderSource.FindAbove("content").Folder, "scripts", Path.GetFileName(name) + ".json");
        if (!File.Exists(file)) throw new Commands.UsageException($"There is no script \"{name}\".");
        return new PlayerScript(JsonSerializer.Deserialize<ScriptStep[]>(File.ReadAllText(file), Layout)!);
    }

    public void Play(PlayedClient match, InputState input, FrameClock clock)
    {
        _held.Clear();
        if (match.IsFighting) Act(match, clock);
        else if (match.IsChoosing && clock.UnscaledTime > _nextChoice)
        {
            // Whoever comes at no price is marked already.
            _held.Add(Key.Space);
            // The next call clears the set, so Space is let go and comes down again after a second
            // at the earliest. Without the pause it would simply stay down.
            _nextChoice = clock.UnscaledTime + 1;
        }
        else match.Continue();

        // Keys outside the set are written too: this is what releases them.
        for (var key = Key.None + 1; key < Key.Count; key++) input.SetKey(key, _held.Contains(key));
        input.MoveMouse(input.MousePosition, _mouse);
        // Otherwise the view would go on turning in frames where no step calls Turn.
        _mouse = default;
    }

    private void Act(PlayedClient match, FrameClock clock)
    {
        var step = _steps[_current % _steps.Length];
        if (_until < 0) _until = clock.UnscaledTime + step.Seconds;
        var isDone = step.Do switch
        {
            "walk" => Walk(match, step.Tower),
            "fight" => FightNear(match, step.Tower),
            "press" => Press(Enum.Parse<Key>(step.Key)),
            _ => throw new InvalidDataException($"A script can't \"{step.Do}\"."),
        };
        // A walk ends by its own result alone and ignores Seconds. The other actions return false
        // and end by the clock: a press of 2 seconds begun at 10 ends in the first frame at 12 or
        // later.
        if (!isDone && (step.Do == "walk" || clock.UnscaledTime < _until)) return;
        _current++;
        _until = -1;
    }

    /// <summary>Never ends by itself. Whoever was led away comes back, and who sees nobody waits at the tower.</summary>
    private bool FightNear(PlayedClient match, string tower)
    {
        // Without a tower he counts as near wherever he is, and Walk then leaves him standing.
        var isNear = tower.Length == 0 || Vectors.HorizontalDistanceSquared(FindTower(match, tower), Position(match)) < FarFromTower * FarFromTower;
        if (!isNear || !Fight(match)) Walk(match, tower);
        return false;
    }

    private bool Press(Key key)
    {
        _held.Add(key);
        return false;
    }

    /// <summary>
    /// True means that there is nothing left to walk, which is not always an arrival.
    /// </summary>
    private bool Walk(PlayedClient match, string tower)
    {
        if (tower.Length == 0) return true;
        var (goal, own) = (FindTower(match, tower), Position(match));
        if (Vectors.HorizontalDistanceSquared(goal, own) < NearTower * NearTower) return true;
        var ways = MapNavigation.GetWorld(match.MapTemplate);
        const int mask = NavigationAreas.Large;
        // A place off the walkable ground, or one without a path, ends the walk, so that the
        // script goes on instead of hanging here.
        if (!ways.SamplePosition(own, 20, mask, out var start) || !ways.SamplePosition(goal, 20, mask, out var end)) return true;
        if (!ways.CalculatePath(start, end, mask, _path)) return true;
        // The 9 is a square: corners within 3 units are passed over, or he would turn towards a
        // point at his feet.
        var next = _path.Corners.Find(corner => Vectors.HorizontalDistanceSquared(corner, own) > 9);
        Turn(match, next - own);
        _held.Add(Key.W);
        return false;
    }

    /// <summary>Turns to the nearest enemy in sight, fires, and keeps moving sideways.</summary>
    private bool Fight(PlayedClient match)
    {
        var (model, own) = (match.Model!, Position(match));
        var world = model.GameState.WorldState;
        var nearest = Vector3.Zero;
        var best = float.MaxValue;
        foreach (var id in world.Avatar.Ids)
        {
            // The team test also rules out the player himself.
            if (world.CTransform[id] is not { } place || world.TeamRef[id]!.TeamId == world.TeamRef[model.ClientId]!.TeamId) continue;
            var distance = Vector3.DistanceSquared(place.Position, own);
            // Distance comes first, so that sight is tested only for avatars nearer than the best
            // so far.
            if (distance >= best || match.Physics.IsTargetObscured(own + 3 * Vector3.UnitY, place.Position + 2 * Vector3.UnitY, 1 << LayerIds.Geometry)) continue;
            (best, nearest) = (distance, place.Position);
        }

        if (best == float.MaxValue) return false;
        Turn(match, nearest + 1.5f * Vector3.UnitY - (own + 3 * Vector3.UnitY));
        _held.Add(Key.MouseLeft);
        // Side and jump follow from the match time, so nothing has to be remembered between
        // frames.
        _held.Add(model.GameState.Time / 40 % 2 == 0 ? Key.A : Key.D);
        if (model.GameState.Time % 100 == 0) _held.Add(Key.Space);
        return true;
    }

    /// <summary>
    /// Turns at most 6 degrees sideways and 4 up or down per call. If 90 are missing, 6 * 8 = 48
    /// pixels go out now, and the rest is measured afresh next time.
    /// </summary>
    private void Turn(PlayedClient match, Vector3 way)
    {
        var wanted = Rotations.ToEuler(Rotations.Look(way));
        var now = Rotations.ToEuler(match.Camera!.CameraRotation);
        var yaw = Math.Clamp(Difference(now.Y, wanted.Y), -6, 6);
        var pitch = Math.Clamp(Difference(now.X, wanted.X), -4, 4);
        _mouse = new Vector2(yaw, -pitch) * PixelsPerDegree;
    }

    /// <summary>
    /// The short way round, from -180 to 180: 350 to 10 gives 20, not -340.
    /// </summary>
    private static float Difference(float from, float to) => MathF.IEEERemainder(to - from, 360);

    /// <summary>
    /// Needs a model and a transform. Its callers all run under Act, which Play enters only while
    /// IsFighting.
    /// </summary>
    private static Vector3 Position(PlayedClient match) => match.Model!.GameState.WorldState.CTransform[match.Model.ClientId]!.Position;

    private static Vector3 FindTower(PlayedClient match, string tag)
    {
        var state = match.Model!.GameState;
        foreach (var (id, tower) in state.WorldState.CaptureTower)
        {
            // The tag is a character code and case counts: 66 matches "B" but not "b".
            if (((char)state.RuleBook.CaptureTower[tower.RulebookId]!.Tag).ToString() == tag) return state.WorldState.CTransform[id]!.Position;
        }

        throw new InvalidDataException($"There is no tower \"{tag}\".");
    }
}
