using Engine;

namespace Client.Kit;

/// <summary>
/// Keeps a button's sign close to the button's words, however long those are in a language. Both stand in the middle when the words'
/// margin on the sign's side is larger by the sign and the gap.
/// </summary>
public sealed class BesideWords : Component
{
    public float Gap = 12;

    /// <summary>Behind the words.</summary>
    public bool IsAfter;

    private Text? _words;

    /// <summary>Of the sign, which may swell for a moment.</summary>
    private float _width;

    protected override void OnCreated() => (_words, _width) = (Transform.Parent?.Find("Label")?.GetComponent<Text>(), Rect?.Width ?? 0);

    protected override void OnLateUpdate()
    {
        if (Rect is not { } sign || _words?.Rect is not { } words) return;
        var margins = _words.Margins;
        var room = words.Width - margins.X - margins.Z;
        var width = MathF.Min((_words.PreferredWidth - margins.X - margins.Z) * _words.Growth, room);
        var side = IsAfter ? 1 : -1;
        var middle = words.LocalPosition.X + ((words.Min.X + words.Max.X + margins.X - margins.Z) / 2);
        sign.LocalPosition = sign.LocalPosition with { X = middle + (side * ((width + _width) / 2 + Gap)) };
    }
}
