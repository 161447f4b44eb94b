using System.Numerics;
using Engine;

namespace Client.Kit;

/// <summary>On a grid of cards that scrolls: as long as they are one row, they are larger and stand in the middle of its room.</summary>
public sealed class FewCards : Component
{
    public GridLayout Cards = null!;

    /// <summary>The most by which they grow.</summary>
    public float Largest = 1.5f;

    private bool _isRow;

    protected override void OnLateUpdate()
    {
        if (Cards.Rect is not { } grid || Rect is not { } room) return;
        var count = 0;
        foreach (var card in grid.Children)
        {
            if (card.SceneObject.Active) count++;
        }

        var row = new Vector2((count * (Cards.CellSize.X + Cards.Spacing.X)) - Cards.Spacing.X, Cards.CellSize.Y);
        if (count == 0 || row.X > room.Width)
        {
            if (_isRow) (grid.LocalScale, grid.AnchoredPosition, _isRow) = (Vector3.One, Vector2.Zero, false);
            return;
        }

        var scale = Math.Clamp(MathF.Min(room.Width / row.X, room.Height / row.Y), 1, Largest);
        _isRow = true;
        grid.LocalScale = new Vector3(scale);
        grid.AnchoredPosition = new Vector2(0, MathF.Min(0, ((row.Y * scale) - room.Height) / 2));
    }
}
