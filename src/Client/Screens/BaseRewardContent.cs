using Tharn.Meta;

namespace Client.Screens;

/// <summary>Something a player gets or may get, as cards and tooltips show it. One class for each kind derives from it.</summary>
public abstract class BaseRewardContent : IComparable<BaseRewardContent>
{
    public bool IsOffer { get; set; }

    public bool IsFree { get; set; }

    public bool IsBonus { get; set; }

    /// <summary>The share that comes from premium.</summary>
    public bool IsPremiumBonus { get; set; }

    public int OfferUiSlotId { get; set; }

    /// <summary>0 where the part has no place in the offer's picture.</summary>
    public int OfferRenderSlotId { get; set; }

    /// <summary>Kinds with a smaller one are shown first.</summary>
    protected virtual int KindOrder => 11;

    public void SetOfferContentPart(IOfferContentPart part) =>
        (IsOffer, IsFree, IsBonus, OfferUiSlotId, OfferRenderSlotId) = (true, part.IsFree, part.IsBonus, part.UiSlotId,
            part.RenderSlotId.GetOrElse(0));

    /// <summary>The order in which rewards are shown.</summary>
    public int CompareTo(BaseRewardContent? other) =>
        other is null ? -1 : KindOrder != other.KindOrder ? KindOrder.CompareTo(other.KindOrder) : CompareWithinKind(other);

    /// <summary>The same thing, so that one cell may show both.</summary>
    public bool Equals(BaseRewardContent? other) => other?.GetType() == GetType() && IsSameThing(other);

    /// <summary>Takes over what an equal reward holds.</summary>
    public virtual void Merge(BaseRewardContent other)
    {
    }

    protected virtual int CompareWithinKind(BaseRewardContent other) => 0;

    /// <param name="other">Of the same class.</param>
    protected virtual bool IsSameThing(BaseRewardContent other) => false;
}
