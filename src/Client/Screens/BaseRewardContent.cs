namespace Client.Screens;

/// <summary>Something a player gets or may get, as cards and tooltips show it. One class for each kind derives from it.</summary>
public abstract class BaseRewardContent
{
    public bool IsOffer { get; set; }

    public bool IsFree { get; set; }

    public bool IsBonus { get; set; }

    /// <summary>The share that comes from premium.</summary>
    public bool IsPremiumBonus { get; set; }

    public int OfferUiSlotId { get; set; }

    /// <summary>0 where the part has no place in the offer's picture.</summary>
    public int OfferRenderSlotId { get; set; }
}
