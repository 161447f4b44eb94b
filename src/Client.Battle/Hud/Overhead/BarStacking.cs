using System.Numerics;

namespace Client.Battle;

/// <summary>
/// Lets the bars over creatures step up where they would cover the crosshair or each other, and fade near it: all but that of the target
/// or, without one, of the enemy nearest to the crosshair. Over the map, what stands below it and the score they fade too.
/// </summary>
internal sealed class BarStacking
{
    /// <summary>Higher up nobody could tell whose bar it is.</summary>
    private const float HighestRise = 150;

    /// <summary>From the middle of a tower's letter to the top of its ring.</summary>
    private const float LetterTop = 24;

    /// <summary>A bar covers the crosshair while its foot is this near to the middle of the screen, in canvas units.</summary>
    private static readonly Vector2 Crosshair = new(90, 56);

    /// <summary>The room that a bar of full size takes over its foot.</summary>
    private static readonly Vector2 Bar = new(100, 35);

    /// <summary>Map, tokens and the switch for hints reach this far from the upper left corner.</summary>
    private static readonly Vector2 MapCorner = new(215, 290);

    /// <summary>Score and towers reach this far from the middle of the upper edge.</summary>
    private static readonly Vector2 Score = new(190, 112);

    /// <summary>Where the player stands at a tower, what is said about it reaches this far, below the score.</summary>
    private static readonly Vector2 Panel = new(150, 200);

    /// <summary>The room of a tower's letter with its ring, and with the tower's health below it.</summary>
    private static readonly Vector2 Letter = new(64, 68);

    private readonly List<(Vector2 Foot, Vector2 Size)> _taken = new(16);
    private bool _isPanelShown;

    /// <summary>Until bars are arranged the next time.</summary>
    /// <param name="letter">Its middle.</param>
    public void KeepFree(Vector2 letter) => _taken.Add((letter + new Vector2(0, LetterTop - Letter.Y), Letter));

    /// <summary>Until bars are arranged the next time, they stay below what is said about the player's tower.</summary>
    public void KeepPanelFree() => _isPanelShown = true;

    /// <summary>The target chooses first and the others keep their order, so that no two swap places from frame to frame.</summary>
    public void Arrange(List<PlayerInfoWidget> bars)
    {
        var speaker = FindSpeaker(bars);
        foreach (var bar in bars)
        {
            if (bar.IsTarget) Place(bar, bar == speaker);
        }

        foreach (var bar in bars)
        {
            if (!bar.IsTarget) Place(bar, bar == speaker);
        }

        _taken.Clear();
        _isPanelShown = false;
    }

    private static PlayerInfoWidget? FindSpeaker(List<PlayerInfoWidget> bars)
    {
        var (speaker, nearest) = ((PlayerInfoWidget?)null, float.MaxValue);
        foreach (var bar in bars)
        {
            if (bar.Foot is not { } foot) continue;
            if (bar.IsTarget) return bar;
            if (bar.IsFriend || foot.LengthSquared() >= nearest) continue;
            (speaker, nearest) = (bar, foot.LengthSquared());
        }

        return speaker;
    }

    private void Place(PlayerInfoWidget bar, bool speaks)
    {
        if (bar.Foot is not { } foot) return;
        var (place, size, corner) = (foot, Bar * bar.Scale, bar.ScreenSize / 2);
        if (IsOverPanel(place, size, corner)) place.Y = corner.Y - Panel.Y - size.Y;
        while (FindFreeHeight(place, size) is { } height && height - foot.Y <= HighestRise) place.Y = height;
        _taken.Add((place, size));
        var middle = place + new Vector2(0, size.Y / 2);
        var isCovered = IsOverDisplays(middle, size, corner) || IsOverPanel(place, size, corner);
        bar.Rise(place.Y - foot.Y, isCovered ? CrosshairRoom.Faded : speaks ? 1 : CrosshairRoom.AlphaAt(middle));
    }

    private bool IsOverPanel(Vector2 place, Vector2 size, Vector2 corner)
    {
        // A bar that has come down touches it, give or take a rounding error.
        var fromTop = corner.Y - place.Y - size.Y + 1;
        return _isPanelShown && fromTop >= Score.Y && fromTop < Panel.Y && MathF.Abs(place.X) - (size.X / 2) < Panel.X;
    }

    private static bool IsOverDisplays(Vector2 middle, Vector2 size, Vector2 corner)
    {
        var fromTop = corner.Y - middle.Y - (size.Y / 2);
        return (fromTop < MapCorner.Y && middle.X - (size.X / 2) < MapCorner.X - corner.X)
            || (fromTop < Score.Y && MathF.Abs(middle.X) - (size.X / 2) < Score.X);
    }

    /// <summary>Just over what is covered from this place; null where nothing is.</summary>
    private float? FindFreeHeight(Vector2 place, Vector2 size)
    {
        if (MathF.Abs(place.X) < Crosshair.X && MathF.Abs(place.Y) < Crosshair.Y) return Crosshair.Y;
        foreach (var (foot, other) in _taken)
        {
            var top = foot.Y + other.Y;
            if (MathF.Abs(place.X - foot.X) < (size.X + other.X) / 2 && place.Y < top && place.Y + size.Y > foot.Y) return top;
        }

        return null;
    }
}
