using System.Text;

namespace Engine.Tests;

public class VectorPictureTests
{
    [Theory]
    [InlineData("M2 0H8V10H2Z", 60)]
    [InlineData("M5 0A5 5 0 0 1 5 10A5 5 0 0 1 5 0Z", 78.5f)]
    [InlineData("M0 0H10V10H0ZM2 2H8V8H2Z", 64)]
    [InlineData("m0 0l10 0q0 10-10 10z", 83.3f)]
    [InlineData("M0 0L10 0C10 5.52 5.52 10 0 10Z", 78.5f)]
    public void PathsCoverTheAreaThatTheyEnclose(string path, float expected)
    {
        var picture = VectorPicture.Read(Encoding.UTF8.GetBytes($"""<svg viewBox="0 0 10 10"><path d="{path}"/></svg>"""), 4);

        Assert.Equal((40, 40), (picture.Width, picture.Height));
        Assert.Equal(expected, picture.Pixels.Where((_, index) => index % 4 == 3).Sum(alpha => alpha / 255f) / 16, 1f);
    }

    [Fact]
    public void ALargeCircleHasNoCorners()
    {
        var picture = VectorPicture.Read("""<svg viewBox="0 0 200 200"><path d="M100 0A100 100 0 0 1 100 200A100 100 0 0 1 100 0Z"/></svg>"""u8);

        Assert.Equal(1, picture.Pixels.Where((_, index) => index % 4 == 3).Sum(alpha => alpha / 255.0) / (MathF.PI * 200 * 200), 0.002);
    }

    [Fact]
    public void ABlurSoftensAnEdgeAndDoesNotFadeAtTheBorder()
    {
        var picture = VectorPicture.Read("""<svg viewBox="0 0 20 2" filter="blur(2px)"><path d="M0 0H10V2H0Z"/></svg>"""u8, 1);

        var row = picture.Pixels.Where((_, index) => index % 4 == 3).Take(20).Select(alpha => (int)alpha).ToArray();
        Assert.Equal([255, 153, 102, 0], new[] { row[0], row[9], row[10], row[19] }, (one, other) => Math.Abs(one - other) <= 2);
    }

    [Fact]
    public void TheFirstRowOfADrawingIsTheLastOfTheTexture()
    {
        var picture = VectorPicture.Read("""<svg viewBox="0 0 2 2"><path d="M0 0H2V1H0Z"/></svg>"""u8, 1);

        Assert.Equal([0, 0, 255, 255], picture.Pixels.Where((_, index) => index % 4 == 3).Select(alpha => (int)alpha));
    }
}
