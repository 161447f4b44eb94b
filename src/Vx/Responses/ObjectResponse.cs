namespace VX.Common.Responses;

/// <summary>What became of an operation, and the object that it was for.</summary>
public class ObjectResponse<T> : SimpleResponse
{
    public ObjectResponse(T value) => Object = value;

    public ObjectResponse(Exception? error)
        : base(error)
    {
    }

    public T? Object { get; set; }
}
