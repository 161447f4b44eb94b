namespace VX.Common.Responses;

/// <summary>What became of an operation that answers through a callback.</summary>
public class SimpleResponse
{
    public SimpleResponse()
        : this(null)
    {
    }

    /// <summary>Without an error it is a success.</summary>
    public SimpleResponse(Exception? error) => (Error, Success, HasErrors) = (error, error == null, error != null);

    public Exception? Error { get; set; }

    public bool Success { get; set; }

    public bool HasErrors { get; set; }
}
