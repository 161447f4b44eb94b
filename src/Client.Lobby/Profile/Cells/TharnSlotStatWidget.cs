/*
 * Writes one line for a team's place, either with the creature's name, level and power or with
 * words for a free place, and styles it by rank.
 */
using Client.Texts;
using Client.View;
using Engine;

namespace Client.Lobby;

/// <summary>A line that tells who stands in a place of a team.</summary>
public sealed class TharnSlotStatWidget : Component
{
    /// <summary>
    /// The name of a text style, used where a rank would otherwise stand.
    /// </summary>
    private const string Empty = "Empty";

    [Authored]
    private Text _text = null!;

    /// <summary>By rank, or "Empty".</summary>
    [Authored]
    private ColorStyleComponent _textStyle = null!;

    /// <summary>By rank.</summary>
    [Authored]
    private BaseStyleComponent _iconStyle = null!;

    public void SetTharnSlotStatData(TharnSlotStatsData data)
    {
        var slot = SlotNumber.ToRoman(data.SlotId);
        // A free place has no rank to show, so the icon is hidden and its style is left unwritten.
        _iconStyle.SceneObject.Active = data.Tharn is not null;
        if (data.Tharn is not { } tharn)
        {
            _textStyle.ApplyStyle(Empty);
            _text.Localize("profile.stat.dropteam.tharns.out.of.slot", slot);
            return;
        }

        _textStyle.ApplyStyle(tharn.Rank);
        _iconStyle.ApplyStyle(tharn.Rank);
        _text.Localize("profile.stat.dropteam.tharns.in.slot", slot, "@" + tharn.Name, tharn.Level, tharn.Power);
    }
}
