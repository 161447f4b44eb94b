namespace Tharn.Common.Logger;

/// <summary>Keeps exceptions that did not end the program, for whoever looks into them later.</summary>
public interface ICrashReporter
{
    void RecordCustomException(string name, string reason, string? stackTrace);
}
