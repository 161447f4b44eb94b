namespace VX.Common.Responses;

/// <summary>What an operation that ends later tells its caller: it went well, or the error.</summary>
public class SimpleResponse
{
    public SimpleResponse() : this(null)
    {
    }

    public SimpleResponse(Exception? error) => (Error, Success, HasErrors) = (error, error is null, error is not null);

    public Exception? Error { get; set; }

    public bool Success { get; set; }

    public bool HasErrors { get; set; }
}

/// <summary>A response that brings a result when all went well.</summary>
public class ObjectResponse<T> : SimpleResponse
{
    public ObjectResponse(T value) => Object = value;

    public ObjectResponse(Exception? error) : base(error)
    {
    }

    public T? Object { get; set; }
}
