namespace VX.Common.Responses;

/// <summary>Answers a caller's callback at once, on this thread.</summary>
public static class ResponseExtensions
{
    public static void Call(this Action<SimpleResponse> callback) => callback(new SimpleResponse());

    public static void Call(this Action<SimpleResponse> callback, Exception? exception) => callback(new SimpleResponse(exception));

    public static void Call<T>(this Action<ObjectResponse<T>> callback, T value) => callback(new ObjectResponse<T>(value));

    public static void Call<T>(this Action<ObjectResponse<T>> callback, Exception? exception) => callback(new ObjectResponse<T>(exception));
}
