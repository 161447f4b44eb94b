namespace VX.ResourceSystem;

/// <summary>Where assets lie, by lower-case key.</summary>
public class PathManifest : Dictionary<string, string>;
