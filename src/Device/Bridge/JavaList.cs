namespace VX.NativeServices;

/// <summary>A sequence in the form in which the device's classes take one.</summary>
public static class JavaList
{
    internal const string ClassName = "java.util.ArrayList";

    /// <returns>Null for no sequence.</returns>
    public static IJavaObject? ToJavaList<T>(this IEnumerable<T>? list, IJavaBridge bridge)
    {
        if (list is null) return null;
        var javaList = bridge.Create(ClassName);
        foreach (var element in list) javaList.Call("add", element);
        return javaList;
    }
}
