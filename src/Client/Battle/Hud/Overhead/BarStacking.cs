using System.Numerics;

namespace Client.Battle.Hud;

/// <summary>Lets the bars over creatures step up where they would cover the crosshair or each other.</summary>
internal sealed class BarStacking
{
    /// <summary>Higher up nobody could tell whose bar it is.</summary>
    private const float HighestRise = 150;

    /// <summary>A bar covers the crosshair while its foot is this near to the middle of the screen, in canvas units.</summary>
    private static readonly Vector2 Crosshair = new(90, 56);

    /// <summary>Two bars cover each other while their feet are this near.</summary>
    private static readonly Vector2 Bar = new(100, 35);

    private readonly List<Vector2> _taken = new(12);

    /// <summary>The target chooses first and the others keep their order, so that no two swap places from frame to frame.</summary>
    public void Arrange(List<PlayerInfoWidget> bars)
    {
        _taken.Clear();
        foreach (var bar in bars)
        {
            if (bar.IsTarget) Place(bar);
        }

        foreach (var bar in bars)
        {
            if (!bar.IsTarget) Place(bar);
        }
    }

    private static bool Covers(Vector2 foot, Vector2 other, Vector2 reach) =>
        MathF.Abs(foot.X - other.X) < reach.X && MathF.Abs(foot.Y - other.Y) < reach.Y - 0.5f;

    private void Place(PlayerInfoWidget bar)
    {
        if (bar.Foot is not { } foot) return;
        var place = foot;
        while (FindFreeHeight(place) is { } height && height - foot.Y <= HighestRise) place.Y = height;
        _taken.Add(place);
        bar.Rise(place.Y - foot.Y);
    }

    /// <summary>Just over what is covered from this place; null where nothing is.</summary>
    private float? FindFreeHeight(Vector2 place)
    {
        if (Covers(place, Vector2.Zero, Crosshair)) return Crosshair.Y;
        foreach (var other in _taken)
        {
            if (Covers(place, other, Bar)) return other.Y + Bar.Y;
        }

        return null;
    }
}
