namespace Tharn.Startup;

public sealed partial class LaunchSettings
{
    /// <summary>The installation that a process talks to.</summary>
    public enum EnvironmentType
    {
        Production = 0,
        PreProduction = 1,
        Stage = 2,
        Local = 3,
        LocalMeta = 10,
    }
}
