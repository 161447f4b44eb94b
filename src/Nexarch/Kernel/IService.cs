namespace Nexarch.Common;

/// <summary>A long-lived service that its host starts and stops.</summary>
public interface IService
{
    string Name { get; }

    void Start();

    void Stop();
}
