/*
 * Turns the settings of an effect into writes on a VfxRenderer. The base class keeps state and
 * progress, writes what all effects have in common and hands each call on to its inner instances;
 * derived classes call it first and then add clips, blending, markers or spawned objects.
 * VfxManager drives them, with SetState at each change and SetProgress while time passes. Neither
 * setter calls the other, so their order is up to the caller.
 */
using System.Collections;
using Engine;

namespace Client.Effects;

/// <summary>An effect on one model: a state, and a progress from 0 to 1.</summary>
public class VfxInstance
{
    private readonly VfxInstance[] _innerInstances;
    private readonly int _shaderPropertyId;

    public VfxInstance(VfxScriptableSettings settings)
    {
        ScriptableSettings = settings;
        // Inner instances are made here, down the whole tree, so settings must not contain
        // themselves.
        _innerInstances = Array.ConvertAll(settings.Instances, static inner => inner.CreateInstance());
        // -1 stands for no property, and SetProgress then writes no value.
        _shaderPropertyId = settings.ShaderProperty.Length == 0 ? -1 : NameId.Of(settings.ShaderProperty);
    }

    public VfxScriptableSettings ScriptableSettings { get; }

    /// <summary>
    /// May still be the old state after SetState, when VfxAnimationInstance puts the change off;
    /// VfxManager reads it back for that reason.
    /// </summary>
    public VfxState State { get; private set; }

    public float Progress { get; private set; }

    public virtual void SetState(VfxState state, VfxRenderer renderer)
    {
        State = state;
        var isOn = state != VfxState.Disabled;
        // Keyword and pass stay on through the fade out and go off only with Disabled.
        if (ScriptableSettings.ShaderKeyword is { Length: > 0 } keyword) renderer.SetKeyword(keyword, isOn);
        if (ScriptableSettings.ShaderPass is { Length: > 0 } pass) renderer.SetShaderPass(pass, isOn);
        if (state == VfxState.FadeIn && ScriptableSettings.OverrideMaterial is { } lender)
            renderer.CopyMaterialProperties(lender, ScriptableSettings.OverrideMaterialProps);
        // Inner effects come last, so what they write wins over the lent values.
        foreach (var inner in _innerInstances) inner.SetState(state, renderer);
    }

    public virtual void SetProgress(float progress, VfxRenderer renderer)
    {
        Progress = progress;
        if (_shaderPropertyId != -1) renderer.SetFloat(_shaderPropertyId, progress);
        foreach (var inner in _innerInstances) inner.SetProgress(progress, renderer);
    }
}

/// <summary>
/// Plays the clip that belongs to the current state, and delays a change of state while a clip that
/// can't be interrupted is running.
/// </summary>
public sealed class VfxAnimationInstance(VfxAnimation scriptable) : VfxInstance(scriptable)
{
    /// <summary>A little more than 1, so that the very end is the end and not the beginning.</summary>
    private const float Period = 1.001f;

    private VfxAnimationClip? _animation;
    /// <summary>
    /// The clip time reached last, from which the next events are counted.
    /// </summary>
    private float _lastProgress;

    /// <summary>Counts how often it was over: what still waits then is out of date.</summary>
    private int _ended;

    /// <summary>A clip runs that has to come to its end; while an effect fades out, its progress falls.</summary>
    private bool IsHeld => _animation is { CantBeInterrupted: true } && (State == VfxState.FadeOut ? Progress > 0 : Progress < 1);

    public override void SetState(VfxState state, VfxRenderer renderer)
    {
        // Nothing changes while held: state, clip and inner effects stay as they are until the
        // routine calls again.
        if (IsHeld)
        {
            Runtime.Current.Routines.Start(SetStateLater(state, renderer), renderer);
            return;
        }

        // Say a fade out waits, and VfxManager ends the effect: it sets the progress to 1, which
        // lifts the hold, and Disabled goes through at once. The count goes from 0 to 1, and the
        // waiting fade out, which remembers 0, is dropped.
        if (state == VfxState.Disabled) _ended++;
        base.SetState(state, renderer);
        // Without a PlayAnim the fade-in clip stays, so that progress 1 holds the model at its
        // last values.
        _animation = state switch
        {
            VfxState.FadeIn => scriptable.FadeInAnim,
            VfxState.Enabled => scriptable.PlayAnim ?? scriptable.FadeInAnim,
            VfxState.FadeOut => scriptable.FadeOutAnim,
            VfxState.Disabled => null,
            _ => throw new ArgumentOutOfRangeException(nameof(state), state, null),
        };
    }

    public override void SetProgress(float progress, VfxRenderer renderer)
    {
        base.SetProgress(progress, renderer);
        if (_animation is null)
        {
            // VfxManager sets the progress to 0 after Disabled, so the next fade in sends its
            // events from 0 on.
            _lastProgress = progress;
            return;
        }

        // A clip that fades out runs forwards, while the progress falls.
        var time = State == VfxState.FadeOut ? 1 - progress : progress;
        // 1 stays 1, while 1.25 wraps to 0.249.
        time = Math.Clamp(time - (MathF.Floor(time / Period) * Period), 0, Period);
        _animation.Evaluate(renderer, time);
        // The last time itself is excluded, so an event that was sent at exactly that time is not
        // sent again by the next step.
        _animation.SendEvents(_lastProgress, time, renderer);
        _lastProgress = time;
    }

    private IEnumerator SetStateLater(VfxState state, VfxRenderer renderer)
    {
        var ended = _ended;
        yield return Wait.Until(() => !IsHeld);
        // Goes through the check again: if another waiting change came first and its clip holds,
        // this one waits once more.
        if (ended == _ended) SetState(state, renderer);
    }
}

/// <summary>
/// Writes to the materials how the model is blended and whether it writes depth. The mode of the
/// effect holds from FadeIn until Disabled brings back DefaultMode. With NoDepth and a NoDepthPoint
/// of 0.3, a fade in still writes depth at 0.2 and no longer at 0.4; a fade out writes it again
/// below 0.3.
/// </summary>
public sealed class VfxBlendInstance(VfxBlendSettings scriptable) : VfxInstance(scriptable)
{
    private static readonly int SurfaceId = NameId.Of("_Surface");
    private static readonly int SourceBlendId = NameId.Of("_SrcBlend");
    private static readonly int TargetBlendId = NameId.Of("_DstBlend");
    private static readonly int DepthId = NameId.Of("_ZWrite");

    public override void SetState(VfxState state, VfxRenderer renderer)
    {
        base.SetState(state, renderer);
        switch (state)
        {
            case VfxState.Disabled:
                SetBlendState(scriptable.DefaultMode, renderer);
                if (scriptable.NoDepth) renderer.SetMaterialProperty(DepthId, 1);
                break;
            case VfxState.FadeIn:
                SetBlendState(scriptable.Mode, renderer);
                break;
            case VfxState.Enabled:
                if (scriptable.NoDepth) renderer.SetMaterialProperty(DepthId, 0);
                break;
            case VfxState.FadeOut:
                // A fade out may begin at or below the point already, and then depth comes back
                // without waiting for the next progress.
                if (scriptable.NoDepth && Progress <= scriptable.NoDepthPoint) renderer.SetMaterialProperty(DepthId, 1);
                break;
            default:
                throw new ArgumentOutOfRangeException(nameof(state), state, null);
        }
    }

    public override void SetProgress(float progress, VfxRenderer renderer)
    {
        base.SetProgress(progress, renderer);
        if (!scriptable.NoDepth) return;
        // Enabled is left out, since SetState has switched depth off by then.
        if (State == VfxState.FadeOut && progress < scriptable.NoDepthPoint) renderer.SetMaterialProperty(DepthId, 1);
        else if (State == VfxState.FadeIn && progress > scriptable.NoDepthPoint) renderer.SetMaterialProperty(DepthId, 0);
    }

    /// <summary>The factors are numbers that shaders know: 0 zero, 1 one, 2 what is there, 5 own alpha, 10 the rest of it.</summary>
    private static void SetBlendState(VfxBlendSettings.MaterialBlendMode mode, VfxRenderer renderer)
    {
        // With Alpha and an own alpha of 0.25, the result is 0.25 of the own colour and 0.75 of
        // what is there.
        var (source, target) = mode switch
        {
            VfxBlendSettings.MaterialBlendMode.Opaque => (1, 0),
            VfxBlendSettings.MaterialBlendMode.Alpha => (5, 10),
            VfxBlendSettings.MaterialBlendMode.Premultiply => (1, 10),
            VfxBlendSettings.MaterialBlendMode.Additive => (1, 1),
            VfxBlendSettings.MaterialBlendMode.Multiply => (2, 0),
            _ => throw new ArgumentOutOfRangeException(nameof(mode), mode, null),
        };
        var isOpaque = mode == VfxBlendSettings.MaterialBlendMode.Opaque;
        renderer.SetRenderQueue(isOpaque ? Material.OpaqueQueue : Material.TransparentQueue);
        renderer.SetMaterialProperty(SurfaceId, isOpaque ? 0 : 1);
        renderer.SetMaterialProperty(SourceBlendId, source);
        renderer.SetMaterialProperty(TargetBlendId, target);
        // Written for each mode, so that leaving Premultiply takes the keyword off again.
        renderer.SetKeyword("_ALPHAPREMULTIPLY_ON", mode == VfxBlendSettings.MaterialBlendMode.Premultiply);
        if (isOpaque) renderer.SetKeyword("_ALPHAMODULATE_ON", false);
        else if (mode == VfxBlendSettings.MaterialBlendMode.Multiply) renderer.SetKeyword("_ALPHAMODULATE_ON", true);
    }
}

/// <summary>
/// Shows the marked objects from Enabled until Disabled; fades leave them as they are. An effect
/// that VfxManager plays once goes from FadeIn straight to Disabled and so does not show them.
/// </summary>
public sealed class VfxMarkerEnableInstance(VfxChildMarkerEnableScriptableSettings scriptable) : VfxInstance(scriptable)
{
    public override void SetState(VfxState state, VfxRenderer renderer)
    {
        base.SetState(state, renderer);
        if (state is not (VfxState.Disabled or VfxState.Enabled)) return;
        // The search has to reach objects that are switched off, as Enabled must find what
        // Disabled has hidden.
        foreach (var marker in renderer.GetComponentsInChildren<VfxChildMarker>(true))
        {
            if (marker.MarkerId == scriptable.MarkerId) marker.SceneObject.Active = state == VfxState.Enabled;
        }
    }
}

/// <summary>
/// Spawns a copy below the renderer on Enabled or Disabled. It keeps no reference to the copy, so a
/// later state does not remove it.
/// </summary>
public sealed class VfxPrefabInstance(VfxPrefabsScriptableSettings scriptable) : VfxInstance(scriptable)
{
    public override void SetState(VfxState state, VfxRenderer renderer)
    {
        base.SetState(state, renderer);
        var template = state switch
        {
            VfxState.Enabled => scriptable.SpawnOnEnable,
            VfxState.Disabled => scriptable.SpawnOnDisable,
            VfxState.FadeIn or VfxState.FadeOut => null,
            _ => throw new ArgumentOutOfRangeException(nameof(state), state, null),
        };
        // Without a template, as in both fades, nothing is spawned.
        template?.Instantiate(renderer.Transform);
    }
}
