/*
 * Reads build details from the metadata attributes of the assembly that holds a given type.
 */
using System.Reflection;

namespace Tharn.Meta;

/// <summary>Finds which commit an assembly was built from.</summary>
public static class BuildInfoExtractor
{
    public static BuildInfo FromAssembly<T>()
    {
        var attributes = typeof(T).Assembly.GetCustomAttributes<AssemblyMetadataAttribute>().ToList();
        var commit = GetAttrValue(attributes, "CommitHash", "");
        return new BuildInfo(commit, commit, GetAttrValue(attributes, "BranchName", ""), "");
    }

    /// <summary>
    /// A missing key or a null value gives the default, but a key that occurs twice makes
    /// SingleOrDefault throw.
    /// </summary>
    public static string GetAttrValue(IEnumerable<AssemblyMetadataAttribute> attributes, string attributeName, string defaultValue) =>
        attributes.SingleOrDefault(attribute => attribute.Key == attributeName)?.Value ?? defaultValue;
}
