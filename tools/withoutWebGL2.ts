/** Disables WebGL 2 in a page, as on old phones. Call it before the page's own scripts run. */
export function withoutWebGL2(): void {
  const { getContext } = HTMLCanvasElement.prototype;
  HTMLCanvasElement.prototype.getContext = function (this: HTMLCanvasElement, type: string, options?: unknown) {
    return type === 'webgl2' ? null : Reflect.apply(getContext, this, [type, options]);
  } as typeof getContext;
}
