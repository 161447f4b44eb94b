using Nexarch.Common.Logging;

namespace Tharn.Meta;

/// <summary>A family of offers; scripts ask whether one of it is running.</summary>
public sealed class OfferType(string value) : StringId<OfferType>(value), ILoggable
{
    private static readonly Interner<OfferType> Known = new(text => new OfferType(text));

    public static OfferType ValueOf(string text) => Known.Get(text);

    public LogPair ToLogPair() => new("offer_type", Value);
}
