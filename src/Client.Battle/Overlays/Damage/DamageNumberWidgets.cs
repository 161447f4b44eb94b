using System.Numerics;
using Client.Texts;
using Client.View;
using Engine;

namespace Client.Battle;

/// <summary>How well a hit worked. Each is a look of the number.</summary>
public enum DamageNumberColor
{
    VeryWeak = 0,
    Weak = 1,
    Default = 2,
    Strong = 3,
    VeryStrong = 4,
    Shield = 5,
}

public enum SpecialDamageColor
{
    Ability = 0,
    Crit = 1,
}

/// <summary>One number that flies up from a target and is gone.</summary>
public abstract class DamageNumberWidgetBase : Component
{
    private readonly SequenceSlot _sequence = new();

    public new RectTransform Rect = null!;
    public Text DamageText = null!;
    public ColorStyleComponent DamageTextStyle = null!;
    public CanvasGroup Canvas = null!;

    public bool IsAlive => _sequence.Current is not null;

    public void KillTween() => _sequence.Kill();

    protected Sequence Start(float damage, int style)
    {
        DamageText.WriteAmount((int)damage);
        DamageTextStyle.ApplyStyle(style);
        return _sequence.Restart();
    }

    protected override void OnDisabled() => KillTween();
}

/// <summary>An ordinary hit: small, near where the others are.</summary>
public sealed class DamageNumberWidget : DamageNumberWidgetBase
{
    private const int Rows = 5;
    private const float RowHeight = 26;
    private const float ColumnWidth = 72;

    /// <summary>So far aside it may begin, in its row.</summary>
    public float RandomOffset = 4;

    /// <param name="place">Counts the hits: as many as are seen at once never lie on one another.</param>
    public void PlayDamage(float damage, DamageNumberColor color, int place = 0)
    {
        Canvas.Alpha = 0;
        // Neighbours in time stand two rows apart.
        var (row, column) = (place * 2 % Rows, place / Rows % 2);
        Rect.AnchoredPosition = new Vector2(
            (column * ColumnWidth) + float.Lerp(-RandomOffset, RandomOffset, Runtime.Random.NextSingle()), (row - 1) * RowHeight);
        Rect.LocalScale = Vector3.One;
        Start(damage, (int)color)
            .Alpha(Canvas, 1, 0.1f)
            .Wait(0.2f)
            .Scale(Rect, 0, 0.2f).With.Position(Rect, new Vector2(-49, 0), 0.3f).With.Alpha(Canvas, 0, 0.2f);
    }
}

/// <summary>A hit worth cheering for.</summary>
public sealed class SpecialDamageNumberWidget : DamageNumberWidgetBase
{
    private const int Rows = 4;
    private const float RowHeight = 30;

    public SceneObject CritIcon = null!;

    /// <param name="place">Counts the hits: they stand over one another.</param>
    public void PlayDamage(float damage, SpecialDamageColor color, int place = 0)
    {
        var height = place % Rows * RowHeight;
        CritIcon.Active = color == SpecialDamageColor.Crit;
        Rect.LocalScale = Vector3.Zero;
        Rect.AnchoredPosition = new Vector2(0, height);
        Canvas.Alpha = 1;
        Start(damage, (int)color)
            .Scale(Rect, 1, 0.2f).Ease(EaseKind.OutBack)
            .Wait(0.2f)
            .Alpha(Canvas, 0, 0.2f).With.Y(Rect, height - 56, 0.3f).With.Scale(Rect, 0, 0.2f);
    }
}

/// <summary>Lends numbers and takes them back, the oldest first, once they have flown.</summary>
public sealed class DamageNumberPool<T>(T template) : IDisposable where T : DamageNumberWidgetBase
{
    private const int Capacity = 24;

    private readonly ComponentPool<T> _pool = new ComponentPool<T>(template, Capacity, true, template.Transform.Parent).Fill();
    private readonly Queue<T> _takenNumbers = new(Capacity);

    /// <summary>In a hail of hits the oldest number gives way to the new one.</summary>
    public T Get()
    {
        if (_takenNumbers.Count == Capacity) _pool.Return(_takenNumbers.Dequeue());
        var number = _pool.Get();
        _takenNumbers.Enqueue(number);
        return number;
    }

    public void ReturnPlayedNumbers()
    {
        while (_takenNumbers.TryPeek(out var oldest) && !oldest.IsAlive) _pool.Return(_takenNumbers.Dequeue());
    }

    public void ReturnAllNumbers()
    {
        while (_takenNumbers.TryDequeue(out var number)) _pool.Return(number);
    }

    public void Dispose()
    {
        ReturnAllNumbers();
        _pool.Dispose();
    }
}
