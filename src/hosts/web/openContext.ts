import { addExtensions } from './addExtensions';

/** Maximum number of textures in one draw call if the processor does the work of the graphics card. */
const SOFTWARE_TEXTURE_UNITS = 4;

const ATTRIBUTES: WebGLContextAttributes = {
  alpha: false,
  antialias: false,
  stencil: true,
  powerPreference: 'high-performance',
};

/**
 * True if the context is WebGL 1. Checks for a function instead of a class, because mini games may lack the classes of
 * contexts.
 */
export const isWebGL1 = (context: object): boolean => !('texStorage2D' in context);

/** Returns the context of the canvas, and opens it if needed: WebGL 2, or WebGL 1 if the device has no WebGL 2. */
export const contextOf = (canvas: HTMLCanvasElement) =>
  canvas.getContext('webgl2', ATTRIBUTES) ?? canvas.getContext('webgl', ATTRIBUTES);

/** Opens the canvas's context with everything that PixiJS needs. */
export function openContext(canvas: HTMLCanvasElement): WebGL2RenderingContext | WebGLRenderingContext {
  const context = contextOf(canvas);
  if (!context) throw new Error('The game needs WebGL, but this device has neither WebGL 2 nor WebGL 1.');
  if (isWebGL1(context)) addExtensions(context);
  const info = context.getExtension('WEBGL_debug_renderer_info');
  const rendererName = info ? String(context.getParameter(info.UNMASKED_RENDERER_WEBGL)) : '';
  if (/swiftshader|llvmpipe|software/i.test(rendererName)) {
    // Allows fewer textures, because shaders with many textures are slow without a graphics card.
    const getParameter = context.getParameter.bind(context);
    context.getParameter = (name: number) =>
      name === context.MAX_TEXTURE_IMAGE_UNITS ? SOFTWARE_TEXTURE_UNITS : (getParameter(name) as unknown);
  }
  return context;
}
