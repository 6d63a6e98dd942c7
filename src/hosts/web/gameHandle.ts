import { Label } from '#engine/components/Label';
import { engine } from '#engine/Engine';
import { inspection } from '#engine/inspection';
import type { Point } from '#engine/math';
import type { Node } from '#engine/Node';
import { Entry } from '#framework/Entry';
import { BaseViewController } from '#framework/views/BaseViewController';
import type { WebHost } from './WebHost';

export { grantWishes } from './wishes';

/** A node with its top left corner and size on the page, in pixels. */
export interface FoundNode {
  readonly path: string;
  readonly x: number;
  readonly y: number;
  readonly width: number;
  readonly height: number;
  readonly text: string;
  readonly visible: boolean;
}

/** Longest time that `clock.forward` plays frame by frame. For the rest, only the clocks are set. */
const MAX_PLAYED_SECONDS = 60;
const FRAME_SECONDS = 0.1;
/** Number of frames without activity after which the game counts as idle. */
const IDLE_FRAMES = 5;
const TIMEOUT_MS = 30_000;

const nextFrame = () => new Promise((done) => requestAnimationFrame(done));

/** The object `game` in the browser's console. Tests and screenshots use it, too. */
export class GameHandle {
  readonly clock = { forward: (seconds: number) => this.forward(seconds) };

  constructor(private readonly host: WebHost) {}

  /**
   * Returns all nodes with this name, such as "store_btn". `name` can also be the end of a path, such as
   * "status/store_btn".
   */
  find(name: string): FoundNode[] {
    return this.nodes(name).map((node) => this.describe(node));
  }

  /**
   * Taps the first visible node with this name or path. Returns a message if no node reacts to the touch, or if an
   * unrelated node covers this one.
   */
  async tap(path: string): Promise<string | undefined> {
    const position = this.middle(path);
    const obstacle = this.findObstacle(path);
    this.sendPointer('pointerdown', position);
    await nextFrame();
    this.sendPointer('pointerup', position);
    await nextFrame();
    return obstacle;
  }

  /** Moves a finger from one node to another, over several frames. */
  async drag(from: string, to: string): Promise<void> {
    const [start, end] = [this.middle(from), this.middle(to)];
    this.sendPointer('pointerdown', start);
    const steps = 8;
    for (let step = 1; step <= steps; step++) {
      await nextFrame();
      const share = step / steps;
      this.sendPointer('pointermove', {
        x: start.x + (end.x - start.x) * share,
        y: start.y + (end.y - start.y) * share,
      });
    }
    await nextFrame();
    this.sendPointer('pointerup', end);
    await nextFrame();
  }

  /**
   * Opens a view by the name of its controller. Returns the milliseconds until it is visible. With
   * `bypassesController`, the controller's own `showView` is not called.
   */
  async open(name: string, bypassesController = false): Promise<number> {
    const controller = Entry.getControllerByName(name, BaseViewController);
    if (!controller) throw new Error(`There is no controller "${name}".`);
    const start = performance.now();
    if (bypassesController) controller.viewManager?.showView(controller);
    else controller.showView();
    while (!controller.getView()?.isActive()) {
      await nextFrame();
      if (performance.now() > start + TIMEOUT_MS) throw new Error(`${name} does not open.`);
    }
    await nextFrame();
    return performance.now() - start;
  }

  /** True if a view can be opened by the name of its controller. The code of events is loaded after the start. */
  canOpen(name: string): boolean {
    return Entry.getControllerByName(name, BaseViewController) !== undefined;
  }

  close(name: string): void {
    const controller = Entry.getControllerByName(name, BaseViewController);
    if (controller) controller.viewManager?.hideViewForViewController(controller);
  }

  state(): Record<string, unknown> {
    return inspection.state();
  }

  /** Waits until no tween and no download is running, and `inspection.busy` is false. Endless tweens don't count. */
  async idle(): Promise<void> {
    const end = performance.now() + TIMEOUT_MS;
    for (let idleFrames = 0; idleFrames < IDLE_FRAMES; ) {
      await nextFrame();
      const isActive = inspection.busy || engine.tweens.finiteCount > 0 || engine.assets.downloads.count > 0;
      idleFrames = isActive ? 0 : idleFrames + 1;
      if (performance.now() < end) continue;
      const { tweens, assets } = engine;
      throw new Error(
        `The game did not become idle: ${tweens.finiteCount} tweens, ${assets.downloads.count} files, busy: ${inspection.busy}.`,
      );
    }
  }

  private async forward(seconds: number): Promise<void> {
    await inspection.forward(seconds);
    this.host.clock.forward(seconds * 1000);
    this.host.renderer.isTurnedOff = true;
    try {
      for (let left = Math.min(seconds, MAX_PLAYED_SECONDS); left > 0; left -= FRAME_SECONDS)
        engine.step(Math.min(left, FRAME_SECONDS));
    } finally {
      this.host.renderer.isTurnedOff = false;
    }
    await nextFrame();
  }

  private nodes(name: string): Node[] {
    const found: Node[] = [];
    const pathEnd = `/${name.replace(/^\/+/, '')}`;
    engine.root.walk((node) => {
      // Compares the name first, because it takes long to build the path of every node.
      if (pathEnd.endsWith(node.name) && `/${node.path}`.endsWith(pathEnd)) found.push(node);
    });
    return found;
  }

  private describe(node: Node): FoundNode {
    const { x, top, width, height } = node.worldBounds;
    const corner = this.toPage({ x, y: top });
    const { scale } = engine.screen;
    return {
      path: node.path.replace(/^\/+/, ''),
      ...corner,
      width: width * scale,
      height: height * scale,
      text: node
        .getComponentsInChildren(Label)
        .map((label) => label.text)
        .join(' '),
      visible: node.activeInHierarchy,
    };
  }

  private middle(path: string): Point {
    const found = this.find(path);
    const { x, y, width, height } = found.find((each) => each.visible) ?? {};
    if (x === undefined || y === undefined || width === undefined || height === undefined) {
      throw new Error(`No visible node is called "${path}"; ${found.length} hidden ones are.`);
    }
    return { x: x + width / 2, y: y + height / 2 };
  }

  private findObstacle(path: string): string | undefined {
    const node = this.nodes(path).find(({ activeInHierarchy }) => activeInHierarchy);
    if (!node) return undefined;
    const top = engine.touches.topNodeAt(middleOf(node));
    if (!top) return `No node reacts to a touch on "${path}".`;
    return isWithin(top, node) || isWithin(node, top) ? undefined : `"${path}" lies under "${top.path}".`;
  }

  private toPage(world: Point): Point {
    const { left, top } = this.host.canvas.getBoundingClientRect();
    const { x, y } = engine.screen.toWindow(world);
    return { x: x + left, y: y + top };
  }

  private sendPointer(type: string, { x, y }: Point): void {
    const event = { clientX: x, clientY: y, pointerId: 99, pointerType: 'touch', isPrimary: true, bubbles: true };
    this.host.canvas.dispatchEvent(new PointerEvent(type, event));
  }
}

function middleOf(node: Node): Point {
  const { x, y, width, height } = node.worldBounds;
  return { x: x + width / 2, y: y + height / 2 };
}

const isWithin = (node: Node | undefined, outer: Node): boolean =>
  node !== undefined && (node === outer || isWithin(node.parent, outer));
