namespace Tharn.Meta;

/// <summary>Whether promo videos are shown at all.</summary>
public sealed class PromoVideoConfig(bool promoVideoEnabled)
{
    public bool PromoVideoEnabled { get; } = promoVideoEnabled;

    public static Validated<PromoVideoConfig> Create(ICatalog catalog) =>
        catalog.BoolSetting("promo_video", false).Map(enabled => new PromoVideoConfig(enabled));
}

/// <summary>The promo video of a creature or an offer, with links of their own for three groups of an experiment.</summary>
public sealed class PromoVideoUrl(Option<string> url, Option<string> urlAGroup, Option<string> urlBGroup, Option<string> urlCGroup)
{
    public static readonly ExperimentId ExperimentId = TharnExperiments.PromoVideoUrl;

    private static readonly BundlePath PromoVideoUrlAttr = "PromoVideoURL";

    public static PromoVideoUrl From(IBundleAttributeProvider attributes) => new(
        attributes.GetStringOptional(PromoVideoUrlAttr),
        attributes.GetStringOptional(PromoVideoUrlAttr + "A"),
        attributes.GetStringOptional(PromoVideoUrlAttr + "B"),
        attributes.GetStringOptional(PromoVideoUrlAttr + "C"));

    /// <summary>The groups A to C have links of their own, which may be none; everybody else gets the common one.</summary>
    public Option<string> Resolve(ExperimentsSnapshot experiments) =>
        experiments.GetExperimentGroup(ExperimentId).GetOrElse(ExperimentGroup.None) switch
        {
            ExperimentGroup.A => urlAGroup,
            ExperimentGroup.B => urlBGroup,
            ExperimentGroup.C => urlCGroup,
            _ => url,
        };
}
