namespace Tharn.Net.Gameplay;

public enum EnvironmentType
{
    Debug = 0,
    Release = 1,
}

/// <summary>Which kind of build runs.</summary>
public interface IEnvironmentTypeProvider
{
    EnvironmentType EnvironmentType { get; }
}

/// <summary>Takes the platform's word for it.</summary>
public sealed class EnvironmentTypeProvider : IEnvironmentTypeProvider
{
    public EnvironmentType EnvironmentType => Engine.Device.IsDebugBuild ? EnvironmentType.Debug : EnvironmentType.Release;
}
