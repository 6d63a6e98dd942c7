import { AssetLibrary } from './assets/AssetLibrary';
import { changes } from './changes';
import { Emitter } from './Emitter';
import type { Host } from './Host';
import { lifecycle } from './lifecycle';
import { Node } from './Node';
import type { Scheduler } from './Scheduler';
import { Screen } from './Screen';
import { touches } from './Touches';
import { tweens } from './Tween';

/**
 * Maximum duration of a frame in seconds. A longer frame counts as this long, so that the game does not jump after a
 * pause.
 */
const MAX_FRAME_SECONDS = 0.25;

export const EngineEvent = {
  Resize: 'resize',
  SceneChanged: 'scene-changed',
  /**
   * Sent after the device has deleted the pictures of `Renderer.capture()`, for example while it was asleep. Pictures
   * from files are restored automatically.
   */
  CapturesLost: 'captures-lost',
} as const;

/** The running game: the scene tree, the game time and the host. Game time only advances in `step()`. */
export class Engine {
  readonly events = new Emitter();
  readonly scheduler: Scheduler = lifecycle.scheduler;
  readonly tweens = tweens;
  readonly touches = touches;
  readonly assets = new AssetLibrary();
  /** Seconds of game time since `boot()`. */
  time = 0;
  frame = 0;
  /** Maximum number of frames per second. */
  frameRate = 60;
  /** Visible films and stories. While there are any, the host does not lower the frame rate. */
  readonly watched = new Set<object>();
  timeScale = 1;

  private currentHost: Host | undefined;
  private currentScreen: Screen | undefined;
  private rootNode: Node | undefined;
  private scenes = new Map<string, () => Node>();
  private sceneNode: Node | undefined;
  private readonly stepListeners = new Set<(dt: number) => void>();

  /** Starts the engine on this host, with an empty scene tree. */
  boot(host: Host): void {
    this.reset();
    this.currentHost = host;
    this.currentScreen = new Screen(host.screen);
    this.assets.source = host.assets;
    lifecycle.report = (error) => host.log('error', error);
    const root = new Node('');
    root.anchorX = 0;
    root.anchorY = 0;
    root.size = this.screen.visibleSize;
    root.runAsRoot();
    this.rootNode = root;
    touches.root = root;
    host.events.on('resize', this.resize, this);
  }

  get host(): Host {
    if (!this.currentHost) throw new Error('The engine has no host yet: call engine.boot first.');
    return this.currentHost;
  }

  get screen(): Screen {
    if (!this.currentScreen) throw new Error('The engine has no screen yet: call engine.boot first.');
    return this.currentScreen;
  }

  /** Root of the scene tree. Its origin is the bottom left corner of the screen, and its size is the visible size. */
  get root(): Node {
    if (!this.rootNode) throw new Error('The engine has no scene tree yet: call engine.boot first.');
    return this.rootNode;
  }

  get scene(): Node | undefined {
    return this.sceneNode;
  }

  registerScene(name: string, build: () => Node): void {
    this.scenes.set(name, build);
  }

  /** Replaces the current scene by a new one. Other children of `root` stay. */
  loadScene(name: string): Node {
    const build = this.scenes.get(name);
    if (!build) throw new Error(`There is no scene "${name}"; known are ${[...this.scenes.keys()].join(', ')}.`);
    const scene = build();
    scene.name = name;
    this.sceneNode?.destroy();
    this.sceneNode = scene;
    this.fitScene();
    this.root.addChild(scene, 0);
    this.events.emit(EngineEvent.SceneChanged, name);
    return scene;
  }

  /** Moves a node from the scene to the root, so that it stays when the scene changes. */
  makePersistent(node: Node): void {
    this.root.addChild(node, this.root.children.length, true);
  }

  /** Calls `run` in each frame, after the tweens and before `lateUpdate`. Returns a function that removes it. */
  onStep(run: (dt: number) => void): () => void {
    this.stepListeners.add(run);
    return () => this.stepListeners.delete(run);
  }

  /**
   * Runs one frame: pending `start`, `update`, timers, tweens, clips and skeletons, `lateUpdate`, draw. `dt` is in
   * seconds.
   */
  step(dt: number): void {
    const elapsed = Math.min(dt, MAX_FRAME_SECONDS) * this.timeScale;
    const report = lifecycle.report;
    this.frame++;
    this.time += elapsed;
    this.scheduler.beginFrame();
    tweens.beginFrame();
    lifecycle.startPending();
    lifecycle.run('update', elapsed);
    this.scheduler.step(elapsed, report);
    tweens.step(elapsed, report);
    for (const run of [...this.stepListeners]) lifecycle.guard(() => run(elapsed));
    lifecycle.run('lateUpdate', elapsed);
    this.draw();
  }

  draw(): void {
    const renderer = this.currentHost?.renderer;
    if (renderer && this.rootNode) renderer.draw(this.rootNode);
    else changes.drain();
  }

  setResolutionPolicy(policy: Screen['policy']): void {
    this.screen.policy = policy;
    this.resize();
  }

  /** Destroys the scene tree and stops all timers, tweens and touches. */
  reset(): void {
    this.currentHost?.events.off('resize', this.resize, this);
    this.rootNode?.destroy();
    this.rootNode = undefined;
    this.sceneNode = undefined;
    this.currentHost = undefined;
    this.stepListeners.clear();
    this.events.offAll();
    tweens.reset();
    touches.reset();
    this.assets.reset();
    lifecycle.reset();
    changes.drain();
    this.time = 0;
    this.frame = 0;
    this.timeScale = 1;
  }

  private resize(): void {
    this.screen.info = this.host.screen;
    this.root.size = this.screen.visibleSize;
    this.fitScene();
    this.events.emit(EngineEvent.Resize);
  }

  /** Gives the scene the size of the visible area. */
  private fitScene(): void {
    const scene = this.sceneNode;
    if (!scene) return;
    scene.size = this.root.size;
    scene.position = { x: scene.width * scene.anchorX, y: scene.height * scene.anchorY };
  }
}

export const engine = new Engine();
