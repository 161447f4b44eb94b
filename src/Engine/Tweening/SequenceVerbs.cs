using System.Numerics;

namespace Engine;

/// <content>What can be moved: each verb names the target, the end value and the seconds.</content>
public sealed partial class Sequence
{
    private static readonly Access LocalScale = new(target => From(target.LocalScale), (target, value) => target.LocalScale = To3(value));

    private static readonly Access LocalPosition =
        new(target => From(target.LocalPosition), (target, value) => target.LocalPosition = To3(value));

    private static readonly Access LocalAngles =
        new(target => From(target.LocalEulerAngles), (target, value) => target.LocalEulerAngles = To3(value));

    private static readonly Access LocalRotation =
        new(target => target.LocalRotation.AsVector4(), (target, value) => target.LocalRotation = value.AsQuaternion());

    public Sequence Alpha(Graphic graphic, float end, float seconds) =>
        Value(graphic, static target => new Vector4(target.Alpha), static (target, value) => target.Alpha = value.X, new Vector4(end),
            seconds);

    public Sequence Alpha(CanvasGroup group, float end, float seconds) =>
        Value(
            group, static target => new Vector4(target.Alpha), static (target, value) => target.Alpha = value.X, new Vector4(end), seconds);

    public Sequence Color(Graphic graphic, Color end, float seconds) => Value(
        graphic, static target => target.Color.ToVector(), static (target, value) => target.Color = Engine.Color.FromVector(value),
        end.ToVector(), seconds);

    public Sequence X(RectTransform rect, float end, float seconds) => Value(
        rect, static target => new Vector4(target.AnchoredPosition.X),
        static (target, value) => target.AnchoredPosition = target.AnchoredPosition with { X = value.X }, new Vector4(end), seconds);

    public Sequence Y(RectTransform rect, float end, float seconds) => Value(
        rect, static target => new Vector4(target.AnchoredPosition.Y),
        static (target, value) => target.AnchoredPosition = target.AnchoredPosition with { Y = value.X }, new Vector4(end), seconds);

    /// <summary>The anchored position.</summary>
    public Sequence Position(RectTransform rect, Vector2 end, float seconds) =>
        Value(
            rect, static target => From(target.AnchoredPosition), static (target, value) => target.AnchoredPosition = To2(value), From(end),
            seconds);

    public Sequence Size(RectTransform rect, Vector2 end, float seconds) =>
        Value(rect, static target => From(target.SizeDelta), static (target, value) => target.SizeDelta = To2(value), From(end), seconds);

    public Sequence AnchorMin(RectTransform rect, Vector2 end, float seconds) =>
        Value(rect, static target => From(target.AnchorMin), static (target, value) => target.AnchorMin = To2(value), From(end), seconds);

    public Sequence AnchorMax(RectTransform rect, Vector2 end, float seconds) =>
        Value(rect, static target => From(target.AnchorMax), static (target, value) => target.AnchorMax = To2(value), From(end), seconds);

    public Sequence Pivot(RectTransform rect, Vector2 end, float seconds) =>
        Value(rect, static target => From(target.Pivot), static (target, value) => target.Pivot = To2(value), From(end), seconds);

    public Sequence Scale(Transform transform, float end, float seconds) => Scale(transform, new Vector3(end), seconds);

    public Sequence Scale(Transform transform, Vector3 end, float seconds) => Value(transform, LocalScale, From(end), seconds);

    public Sequence ScaleX(Transform transform, float end, float seconds) => Value(
        transform, static target => new Vector4(target.LocalScale.X),
        static (target, value) => target.LocalScale = target.LocalScale with { X = value.X }, new Vector4(end), seconds);

    public Sequence ScaleY(Transform transform, float end, float seconds) => Value(
        transform, static target => new Vector4(target.LocalScale.Y),
        static (target, value) => target.LocalScale = target.LocalScale with { Y = value.X }, new Vector4(end), seconds);

    /// <summary>In the world.</summary>
    public Sequence Move(Transform transform, Vector3 end, float seconds) =>
        Value(
            transform, static target => From(target.Position), static (target, value) => target.Position = To3(value), From(end), seconds);

    public Sequence MoveLocal(Transform transform, Vector3 end, float seconds) => Value(transform, LocalPosition, From(end), seconds);

    public Sequence RotateLocal(Transform transform, Vector3 end, float seconds) =>
        RotateLocal(transform, Rotations.FromEuler(end), seconds);

    public Sequence RotateLocal(Transform transform, Quaternion end, float seconds) =>
        Value(transform, LocalRotation, end.AsVector4(), seconds, RotationMotion.Instance);

    /// <summary>Turns on by these degrees about its own axes; whole turns count.</summary>
    public Sequence RotateBy(Transform transform, Vector3 degrees, float seconds) =>
        Value(transform, LocalRotation, From(degrees), seconds, TurnMotion.Instance);

    /// <param name="vibrato">Legs in a second.</param>
    /// <param name="elasticity">How far it swings to the other side: 0 not at all, 1 as far as to the first.</param>
    public Sequence PunchScale(Transform transform, Vector3 strength, float seconds, int vibrato = 10, float elasticity = 1) =>
        Value(transform, LocalScale, new Vector4(strength, elasticity), seconds, PunchMotion.Instance, vibrato);

    public Sequence PunchPosition(Transform transform, Vector3 strength, float seconds, int vibrato = 10, float elasticity = 1) =>
        Value(transform, LocalPosition, new Vector4(strength, elasticity), seconds, PunchMotion.Instance, vibrato);

    public Sequence PunchRotation(Transform transform, Vector3 strength, float seconds, int vibrato = 10, float elasticity = 1) =>
        Value(transform, LocalAngles, new Vector4(strength, elasticity), seconds, PunchMotion.Instance, vibrato);

    /// <param name="randomness">How far each leg may leave the way back through the middle, in degrees.</param>
    /// <param name="fades">It gets weaker towards its end.</param>
    public Sequence ShakePosition(
        Transform transform, float seconds, Vector3 strength, int vibrato = 10, float randomness = 90, bool fades = true) =>
        Value(transform, LocalPosition, new Vector4(strength, randomness), seconds, ShakeMotion.Instance, vibrato, !fades);

    /// <inheritdoc cref="ShakePosition"/>
    public Sequence ShakeScale(
        Transform transform, float seconds, Vector3 strength, int vibrato = 10, float randomness = 90, bool fades = true) =>
        Value(transform, LocalScale, new Vector4(strength, randomness), seconds, ShakeMotion.Instance, vibrato, !fades);

    /// <summary>In degrees about each axis.</summary>
    /// <inheritdoc cref="ShakePosition"/>
    public Sequence ShakeRotation(
        Transform transform, float seconds, Vector3 strength, int vibrato = 10, float randomness = 90, bool fades = true) =>
        Value(transform, LocalAngles, new Vector4(strength, randomness), seconds, ShakeMotion.Instance, vibrato, !fades);

    public Sequence Value(Slider slider, float end, float seconds) =>
        Value(slider, static target => new Vector4(target.Value), static (target, value) => target.Value = value.X, new Vector4(end),
            seconds);

    public Sequence Fill(Image image, float end, float seconds) =>
        Value(
            image, static target => new Vector4(target.FillAmount), static (target, value) => target.FillAmount = value.X, new Vector4(end),
            seconds);

    public Sequence Margins(Text text, Vector4 end, float seconds) =>
        Value(text, static target => target.Margins, static (target, value) => target.Margins = value, end, seconds);

    public Sequence MinWidth(LayoutElement element, float end, float seconds) =>
        Value(element, static target => new Vector4(target.MinWidth), static (target, value) => target.MinWidth = value.X,
            new Vector4(end), seconds);

    public Sequence Color(Material material, int property, Color end, float seconds) => Value(
        material, target => target.Properties.GetColor(property).ToVector(),
        (target, value) => target.Properties.SetColor(property, Engine.Color.FromVector(value)), end.ToVector(), seconds);

    /// <summary>A number of the caller's own. It needs no target, but stops with one.</summary>
    public Sequence Number(Func<float> get, Action<float> set, float end, float seconds, EngineObject? target = null) =>
        Number(() => (double)get(), value => set((float)value), end, seconds, target);

    public Sequence Number(Func<double> get, Action<double> set, double end, float seconds, EngineObject? target = null) =>
        Own(new OwnMotion<double>(get, set, (from, way) => from + ((end - from) * way)), seconds, target);

    /// <summary>Counts in whole numbers.</summary>
    public Sequence Number(Func<int> get, Action<int> set, int end, float seconds, EngineObject? target = null) =>
        Number(() => (double)get(), value => set((int)Math.Round(value)), end, seconds, target);

    public Sequence Vector(Func<Vector3> get, Action<Vector3> set, Vector3 end, float seconds, EngineObject? target = null) =>
        Own(new OwnMotion<Vector3>(get, set, (from, way) => Vector3.Lerp(from, end, way)), seconds, target);

    private static Vector4 From(Vector2 value) => new(value, 0, 0);

    private static Vector4 From(Vector3 value) => new(value, 0);

    private static Vector2 To2(Vector4 value) => new(value.X, value.Y);

    private static Vector3 To3(Vector4 value) => new(value.X, value.Y, value.Z);

    private Sequence Value<T>(T target, Func<T, Vector4> get, Action<T, Vector4> set, Vector4 end, float seconds) where T : EngineObject =>
        Add(new TweenStep { Motion = ValueMotion<T>.Straight, Target = target, Get = get, Set = set, To = end, Duration = seconds });

    private Sequence Value(
        Transform target, Access access, Vector4 end, float seconds, Motion? motion = null, int vibrato = 0, bool keeps = false) =>
        Add(new TweenStep
        {
            Motion = motion ?? ValueMotion<Transform>.Straight, Target = target, Get = access.Get, Set = access.Set, To = end,
            Duration = seconds, Legs = Math.Max((int)(vibrato * seconds), 2), KeepsStrength = keeps,
        });

    private Sequence Own(Motion motion, float seconds, EngineObject? target) =>
        Add(new TweenStep { Motion = motion, Target = target, Duration = seconds });

    /// <summary>One property of transforms, for the several verbs that move it.</summary>
    private sealed record Access(Func<Transform, Vector4> Get, Action<Transform, Vector4> Set);
}
