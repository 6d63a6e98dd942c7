import { engine } from '#engine/Engine';
import type { ScreenInfo } from '#engine/Host';
import { Node } from '#engine/Node';
import { HeadlessHost } from '../headless/HeadlessHost';
import { CanvasMeasurer } from './fonts';
import { PixiRenderer } from './PixiRenderer';

export type Colour = readonly [red: number, green: number, blue: number];

/** A small screen for tests that read pixels. One design unit is `pixelRatio` pixels. */
export class TestStage {
  private constructor(
    readonly renderer: PixiRenderer,
    readonly canvas: HTMLCanvasElement,
    readonly pixelRatio: number,
  ) {}

  static async open(width: number, height: number, pixelRatio = 1): Promise<TestStage> {
    const canvas = document.createElement('canvas');
    document.body.append(canvas);
    const renderer = await PixiRenderer.create(canvas, 0x000000);
    class PixelHost extends HeadlessHost {
      readonly renderer = renderer;
      override readonly measurer = new CanvasMeasurer();
      override screen: ScreenInfo = {
        window: { width, height },
        pixelRatio,
        insets: { top: 0, right: 0, bottom: 0, left: 0 },
      };
    }
    engine.boot(new PixelHost());
    engine.screen.design = { width, height };
    return new TestStage(renderer, canvas, pixelRatio);
  }

  /** Adds a node at (x, y). y points up. */
  add(x: number, y: number, width: number, height: number, parent = engine.root): Node {
    const node = new Node('test');
    node.position = { x, y };
    node.size = { width, height };
    parent.addChild(node);
    return node;
  }

  /** Draws a frame and returns the colour at a position in design units. y points up. */
  at(x: number, y: number): Colour {
    const [red = 0, green = 0, blue = 0] = this.read(x, y, 1 / this.pixelRatio, 1 / this.pixelRatio);
    return [red, green, blue];
  }

  /** Draws a frame and returns the RGBA values of a rectangle, row by row from the bottom. */
  read(x: number, y: number, width: number, height: number): Uint8Array {
    this.renderer.invalidate();
    engine.step(0);
    const { gl } = this.renderer.pixi;
    const [w, h] = [Math.round(width * this.pixelRatio), Math.round(height * this.pixelRatio)];
    const pixels = new Uint8Array(w * h * 4);
    gl.readPixels(
      Math.floor(x * this.pixelRatio),
      Math.floor(y * this.pixelRatio),
      w,
      h,
      gl.RGBA,
      gl.UNSIGNED_BYTE,
      pixels,
    );
    return pixels;
  }

  close(): void {
    engine.reset();
    this.renderer.destroy();
    this.canvas.remove();
  }
}
