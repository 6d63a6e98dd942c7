/*
 * Compares the engine with plain PixiJS on the same board and also measures popups and saving.
 * `bench` opens the host, boots the engine, loads the art and hands a finished scene to `Bench`.
 * The constructor attaches that scene, steps once and takes a plain copy of the resulting view.
 * `run` then counts draw calls at full canvas size and does the timing on a canvas of one pixel.
 * The measurements share one engine and one scene, so each must stop what it started before the
 * next begins.
 */
import { Container } from 'pixi.js';
import { timeSaveSteps } from '#data/testing/saveSteps';
import { Opacity } from '#engine/components/Opacity';
import { engine } from '#engine/Engine';
import type { Node } from '#engine/Node';
import { tween } from '#engine/Tween';
import { connectHost } from '#framework/host/ports';
import { WebHost } from '../WebHost';
import { barePicture } from './barePicture';
import { type Art, type BoardScene, boardScene } from './boardScene';
import { loadArt } from './loadArt';
import { compareTimes, countDraws, median, withoutPainting } from './timing';

/** Results for `npm run bench`. Times are in milliseconds. */
export interface BenchResults {
  readonly drawCalls: { readonly engine: number; readonly bare: number };
  readonly idle: { readonly engine: number; readonly bare: number; readonly unchanged: number };
  readonly tweens: { readonly engine: number; readonly bare: number };
  /**
   * Growth over all 200 openings together, not for one opening.
   */
  readonly popups: { readonly nodes: number; readonly kilobytes: number };
  /** Time of one save for a player with much progress. */
  readonly saveStep: number;
}

/**
 * Must not be larger than the number of items in the scene, which is 63, or the constructor
 * throws.
 */
const MOVING_ITEMS = 40;
const FRAME = 1 / 60;
const OPENINGS = 200;
const SAVES = 40;
const TRIES = 5;

/** Returns the milliseconds that one save takes: the lowest median of several runs. */
const timeSave = (): number => Math.min(...Array.from({ length: TRIES }, () => median(timeSaveSteps(SAVES))));

/** Finds the group of items by its number of children. */
function findGroup(view: Container, size: number): Container | undefined {
  // The exact number of children tells the layers apart: the items layer has 63, the orders layer
  // only 10. The first match in depth-first order wins.
  if (view.isRenderGroup && view.children.length === size) return view;
  for (const child of view.children) {
    const found = findGroup(child, size);
    if (found) return found;
  }
  return undefined;
}

class Bench {
  /**
   * Reads the parameter property `host`, so the build must assign parameter properties before
   * field initialisers run.
   */
  private readonly renderer = this.host.renderer;
  private readonly bare: Container;
  private readonly movers: Container[];

  constructor(
    private readonly host: WebHost,
    private readonly art: Art,
    private readonly scene: BoardScene,
  ) {
    engine.root.addChild(scene.root);
    engine.step(FRAME);
    const view = engine.root.view as Container;
    const world = view.parent as Container;
    // Takes over the position and scale of the root view's parent, so that the copy is drawn at
    // the same place and size as the game.
    this.bare = new Container({ position: world.position, scale: world.scale });
    this.bare.addChild(barePicture(view));
    this.movers = (findGroup(this.bare, scene.items.length)?.children ?? []).slice(0, MOVING_ITEMS);
    if (this.movers.length !== MOVING_ITEMS) throw new Error('The plain picture of the board has no items to move.');
  }

  async run(): Promise<BenchResults> {
    const { gl } = this.renderer.pixi;
    const bare = countDraws(gl, () => this.drawBare());
    const drawCalls = { engine: countDraws(gl, () => this.step()), bare };
    const results = await withoutPainting(this.host.canvas, async () => {
      const [gameTime = 0, bare = 0] = compareTimes([() => this.step(), () => this.drawBare()]);
      // Unlike `step`, this does not invalidate the renderer first, so it times a frame in which
      // nothing has changed.
      const [unchanged = 0] = compareTimes([() => engine.step(FRAME)]);
      const idle = { engine: gameTime, bare, unchanged };
      // The properties are evaluated in the order written: `move` has stopped its tweens before
      // the popups are measured, and saving comes last.
      return {
        drawCalls,
        idle,
        tweens: this.move(),
        popups: await this.openPopups(),
        saveStep: timeSave(),
      };
    });
    // Giving a canvas its size back clears it, so the board is drawn once more.
    this.step();
    return results;
  }

  private step(): void {
    this.renderer.invalidate();
    engine.step(FRAME);
  }

  private drawBare(): void {
    this.renderer.pixi.render({ container: this.bare });
  }

  /** Measures the movement of 40 items in the game and in plain PixiJS. */
  private move(): { engine: number; bare: number } {
    // `compareTimes` calls each function 30 * 60 * 5 = 9000 times, which is 150 seconds of game
    // time. The one-second movement therefore has to repeat without end.
    for (const node of this.scene.items.slice(0, MOVING_ITEMS)) {
      const { x, y } = node;
      tween(node)
        .to(0.5, { x: x + 20, y: y + 10, scale: 1.1 }, { easing: 'sineInOut' })
        .to(0.5, { x, y, scale: 1 }, { easing: 'sineInOut' })
        .repeatForever()
        .start();
    }
    const starts = this.movers.map(({ x, y, scale }) => ({ x, y, scale: scale.x }));
    let time = 0;
    const moveBareItems = () => {
      time += FRAME;
      // Follows the same curve as the two eased tweens: `share` is 0 at the start, 0.5 after a
      // quarter of a second, 1 after half a second and 0 again after one second.
      const share = (1 - Math.cos(Math.PI * 2 * time)) / 2;
      for (const [index, mover] of this.movers.entries()) {
        const start = starts[index];
        if (!start) continue;
        // Computed from the starting values in every frame, so no rounding errors add up. The y
        // axis of PixiJS points down, so the tween's `y + 10` becomes a subtraction.
        mover.position.set(start.x + 20 * share, start.y - 10 * share);
        mover.scale.set(start.scale * (1 + 0.1 * share));
      }
      this.drawBare();
    };
    const [gameTime = 0, bare = 0] = compareTimes([() => engine.step(FRAME), moveBareItems]);
    // Tweens that repeat forever would otherwise keep running during the popup measurement and add
    // to its work.
    for (const node of this.scene.items) engine.tweens.stopAllByTarget(node);
    return { engine: gameTime, bare };
  }

  /** Opens and closes a window many times. Returns the nodes and the memory that are not released. */
  private async openPopups(): Promise<{ nodes: number; kilobytes: number }> {
    const openAndClose = () => {
      const popup: Node = boardScene(this.art).root;
      popup.addComponent(Opacity).opacity = 128;
      engine.root.addChild(popup);
      // The popup gets one frame while it is open, and another after `destroy`, so that the engine
      // has handled both changes before the next opening or the count.
      engine.step(FRAME);
      popup.destroy();
      engine.step(FRAME);
    };
    // These 50 openings fill caches and make one-time allocations before the first measurement, so
    // that they do not count as growth.
    for (let warm = 0; warm < OPENINGS / 4; warm++) openAndClose();
    const before = await this.measureMemory();
    for (let opening = 0; opening < OPENINGS; opening++) openAndClose();
    const after = await this.measureMemory();
    return { nodes: after.nodes - before.nodes, kilobytes: Math.round((after.bytes - before.bytes) / 1024) };
  }

  private async measureMemory(): Promise<{ nodes: number; bytes: number }> {
    const { gc } = globalThis as unknown as { gc?: () => void };
    // Repeated, because the browser does not free all memory in one run.
    for (let turn = 0; turn < 4; turn++) {
      // `gc` exists only if the browser was started with it exposed. Otherwise this loop merely
      // waits about 80 milliseconds.
      gc?.();
      await new Promise((done) => setTimeout(done, 20));
    }
    // Not every browser has `performance.memory`. Without it both readings are 0, and so is the
    // reported growth in kilobytes.
    const { memory } = performance as unknown as { memory?: { usedJSHeapSize: number } };
    return { nodes: this.renderer.viewCount, bytes: memory?.usedJSHeapSize ?? 0 };
  }
}

/** Called by `npm run bench` with the folder of each bundle. */
async function bench(bundles: { readonly [name: string]: string }): Promise<BenchResults> {
  const frame = document.body;
  const host = await WebHost.open({
    frame,
    background: 0xc3ecdd,
    fonts: '/fonts',
    bundles: '/assets/',
    storePrefix: 'bench.',
  });
  engine.boot(host);
  connectHost(host);
  const art = await loadArt(bundles);
  return new Bench(host, art, boardScene(art)).run();
}

// A module's functions are not global, so the page's window gets this one explicitly.
Object.assign(window, { bench });
