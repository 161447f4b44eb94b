namespace VX.Common.Responses;

/// <summary>Answers a callback at once, on the caller's thread.</summary>
public static class ResponseExtensions
{
    public static void Call(this Action<SimpleResponse> callback) => callback(new SimpleResponse());

    public static void Call(this Action<SimpleResponse> callback, Exception? error) => callback(new SimpleResponse(error));

    public static void Call<T>(this Action<ObjectResponse<T>> callback, T value) => callback(new ObjectResponse<T>(value));

    public static void Call<T>(this Action<ObjectResponse<T>> callback, Exception? error) => callback(new ObjectResponse<T>(error));
}
