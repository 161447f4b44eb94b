namespace Nexarch.Common;

/// <summary>Names the build that runs: what a log or a status page shows about the code.</summary>
public sealed class BuildInfo(string codeVersion, string commitHash, string branch, string buildId)
{
    public string CodeVersion { get; } = codeVersion;

    public string CommitHash { get; } = commitHash;

    public string Branch { get; } = branch;

    public string BuildId { get; } = buildId;
}
