using System.Numerics;

namespace Engine;

/// <content>What can be moved: each verb names the target, the end value and the seconds.</content>
public sealed partial class Sequence
{
    public Sequence Alpha(Graphic graphic, float end, float seconds) =>
        Value(graphic, static target => new Vector4(target.Alpha), static (target, value) => target.Alpha = value.X, new Vector4(end), seconds);

    public Sequence Alpha(CanvasGroup group, float end, float seconds) =>
        Value(group, static target => new Vector4(target.Alpha), static (target, value) => target.Alpha = value.X, new Vector4(end), seconds);

    public Sequence Color(Graphic graphic, Color end, float seconds) => Value(
        graphic, static target => target.Color.ToVector(), static (target, value) => target.Color = Engine.Color.FromVector(value), end.ToVector(), seconds);

    public Sequence X(RectTransform rect, float end, float seconds) => Value(
        rect, static target => new Vector4(target.AnchoredPosition.X),
        static (target, value) => target.AnchoredPosition = target.AnchoredPosition with { X = value.X }, new Vector4(end), seconds);

    public Sequence Y(RectTransform rect, float end, float seconds) => Value(
        rect, static target => new Vector4(target.AnchoredPosition.Y),
        static (target, value) => target.AnchoredPosition = target.AnchoredPosition with { Y = value.X }, new Vector4(end), seconds);

    /// <summary>The anchored position.</summary>
    public Sequence Position(RectTransform rect, Vector2 end, float seconds) =>
        Value(rect, static target => From(target.AnchoredPosition), static (target, value) => target.AnchoredPosition = To2(value), From(end), seconds);

    public Sequence Size(RectTransform rect, Vector2 end, float seconds) =>
        Value(rect, static target => From(target.SizeDelta), static (target, value) => target.SizeDelta = To2(value), From(end), seconds);

    public Sequence AnchorMin(RectTransform rect, Vector2 end, float seconds) =>
        Value(rect, static target => From(target.AnchorMin), static (target, value) => target.AnchorMin = To2(value), From(end), seconds);

    public Sequence AnchorMax(RectTransform rect, Vector2 end, float seconds) =>
        Value(rect, static target => From(target.AnchorMax), static (target, value) => target.AnchorMax = To2(value), From(end), seconds);

    public Sequence Pivot(RectTransform rect, Vector2 end, float seconds) =>
        Value(rect, static target => From(target.Pivot), static (target, value) => target.Pivot = To2(value), From(end), seconds);

    public Sequence Scale(Transform transform, float end, float seconds) => Scale(transform, new Vector3(end), seconds);

    public Sequence Scale(Transform transform, Vector3 end, float seconds) => Value(
        transform, static target => From(target.LocalScale), static (target, value) => target.LocalScale = To3(value), From(end), seconds);

    public Sequence ScaleX(Transform transform, float end, float seconds) => Value(
        transform, static target => new Vector4(target.LocalScale.X),
        static (target, value) => target.LocalScale = target.LocalScale with { X = value.X }, new Vector4(end), seconds);

    public Sequence ScaleY(Transform transform, float end, float seconds) => Value(
        transform, static target => new Vector4(target.LocalScale.Y),
        static (target, value) => target.LocalScale = target.LocalScale with { Y = value.X }, new Vector4(end), seconds);

    /// <summary>In the world.</summary>
    public Sequence Move(Transform transform, Vector3 end, float seconds) =>
        Value(transform, static target => From(target.Position), static (target, value) => target.Position = To3(value), From(end), seconds);

    public Sequence MoveLocal(Transform transform, Vector3 end, float seconds) => Value(
        transform, static target => From(target.LocalPosition), static (target, value) => target.LocalPosition = To3(value), From(end), seconds);

    /// <summary>In the world, the short way round; Euler degrees.</summary>
    public Sequence Rotate(Transform transform, Vector3 end, float seconds) =>
        Add(new RotationStep(transform, Rotations.FromEuler(end), false) { Duration = seconds, Target = transform });

    public Sequence RotateLocal(Transform transform, Vector3 end, float seconds) => RotateLocal(transform, Rotations.FromEuler(end), seconds);

    public Sequence RotateLocal(Transform transform, Quaternion end, float seconds) =>
        Add(new RotationStep(transform, end, true) { Duration = seconds, Target = transform });

    /// <summary>Turns on by these degrees about its own axes; whole turns count.</summary>
    public Sequence RotateBy(Transform transform, Vector3 degrees, float seconds) =>
        Add(new TurnStep(transform, degrees) { Duration = seconds, Target = transform });

    public Sequence PunchScale(Transform transform, Vector3 strength, float seconds, int vibrato = 10, float elasticity = 1) =>
        Swing(transform, () => transform.LocalScale, value => transform.LocalScale = value, seconds, () => SwingStep.Punch(strength, seconds, vibrato, elasticity));

    public Sequence PunchPosition(Transform transform, Vector3 strength, float seconds, int vibrato = 10, float elasticity = 1) =>
        Swing(transform, () => transform.LocalPosition, value => transform.LocalPosition = value, seconds, () => SwingStep.Punch(strength, seconds, vibrato, elasticity));

    public Sequence PunchRotation(Transform transform, Vector3 strength, float seconds, int vibrato = 10, float elasticity = 1) =>
        Swing(transform, () => transform.LocalEulerAngles, value => transform.LocalEulerAngles = value, seconds, () => SwingStep.Punch(strength, seconds, vibrato, elasticity));

    public Sequence ShakePosition(Transform transform, float seconds, Vector3 strength, int vibrato = 10, float randomness = 90) => Swing(
        transform, () => transform.LocalPosition, value => transform.LocalPosition = value, seconds,
        () => SwingStep.Shake(transform.Runtime.Random, strength, seconds, vibrato, randomness));

    public Sequence ShakeScale(Transform transform, float seconds, Vector3 strength, int vibrato = 10, float randomness = 90) => Swing(
        transform, () => transform.LocalScale, value => transform.LocalScale = value, seconds,
        () => SwingStep.Shake(transform.Runtime.Random, strength, seconds, vibrato, randomness));

    public Sequence ShakeRotation(Transform transform, float seconds, Vector3 strength, int vibrato = 10, float randomness = 90) => Swing(
        transform, () => transform.LocalEulerAngles, value => transform.LocalEulerAngles = value, seconds,
        () => SwingStep.Shake(transform.Runtime.Random, strength, seconds, vibrato, randomness));

    public Sequence Value(Slider slider, float end, float seconds) =>
        Value(slider, static target => new Vector4(target.Value), static (target, value) => target.Value = value.X, new Vector4(end), seconds);

    public Sequence Fill(Image image, float end, float seconds) =>
        Value(image, static target => new Vector4(target.FillAmount), static (target, value) => target.FillAmount = value.X, new Vector4(end), seconds);

    public Sequence Margins(Text text, Vector4 end, float seconds) =>
        Value(text, static target => target.Margins, static (target, value) => target.Margins = value, end, seconds);

    public Sequence FontSize(Text text, float end, float seconds) =>
        Value(text, static target => new Vector4(target.FontSize), static (target, value) => target.FontSize = value.X, new Vector4(end), seconds);

    public Sequence MinWidth(LayoutElement element, float end, float seconds) =>
        Value(element, static target => new Vector4(target.MinWidth), static (target, value) => target.MinWidth = value.X, new Vector4(end), seconds);

    public Sequence FieldOfView(Camera camera, float end, float seconds) =>
        Value(camera, static target => new Vector4(target.FieldOfView), static (target, value) => target.FieldOfView = value.X, new Vector4(end), seconds);

    public Sequence Float(Material material, int property, float end, float seconds) => Value(
        material, target => new Vector4(target.Properties.GetFloat(property)), (target, value) => target.Properties.SetFloat(property, value.X),
        new Vector4(end), seconds);

    public Sequence Color(Material material, int property, Color end, float seconds) => Value(
        material, target => target.Properties.GetColor(property).ToVector(),
        (target, value) => target.Properties.SetColor(property, Engine.Color.FromVector(value)), end.ToVector(), seconds);

    /// <summary>A number of the caller's own. It needs no target, but stops with one.</summary>
    public Sequence Number(Func<float> get, Action<float> set, float end, float seconds, EngineObject? target = null) =>
        Number(() => (double)get(), value => set((float)value), end, seconds, target);

    public Sequence Number(Func<double> get, Action<double> set, double end, float seconds, EngineObject? target = null) =>
        Add(new NumberStep(get, set, end) { Duration = seconds, Target = target });

    /// <summary>Counts in whole numbers.</summary>
    public Sequence Number(Func<int> get, Action<int> set, int end, float seconds, EngineObject? target = null) =>
        Number(() => (double)get(), value => set((int)Math.Round(value)), end, seconds, target);

    public Sequence Vector(Func<Vector3> get, Action<Vector3> set, Vector3 end, float seconds, EngineObject? target = null) =>
        Add(new ValueStep<int>(0, _ => From(get()), (_, value) => set(To3(value)), From(end)) { Duration = seconds, Target = target });

    private static Vector4 From(Vector2 value) => new(value, 0, 0);

    private static Vector4 From(Vector3 value) => new(value, 0);

    private static Vector2 To2(Vector4 value) => new(value.X, value.Y);

    private static Vector3 To3(Vector4 value) => new(value.X, value.Y, value.Z);

    private Sequence Value<T>(T target, Func<T, Vector4> get, Action<T, Vector4> set, Vector4 end, float seconds) where T : EngineObject =>
        Add(new ValueStep<T>(target, get, set, end) { Duration = seconds, Target = target });

    private Sequence Swing(Transform target, Func<Vector3> get, Action<Vector3> set, float seconds, Func<Vector3[]> offsets) =>
        Add(new SwingStep(get, set, offsets) { Duration = seconds, Target = target });
}
