/** What a processor that plays graphics card can do at a bearable speed. */
const SLOW_UNITS = 4;

/** The canvas's way to the graphics card, with what the renderer needs of it. */
export function openContext(canvas: HTMLCanvasElement): WebGL2RenderingContext {
  const context = canvas.getContext('webgl2', {
    alpha: false,
    antialias: false,
    stencil: true,
    powerPreference: 'high-performance',
  });
  if (!context) throw new Error('This browser does not offer WebGL 2, which the game is drawn with.');
  const info = context.getExtension('WEBGL_debug_renderer_info');
  const card = info ? String(context.getParameter(info.UNMASKED_RENDERER_WEBGL)) : '';
  if (/swiftshader|llvmpipe|software/i.test(card)) {
    // Shaders that choose among many pictures are what costs most without a card.
    const ask = context.getParameter.bind(context);
    context.getParameter = (name: number) =>
      name === context.MAX_TEXTURE_IMAGE_UNITS ? SLOW_UNITS : (ask(name) as unknown);
  }
  return context;
}
