namespace Engine.Desktop.Tests;

public class WindowSizeTests
{
    [Theory]
    [InlineData(1920, 1080, 1, 1280, 720)]
    [InlineData(1024, 768, 1, 1024, 720)]
    [InlineData(3840, 2160, 2, 2560, 1440)]
    [InlineData(1920, 1080, 1.5, 1645, 925)]
    [InlineData(1440, 2560, 2, 1440, 810)]
    public void AWindowGrowsWithTheLettersOfTheDesktopAndFits(int mostWidth, int mostHeight, float letters, int width, int height) =>
        Assert.Equal((width, height), GameWindow.Fit(1280, 720, letters, mostWidth, mostHeight));
}
