using Nexarch.Common;
using Tharn.Meta;

namespace Client.Lobby;

/// <summary>Shows a creature that nobody gets.</summary>
public interface IFakeTharnContentPart : IContentPart;

/// <summary>
/// A creature on the card of an offer that sells none, looking as it says and not as the catalog does. For offers that code puts together.
/// </summary>
public sealed record FakeTharnOfferContent(TharnRenderData TharnRenderData) : IOfferContentPart, IFakeTharnContentPart
{
    public int UiSlotId => 0;

    public Option<int> RenderSlotId { get; set; }

    public bool IsFree => false;

    public bool IsBonus => false;

    /// <summary>Nothing can be made of it but its picture.</summary>
    public T Accept<T>(IContentPartVisitor<T> visitor) => throw new NotImplementedException();
}
