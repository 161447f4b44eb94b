namespace Tharn.Server;

/// <summary>How a game server is managed from outside its matches.</summary>
public static class GameManagement
{
    /// <summary>Works beside the matches, on the server's thread. Put it into <see cref="ServerEngineRunner.Services"/>.</summary>
    public interface IService
    {
        void Start();

        /// <summary>Once a frame, after the matches.</summary>
        void Update();

        void Stop();
    }
}
