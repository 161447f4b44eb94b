using Engine;

namespace Client.Screens;

/// <summary>The parts of the popup that tells one news item.</summary>
public sealed class NewsPopupWidget : Component
{
    public Text TitleText = null!;
    public Text DescriptionText = null!;

    /// <summary>Takes the item's own picture, as <see cref="ButtonsContainer"/> takes its own button.</summary>
    public RectTransform PrefabContainer = null!;
    public RectTransform ButtonsContainer = null!;

    /// <summary>Follows the item's link.</summary>
    public Button Button = null!;
    public Button OkButton = null!;
    public Button CloseButton = null!;

    /// <summary>All around the popup.</summary>
    public Button CloseBack = null!;
}
