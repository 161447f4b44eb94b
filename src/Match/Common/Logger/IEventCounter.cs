namespace Tharn.Common.Logger;

/// <summary>Counts events by their time. Every thread that logs calls it, so it must take calls at the same time.</summary>
public interface IEventCounter
{
    void Add(double time);
}
