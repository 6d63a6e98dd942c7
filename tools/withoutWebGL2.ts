/** Runs in a page before its own scripts. The page's canvases offer WebGL 1 only, as on old phones. */
export function withoutWebGL2(): void {
  const { getContext } = HTMLCanvasElement.prototype;
  HTMLCanvasElement.prototype.getContext = function (this: HTMLCanvasElement, type: string, options?: unknown) {
    return type === 'webgl2' ? null : Reflect.apply(getContext, this, [type, options]);
  } as typeof getContext;
}
