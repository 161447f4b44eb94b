namespace VX.ResourceSystem;

/// <summary>Fetches files from afar.</summary>
public interface IFileLoader
{
    /// <summary>Downloads to the temporary path first; the response comes once, with the checked file at its path, or the error.</summary>
    /// <param name="checkHash">Gets the temporary path; an error from it fails the download.</param>
    /// <param name="size">In bytes; 0 where unknown.</param>
    /// <returns>Null where the address is none that can be loaded.</returns>
    DownloadFileRequest? LoadFile(
        string url, string path, OnProgress onProgress, OnResponse onResponse, Func<string, Exception?>? checkHash, long size);
}
