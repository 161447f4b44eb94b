using Nexarch.Domain.Model.Bundles;

namespace Tharn.Tests.RuleBooks;

internal static class Bundles
{
    public static ReadonlyBundle Of(params (string Path, BundleValue Value)[] attributes) =>
        new(attributes.ToDictionary(pair => (BundlePath)pair.Path, pair => pair.Value), copyOnWrite: true);
}
