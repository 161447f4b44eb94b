namespace Engine.Desktop;

/// <summary>A framebuffer with its colour and depth.</summary>
internal sealed unsafe class GlTarget : RenderTarget
{
    private readonly uint _depthBuffer;

    public GlTarget(in TargetPlan plan) : base(plan)
    {
        (Framebuffer, TextureId) = (Gl.New(Gl.GenFramebuffers), Gl.New(Gl.GenTextures));
        Gl.BindFramebuffer(Gl.Framebuffer, Framebuffer);
        Gl.BindForLoading(TextureId);
        var isDepth = plan.Format is TargetFormat.ShadowMap or TargetFormat.Depth;
        Gl.TexImage2D(
            Gl.Texture2D, 0, (int)(isDepth ? Gl.DepthComponent16 : Gl.Rgba8), plan.Width, plan.Height, 0,
            isDepth ? Gl.DepthComponent : Gl.Rgba, isDepth ? Gl.UnsignedShort : Gl.UnsignedByte, null);
        Gl.TexParameteri(Gl.Texture2D, Gl.MinFilter, Gl.Linear);
        Gl.TexParameteri(Gl.Texture2D, Gl.MagFilter, Gl.Linear);
        Gl.TexParameteri(Gl.Texture2D, Gl.WrapS, Gl.ClampToEdge);
        Gl.TexParameteri(Gl.Texture2D, Gl.WrapT, Gl.ClampToEdge);
        if (plan.Format == TargetFormat.ShadowMap)
        {
            Gl.TexParameteri(Gl.Texture2D, Gl.CompareMode, Gl.CompareToTexture);
            Gl.TexParameteri(Gl.Texture2D, Gl.CompareFunction, Gl.LessOrEqual);
        }

        Gl.FramebufferTexture2D(Gl.Framebuffer, isDepth ? Gl.DepthAttachment : Gl.ColorAttachment, Gl.Texture2D, TextureId, 0);
        if (isDepth)
        {
            Gl.DrawBuffer(0);
            Gl.ReadBuffer(0);
        }
        else if (plan.HasDepth)
        {
            _depthBuffer = Gl.New(Gl.GenRenderbuffers);
            Gl.BindRenderbuffer(Gl.Renderbuffer, _depthBuffer);
            Gl.RenderbufferStorage(Gl.Renderbuffer, Gl.DepthComponent24, plan.Width, plan.Height);
            Gl.FramebufferRenderbuffer(Gl.Framebuffer, Gl.DepthAttachment, Gl.Renderbuffer, _depthBuffer);
        }

        if (Gl.CheckFramebufferStatus(Gl.Framebuffer) != Gl.FramebufferComplete)
            throw new NotSupportedException($"This graphics driver can't draw into a {plan.Width}x{plan.Height} {plan.Format} picture.");
    }

    /// <summary>The window itself.</summary>
    public GlTarget(int width, int height) : base(new TargetPlan("Window", width, height, TargetFormat.Color))
    {
    }

    public uint Framebuffer { get; }

    public uint TextureId { get; }

    public void Delete()
    {
        Gl.End(Gl.DeleteFramebuffers, Framebuffer);
        Gl.End(Gl.DeleteTextures, TextureId);
        Gl.End(Gl.DeleteRenderbuffers, _depthBuffer);
    }
}
