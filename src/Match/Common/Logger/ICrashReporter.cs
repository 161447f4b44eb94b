namespace Tharn.Common.Logger;

/// <summary>Keeps exceptions that did not end the program, for whoever looks into them later.</summary>
public interface ICrashReporter
{
    void RecordCustomException(string name, string reason, string? stackTrace);

    /// <summary>Goes with every report from now on.</summary>
    /// <param name="value">A text or a whole number.</param>
    void SetProperty(string key, object value)
    {
    }
}
