/*
 * Holds the state of one download across its attempts: where from and to, the callbacks, the
 * attempts left, the byte counts and the clock. Process starts an attempt by restarting the clock
 * and calling DownloadAction, which must be set by then. OnProgress and OnAttemptFinish record how
 * the attempt goes, and CheckHash judges the temporary file.
 */
using System.Diagnostics;

namespace VX.ResourceSystem;

/// <summary>One file on its way here, over as many attempts as it needs.</summary>
public class DownloadFileRequest(
    Uri uri, string localPath, OnProgress progress, OnResponse onResponse, short attemptsLeft, Func<string, Exception?>? checkHash,
    long size)
{
    public Uri Uri { get; } = uri;

    public string LocalPath { get; } = localPath;

    public string LocalTempPath => LocalPath + ".tmp";

    public OnProgress Progress { get; } = progress;

    public OnResponse OnResponse { get; } = onResponse;

    public short AttemptsLeft { get; set; } = attemptsLeft;

    /// <summary>Of the right file, whatever a server says; 0 where unknown.</summary>
    public long Size { get; } = size;

    /// <summary>
    /// Starts as the expected size and is overwritten by each progress report, while Size keeps the
    /// expected value.
    /// </summary>
    public long TotalBytesToReceive { get; private set; } = size;

    public long BytesReceived { get; private set; }

    public long BytesLeft => TotalBytesToReceive - BytesReceived;

    /// <summary>Performs one attempt.</summary>
    public Action<DownloadFileRequest>? DownloadAction { get; set; }

    public Stopwatch DownloadTimeStopwatch { get; } = new();

    /// <summary>Of the current attempt, in milliseconds.</summary>
    public long Duration => DownloadTimeStopwatch.ElapsedMilliseconds;

    public Func<string, Exception?>? CheckHashFunc { get; } = checkHash;

    public void Process()
    {
        DownloadTimeStopwatch.Restart();
        DownloadAction!(this);
    }

    public void OnProgress(long totalBytesToReceive, long bytesReceived)
    {
        (TotalBytesToReceive, BytesReceived) = (totalBytesToReceive, bytesReceived);
        // 50 of 200 bytes report 0.25; a total of zero or less reports 0, which avoids a division
        // by zero.
        Progress(totalBytesToReceive > 0 ? (float)bytesReceived / totalBytesToReceive : 0);
    }

    public void OnAttemptFinish() => DownloadTimeStopwatch.Stop();

    /// <summary>
    /// Without a check function the error is null and the file passes.
    /// </summary>
    public bool CheckHash(out Exception? error) => (error = CheckHashFunc?.Invoke(LocalTempPath)) is null;
}
