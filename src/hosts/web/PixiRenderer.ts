import './pixi';
import { Container, Matrix, RenderTexture, Sprite, Texture, WebGLRenderer } from 'pixi.js';
import { SpriteFrame } from '#engine/assets/assets';
import { Change, changes } from '#engine/changes';
import { EngineEvent, engine } from '#engine/Engine';
import type { Renderer, ScreenInfo } from '#engine/Host';
import type { Node } from '#engine/Node';
import { addGreyShader } from './GreyTexture';
import { NodeView } from './NodeView';
import { openContext } from './openContext';
import { hasBitmaps, PackedPicture } from './PackedPicture';
import { PicturePages } from './PicturePages';
import type { PictureContext } from './pictures/Picture';
import { TextureMemory } from './TextureMemory';

const ALL_CHANGES = Object.values(Change).reduce((all, change) => all | change, 0);

/**
 * While power is saved, drawing pauses after each frame. The pause is this many times as long as drawing the frame
 * took, but at most `MAX_PAUSE_MS`.
 */
const PAUSE_FACTOR = 3;
/** Longest pause while power is saved, so that movements remain visible. */
const MAX_PAUSE_MS = 500;

/** Draws the node tree with PixiJS. Before a frame, it updates the `NodeView` of each node that has changed. */
export class PixiRenderer implements Renderer {
  /** Number of frames that were drawn. Frames without changes are not drawn. */
  frameCount = 0;
  isLate = false;
  /** True while a tool has turned off drawing, for example while it moves the time forward. */
  isTurnedOff = false;
  private hasCover = false;
  private isSavingPower = false;
  /** While power is saved, nothing is drawn before this time. In milliseconds of the host's clock. */
  private pausedUntil = 0;
  /** Called with true when the canvas becomes visible, and with false when `covered` hides it. */
  onVisibilityChange: ((isSeen: boolean) => void) | undefined;
  private readonly stage = new Container();
  private readonly world = new Container();
  private readonly pictureContext: PictureContext & { density: number } = { pages: new PicturePages(), density: 0 };
  private readonly views = new Set<NodeView>();
  private readonly textureMemory: TextureMemory;
  private info: ScreenInfo | undefined;
  private needsDraw = true;
  /** True while the canvas has the style `visibility: hidden`, for example until the first picture is drawn. */
  private isHidden = false;
  private isContextLost = false;

  private constructor(readonly pixi: WebGLRenderer) {
    this.stage.addChild(this.world);
    this.textureMemory = new TextureMemory(pixi);
    this.hide();
    // Phones may delete all data on the graphics card while they sleep. The canvas is hidden until the game can be
    // drawn again.
    pixi.canvas.addEventListener('webglcontextlost', () => {
      this.isContextLost = true;
      this.hide();
    });
    pixi.canvas.addEventListener('webglcontextrestored', () => {
      this.isContextLost = false;
      engine.events.emit(EngineEvent.CapturesLost);
      this.repaint();
    });
    this.pictureContext.pages.onRestored = () => this.repaint();
  }

  static async create(canvas: HTMLCanvasElement, background: number): Promise<PixiRenderer> {
    const pixi = new WebGLRenderer();
    const context = openContext(canvas);
    await pixi.init({
      canvas,
      // The type allows only WebGL 2, but PixiJS accepts both versions.
      context: context as WebGL2RenderingContext,
      width: canvas.width || 1,
      height: canvas.height || 1,
      background,
      // Leaves out parts of PixiJS that the game does not use, such as its events.
      skipExtensionImports: true,
    });
    addGreyShader(pixi);
    PackedPicture.isStretched = hasBitmaps && !pixi.context.supports.nonPowOf2mipmaps;
    const renderer = new PixiRenderer(pixi);
    renderer.warmUp();
    return renderer;
  }

  get savesPower(): boolean {
    return this.isSavingPower;
  }

  /** When power saving starts, nothing is drawn for `MAX_PAUSE_MS`. */
  set savesPower(isSavingPower: boolean) {
    this.isSavingPower = isSavingPower;
    this.pausedUntil = engine.host.clock.now() + MAX_PAUSE_MS;
  }

  get covered(): boolean {
    return this.hasCover;
  }

  set covered(isCovered: boolean) {
    this.hasCover = isCovered;
    if (!isCovered || this.isHidden) return;
    this.hide();
    this.onVisibilityChange?.(false);
  }

  get viewCount(): number {
    return this.views.size;
  }

  draw(root: Node): void {
    if (this.isTurnedOff || this.covered) return;
    const start = engine.host.clock.now();
    if (this.savesPower && start < this.pausedUntil) return;
    this.updateViews(root);
    if (performance.now() >= PackedPicture.redrawAt) {
      PackedPicture.redrawAt = Number.POSITIVE_INFINITY;
      this.needsDraw = true;
    }
    if (!this.needsDraw || this.isContextLost) return;
    this.isLate = !this.textureMemory.isReadyFor(this.stage);
    if (this.isLate) return;
    this.needsDraw = false;
    this.frameCount++;
    this.pictureContext.pages.flush();
    this.pixi.render({ container: this.stage });
    this.textureMemory.freeUnused();
    if (this.isHidden && [...this.views].some((view) => view.hasPicture)) {
      this.isHidden = false;
      this.pixi.canvas.style.visibility = 'visible';
      this.onVisibilityChange?.(true);
    }
    if (this.savesPower) this.pauseAfterFrame(start);
  }

  /** Starts the pause after a frame. Measures the frame in a timeout, to include the browser's own part of drawing. */
  private pauseAfterFrame(start: number): void {
    this.pausedUntil = Number.POSITIVE_INFINITY;
    const { clock } = engine.host;
    clock.after(0, () => {
      const end = clock.now();
      this.pausedUntil = end + Math.min(MAX_PAUSE_MS, (end - start) * PAUSE_FACTOR);
    });
  }

  capture(node: Node): SpriteFrame {
    this.updateViews(engine.root);
    this.pictureContext.pages.flush();
    const { width, height } = this.pixi.canvas;
    const texture = RenderTexture.create({ width, height, autoGarbageCollect: false });
    const view = node.view instanceof NodeView ? node.view : undefined;
    if (view) {
      const transform = this.canvasTransform(node);
      this.pixi.render({ container: view, target: texture, clear: true, clearColor: [0, 0, 0, 0], transform });
      // The next frame must be drawn even if nothing changes, because the view was now drawn without its parents.
      this.needsDraw = true;
    }
    const frame = new SpriteFrame(
      `capture of ${node.path}`,
      { width, height, image: texture.source },
      {
        x: 0,
        y: 0,
        width,
        height,
        resolution: this.pictureContext.density,
        trimX: 0,
        trimY: 0,
        fullWidth: width,
        fullHeight: height,
      },
    );
    frame.whenFreed(() => texture.destroy(true));
    return frame;
  }

  /** Draws the next frame even if no node changes. */
  invalidate(): void {
    this.needsDraw = true;
  }

  destroy(): void {
    for (const view of this.views) view.destroy();
    this.views.clear();
    this.pictureContext.pages.destroy();
    this.stage.destroy({ children: true });
    this.pixi.destroy();
  }

  private hide(): void {
    this.isHidden = true;
    this.needsDraw = true;
    this.pixi.canvas.style.visibility = 'hidden';
  }

  /** Draws a nearly invisible frame, so that the shaders are compiled while the game's files are still being loaded. */
  private warmUp(): void {
    this.pictureContext.pages.warmUp();
    const invisibleSprite = new Sprite({ texture: Texture.WHITE, alpha: 0.01 });
    this.pixi.render({ container: invisibleSprite });
    invisibleSprite.destroy();
  }

  private updateViews(root: Node): void {
    this.fitScreen();
    const viewsToArrange = new Set<NodeView>();
    changes.drain((node, changed) => this.updateView(node, changed, viewsToArrange));
    for (const view of viewsToArrange) if (!view.destroyed) view.arrange();
    const rootView = root.view;
    if (rootView instanceof NodeView && rootView.parent !== this.world) {
      this.world.removeChildren();
      this.world.addChild(rootView);
    }
  }

  private updateView(node: Node, changed: number, viewsToArrange: Set<NodeView>): void {
    let view = node.view instanceof NodeView ? node.view : undefined;
    if (!node.isValid) {
      if (!view) return;
      this.views.delete(view);
      view.destroy();
      node.view = undefined;
      this.needsDraw = true;
      return;
    }
    if (!view) {
      if (!node.activeInHierarchy) return;
      view = new NodeView(node, this.pictureContext);
      node.view = view;
      this.views.add(view);
      view.applyChanges(ALL_CHANGES);
      viewsToArrange.add(view);
      if (node.parent?.view instanceof NodeView) viewsToArrange.add(node.parent.view);
    } else {
      view.applyChanges(changed);
      if (changed & Change.Children) viewsToArrange.add(view);
    }
    this.needsDraw = true;
  }

  private fitScreen(): void {
    const { info, scale } = engine.screen;
    const density = scale * info.pixelRatio;
    if (info === this.info && density === this.pictureContext.density) return;
    this.info = info;
    this.needsDraw = true;
    const width = Math.max(1, Math.round(info.window.width * info.pixelRatio));
    const height = Math.max(1, Math.round(info.window.height * info.pixelRatio));
    this.pixi.resize(width, height);
    this.world.position.set(0, height);
    this.world.scale.set(density);
    if (density === this.pictureContext.density) return;
    this.pictureContext.density = density;
    this.repaint();
  }

  /** Paints all texts again. Needed when the pixel density has changed, fonts were loaded, or the texts were lost. */
  repaint(): void {
    this.needsDraw = true;
    this.pictureContext.pages.clear();
    for (const view of this.views) view.repaint();
  }

  /** Returns the transform from the coordinates of a node's view to pixels of the canvas. */
  private canvasTransform(node: Node): Matrix {
    const { a, b, c, d, tx, ty } = node.worldTransform;
    const { density } = this.pictureContext;
    return new Matrix(a, -b, -c, d, tx, -ty).scale(density, density).translate(0, this.pixi.canvas.height);
  }
}
