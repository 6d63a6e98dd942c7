/*
 * Replaces `getContext` so that the imported tests of PixiRenderer run on WebGL 1 with its
 * extensions hidden. Importing that file registers its tests here, and they run after the
 * replacement below is in place. The last test goes further and removes `getExtension` itself.
 */
import { expect, it } from 'vitest';
import { SpriteFrame } from '#engine/assets/assets';
import { Sprite } from '#engine/components/Sprite';
import { TestStage } from './testStage';
import { pageOf } from './textures';
import './PixiRenderer.browser.test';

/* Runs all tests of PixiRenderer again, with WebGL 1 and without the extensions that PixiJS needs. */

let hasExtensions = true;
const { getContext } = HTMLCanvasElement.prototype;

HTMLCanvasElement.prototype.getContext = function (this: HTMLCanvasElement, type: string, options?: unknown) {
  if (type === 'webgl2') return null;
  const context = Reflect.apply(getContext, this, [type, options]) as RenderingContext | null;
  // A canvas returns the same context on each call. Without this check, a second call would
  // overwrite the `getExtension` that `addExtensions` has installed.
  if (context instanceof WebGLRenderingContext && !Object.hasOwn(context, 'getExtension')) {
    const ask = context.getExtension.bind(context);
    // The tests use this extension to lose the context.
    const getExtension = (name: string) => (name === 'WEBGL_lose_context' ? ask(name) : null);
    // An own property of undefined hides the method of the prototype.
    Object.assign(context, { getExtension: hasExtensions ? getExtension : undefined });
  }
  return context;
} as typeof getContext;

it('draws without getExtension', async () => {
  // Has to be set before the stage opens, because the flag is read when a context is requested.
  hasExtensions = false;
  const stage = await TestStage.open(20, 20);
  const canvas = document.createElement('canvas');
  canvas.width = canvas.height = 4;
  const paint = canvas.getContext('2d');
  if (paint) paint.fillStyle = '#f00';
  paint?.fillRect(0, 0, 4, 4);
  const shape = { x: 0, y: 0, width: 4, height: 4, trimX: 0, trimY: 0, fullWidth: 4, fullHeight: 4, resolution: 1 };
  stage.add(10, 10, 10, 10).addComponent(Sprite).spriteFrame = new SpriteFrame('red', pageOf(canvas), shape);
  expect(stage.at(10, 10)).toEqual([255, 0, 0]);
  stage.close();
  hasExtensions = true;
});
