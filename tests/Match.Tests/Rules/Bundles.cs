using Nexarch.Domain.Model.Bundles;

namespace Tharn.Tests.Rules;

internal static class Bundles
{
    public static ReadonlyBundle Of(params (string Path, BundleValue Value)[] attributes) =>
        new(attributes.ToDictionary(pair => (BundlePath)pair.Path, pair => pair.Value), copyOnWrite: true);
}
