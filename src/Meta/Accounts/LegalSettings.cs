namespace Tharn.Meta;

/// <summary>What a player has to agree to, and where it can be read.</summary>
public sealed record LegalSettings(int GdprVersion, string TermsOfServiceUrl, string PrivacyPolicyUrl)
{
    public static Validated<LegalSettings> Create(ICatalogData catalog)
    {
        return Validate.ShouldHasIntAttr(catalog.Settings, "gdpr_version", Settings.ErrorLocation).FlatMap(gdprVersion =>
            Link("meta_TermsOfServiceUrl").FlatMap(terms =>
                Link("meta_PrivacyPolicyUrl").Map(privacy => new LegalSettings(gdprVersion, terms, privacy))));

        Validated<string> Link(BundlePath path) => Validate.ShouldHasStringAttr(catalog.Settings, path, "", Settings.ErrorLocation);
    }
}
