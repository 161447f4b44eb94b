namespace Tharn.Content;

/// <summary>A thing with levels. Its base blueprint gets the name and "_base", its levels the name and their number.</summary>
public sealed class AuthoredProgression
{
    public string DisplayName = "";

    /// <summary>Those of the base blueprint.</summary>
    public string[] Tags = [];

    /// <summary>Those of the base blueprint, which count wherever a level says nothing else.</summary>
    public AuthoredAttributes Attributes = new();

    /// <summary>What the game reads from the levels alone, and is the same at all of them.</summary>
    public AuthoredAttributes EveryLevel = new();

    /// <summary>What each level changes, from level 1 on.</summary>
    public AuthoredAttributes[] Levels = [];
}
