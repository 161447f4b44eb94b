using VX.Common.Responses;

namespace VX.ResourceSystem;

/// <summary>How far an operation is, from 0 to 1.</summary>
public delegate void OnProgress(float progress);

public delegate void OnResponse(SimpleResponse response);

public delegate void OnResponse<T>(ObjectResponse<T> response);

/// <summary>Answers the callbacks that requests and loaders are given.</summary>
public static class RequestExtensions
{
    public static void Call(this OnResponse callback) => callback(new SimpleResponse());

    public static void Call(this OnResponse callback, Exception? error) => callback(new SimpleResponse(error));

    public static void Call<T>(this OnResponse<T> callback, T resource) => callback(new ObjectResponse<T>(resource));

    public static void Call<T>(this OnResponse<T> callback, Exception? error) => callback(new ObjectResponse<T>(error));
}
