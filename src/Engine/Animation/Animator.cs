using System.Numerics;

namespace Engine;

/// <summary>
/// Plays the states of a controller, driven by named parameters. Without a controller it only keeps parameters, for a body that is
/// moved by code. Names are <see cref="NameId"/> numbers.
/// </summary>
public sealed class Animator : Component
{
    private readonly Dictionary<int, float> _values = new(8);
    private readonly Dictionary<int, AnimatorParameter> _parameters = [];
    private readonly Dictionary<AnimationTrack, Transform?> _targets = [];
    private AnimatorController? _controller;
    private AnimatorState? _state;
    private AnimatorState? _next;
    private float _time;
    private float _nextTime;
    private float _blend;
    private float _blendLength;

    public float Speed = 1;

    public bool UsesUnscaledTime;

    /// <summary>The model whose skeleton it moves.</summary>
    [NotAuthored]
    public Model? Avatar;

    [Authored]
    public AnimatorController? Controller
    {
        get => _controller;
        set
        {
            _controller = value;
            _parameters.Clear();
            _targets.Clear();
            _next = null;
            _state = value?.States.Count > 0 ? value.States[0] : null;
            _time = 0;
            foreach (var parameter in value?.Parameters ?? [])
            {
                _parameters[parameter.Id] = parameter;
                _values.TryAdd(parameter.Id, parameter.Default);
            }
        }
    }

    public IReadOnlyCollection<AnimatorParameter> Parameters => _parameters.Values;

    /// <summary>The current state's name id; 0 without one.</summary>
    public int CurrentState => _state?.Id ?? 0;

    /// <summary>How often the current state ran through; the fraction is the share of the present run.</summary>
    public float NormalizedTime => _time / LengthOf(_state);

    public float GetFloat(int id) => _values.GetValueOrDefault(id);

    public bool GetBool(int id) => _values.GetValueOrDefault(id) != 0;

    public void SetFloat(int id, float value) => _values[id] = value;

    public void SetInt(int id, int value) => _values[id] = value;

    public void SetBool(int id, bool value) => _values[id] = value ? 1 : 0;

    /// <summary>Stays on until a transition uses it up.</summary>
    public void SetTrigger(int id) => _values[id] = 1;

    public void ResetTrigger(int id) => _values[id] = 0;

    /// <summary>Jumps into a state, at a share of its length.</summary>
    public void Play(int stateId, float normalizedTime = 0)
    {
        if (FindState(stateId) is not { } state) return;
        _state = state;
        _time = normalizedTime * LengthOf(state);
        _next = null;
        Pose();
    }

    /// <summary>Moves time on by hand; otherwise every frame does it while the component is on.</summary>
    public void Advance(float seconds)
    {
        if (_controller is null || _state is null) return;
        _time = Run(_state, _time, seconds);
        if (_next is not null)
        {
            _nextTime = Run(_next, _nextTime, seconds);
            _blend += seconds;
            if (_blend >= _blendLength) (_state, _time, _next) = (_next, _nextTime, null);
        }
        else
        {
            BeginTransition();
        }

        Pose();
    }

    internal void Step() => Advance((UsesUnscaledTime ? Clock.UnscaledDeltaTime : Clock.DeltaTime) * Speed);

    protected override void OnEnabled() => Runtime.Animators.Add(this);

    protected override void OnDisabled() => Runtime.Animators.Remove(this);

    private static float LengthOf(AnimatorState? state) => Math.Max(state?.Clip?.Length ?? 1, 0.0001f);

    private AnimatorState? FindState(int id)
    {
        if (_controller is null) return null;
        foreach (var state in _controller.States)
        {
            if (state.Id == id) return state;
        }

        return null;
    }

    private float Run(AnimatorState state, float time, float seconds)
    {
        var after = time + (seconds * state.Speed);
        if (state.Clip is not { Events.Count: > 0 } clip) return after;
        foreach (var happening in clip.Events)
        {
            var at = happening.Time;
            // Its latest time before now, in a clip that repeats.
            if (clip.Loops && after > at) at += MathF.Floor((after - at) / clip.Length) * clip.Length;
            if (at >= time && at < after) Tell(happening.Method);
        }

        return after;
    }

    private void Tell(string method)
    {
        foreach (var component in SceneObject.Components)
        {
            if (component.GetType().GetMethod(method, Type.EmptyTypes) is not { } found) continue;
            new AuthoredCall { Target = component, Method = found.Name }.Invoke(null);
            return;
        }

        EngineLog.Error($"No component of \"{Name}\" has the method \"{method}\" that its animation calls.");
    }

    /// <summary>The first one whose conditions hold, if there is any.</summary>
    private void BeginTransition()
    {
        foreach (var way in _controller!.Transitions)
        {
            if ((way.From.Length > 0 && way.From != _state!.Name) || way.To == _state!.Name || NormalizedTime < way.ExitTime) continue;
            if (!Holds(way) || FindState(NameId.Of(way.To)) is not { } next) continue;
            foreach (var condition in way.Conditions)
            {
                var id = NameId.Of(condition.Parameter);
                if (_parameters.TryGetValue(id, out var parameter) && parameter.Kind == AnimatorParameterKind.Trigger) _values[id] = 0;
            }

            (_next, _nextTime, _blend, _blendLength) = (next, 0, 0, way.Duration);
            if (way.Duration <= 0) (_state, _time, _next) = (next, 0, null);
            return;
        }
    }

    private bool Holds(AnimatorTransition way)
    {
        foreach (var condition in way.Conditions)
        {
            var value = _values.GetValueOrDefault(NameId.Of(condition.Parameter));
            var holds = condition.Kind switch
            {
                ConditionKind.If => value != 0,
                ConditionKind.IfNot => value == 0,
                ConditionKind.Greater => value > condition.Value,
                ConditionKind.Less => value < condition.Value,
                _ => value == condition.Value,
            };
            if (!holds) return false;
        }

        return true;
    }

    private void Pose()
    {
        if (_state?.Clip is { } clip) Pose(clip, _time, 1);
        if (_next?.Clip is { } next) Pose(next, _nextTime, Math.Clamp(_blend / _blendLength, 0, 1));
    }

    private void Pose(AnimationClip clip, float time, float weight)
    {
        time = clip.Loops ? time % clip.Length : Math.Min(time, clip.Length);
        foreach (var track in clip.Tracks)
        {
            if (!_targets.TryGetValue(track, out var target))
                _targets[track] = target = track.Path.Length == 0 ? Transform : Transform.Find(track.Path);
            if (target.IsGone()) continue;
            switch (track.Property)
            {
                case AnimatedProperty.Position:
                    target.LocalPosition = Vector3.Lerp(target.LocalPosition, track.At(time, target.LocalPosition), weight);
                    break;
                case AnimatedProperty.Rotation:
                    var turned = Rotations.FromEuler(track.At(time, Vector3.Zero));
                    target.LocalRotation = weight >= 1 ? turned : Quaternion.Slerp(target.LocalRotation, turned, weight);
                    break;
                case AnimatedProperty.Scale:
                    target.LocalScale = Vector3.Lerp(target.LocalScale, track.At(time, target.LocalScale), weight);
                    break;
                case AnimatedProperty.Active:
                    if (weight >= 0.5f) target.SceneObject.Active = track.At(time, Vector3.One).X >= 0.5f;
                    break;
                default:
                    PoseOnCanvas(track, target, time, weight);
                    break;
            }
        }
    }

    private static void PoseOnCanvas(AnimationTrack track, Transform target, float time, float weight)
    {
        if (track.Property == AnimatedProperty.Alpha)
        {
            if (target.GetComponent<CanvasGroup>() is { } group)
                group.Alpha = float.Lerp(group.Alpha, track.At(time, Vector3.One).X, weight);
            else if (target.GetComponent<Graphic>() is { } graphic)
                graphic.Alpha = float.Lerp(graphic.Alpha, track.At(time, Vector3.One).X, weight);
        }
        else if (target is RectTransform rect)
        {
            var old = track.Property == AnimatedProperty.Size ? rect.SizeDelta : rect.AnchoredPosition;
            var now = track.At(time, new Vector3(old, 0));
            var blended = Vector2.Lerp(old, new Vector2(now.X, now.Y), weight);
            if (track.Property == AnimatedProperty.Size) rect.SizeDelta = blended;
            else rect.AnchoredPosition = blended;
        }
    }
}
