import type { TextureSource } from 'pixi.js';
import { PlayerManager } from '#data/PlayerManager';
import { engine } from '#engine/Engine';
import type { Node } from '#engine/Node';
import type { PixiRenderer } from '#hosts/web/PixiRenderer';
import type { WebHost } from '#hosts/web/WebHost';
import { countGameObjects, type Sample } from '../soak/growthChecks';
import { DisplayCheck } from './DisplayCheck';
import { readScreen, type ScreenState } from './readScreen';

/* Functions that tests call in the browser page. They read the screen for a bot, and measure the game. */

export { countNodesByPath } from '../soak/growthChecks';

const host = () => engine.host as WebHost;

const displayCheck = new DisplayCheck();
/** Returns the differences between the screen and the save that have lasted for several seconds. */
export const findDisplayFaults = (): string[] => [...displayCheck.faults];

/** Returns what the player sees. Positions are in CSS pixels of the browser page. */
export function readPageScreen(): ScreenState {
  displayCheck.watch(engine.time);
  const { left, top } = host().canvas.getBoundingClientRect();
  return readScreen((world) => {
    const { x, y } = engine.screen.toWindow(world);
    return { x: x + left, y: y + top };
  });
}

/**
 * Returns the number of nodes that the renderer keeps although they are not in the scene, by the name of their topmost
 * parent.
 */
export function countDetachedNodes(): Sample {
  const places: Record<string, number> = {};
  const views: ReadonlySet<{ readonly node: Node }> = Reflect.get(host().renderer, 'views');
  for (const { node } of views) {
    let top = node;
    while (top.parent) top = top.parent;
    if (top !== engine.root) places[top.name] = (places[top.name] ?? 0) + 1;
  }
  return places;
}

const frameTimes: number[] = [];

/** Sets the speed of the game, and starts to measure the duration of each frame. */
export function startMeasuring(speed: number): void {
  engine.timeScale = speed;
  const step = engine.step.bind(engine);
  engine.step = (dt) => {
    const start = performance.now();
    step(dt);
    frameTimes.push(performance.now() - start);
  };
}

/** Returns the size of a texture in memory, with its mipmaps. */
const bytesOf = ({ pixelWidth, pixelHeight, mipLevelCount }: TextureSource): number =>
  pixelWidth * pixelHeight * (mipLevelCount > 1 ? 16 / 3 : 4);

export function measure(): Sample {
  const save = PlayerManager.instance?.userData;
  if (!save) throw new Error('There is no save to measure.');
  const renderer = host().renderer as PixiRenderer;
  // The list of the renderer has empty entries for released textures.
  const textures = renderer.pixi.texture.managedTextures.filter((each: TextureSource | null) => each !== null);
  const frames = frameTimes.splice(0).sort((a, b) => a - b);
  const at = (share: number) => Math.round((frames[Math.floor(frames.length * share)] ?? 0) * 100) / 100;
  return {
    ...countGameObjects(save),
    detachedNodes: Object.values(countDetachedNodes()).reduce((sum, count) => sum + count, 0),
    textures: textures.length,
    textureMB: Math.round(textures.reduce((sum, each) => sum + bytesOf(each), 0) / 2 ** 20),
    frameMs: at(0.5),
    slowMs: at(0.99),
  };
}
