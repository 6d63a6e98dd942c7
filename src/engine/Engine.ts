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

/** After a pause the game goes on where it was, not a minute later. */
const MAX_FRAME_SECONDS = 0.25;

export const EngineEvent = {
  Resize: 'resize',
  SceneChanged: 'scene-changed',
  /** What the renderer has captured is empty now; all that comes from files is drawn as before. */
  CapturesLost: 'captures-lost',
} as const;

/** The running engine: one scene tree, one clock, one host. `step` is the only thing that makes time pass. */
export class Engine {
  readonly events = new Emitter();
  readonly scheduler: Scheduler = lifecycle.scheduler;
  readonly tweens = tweens;
  readonly touches = touches;
  readonly assets = new AssetLibrary();
  /** Seconds of game time since the start. */
  time = 0;
  frame = 0;
  /** Frames a second that the host aims at. */
  frameRate = 60;
  /** What is only to be watched now: films, stories. */
  readonly watched = new Set<object>();
  /** Speeds game time up or slows it down, for tests and benches. */
  timeScale = 1;

  private currentHost: Host | undefined;
  private currentScreen: Screen | undefined;
  private rootNode: Node | undefined;
  private scenes = new Map<string, () => Node>();
  private sceneNode: Node | undefined;
  private readonly stepListeners = new Set<(dt: number) => void>();

  /** Gives the engine its machine; the scene tree starts empty. */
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

  /** The world: its origin is the bottom left of the visible area, its size the visible size. */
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

  /** Replaces the scene, which covers the visible area; nodes that stand beside it under the root stay. */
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

  /** Keeps a node across scene changes. */
  makePersistent(node: Node): void {
    this.root.addChild(node, this.root.children.length, true);
  }

  /** Runs with every frame, between the tweens and `lateUpdate`: clips and skeletons move here. */
  onStep(run: (dt: number) => void): () => void {
    this.stepListeners.add(run);
    return () => this.stepListeners.delete(run);
  }

  /**
   * One frame: pending starts, `update`, timers, tweens, clips and skeletons, `lateUpdate`, draw.
   * `dt` in seconds.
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

  /** Ends the world, for tests and a restart without a reload. */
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

  /** A scene covers what is visible. */
  private fitScene(): void {
    const scene = this.sceneNode;
    if (!scene) return;
    scene.size = this.root.size;
    scene.position = { x: scene.width * scene.anchorX, y: scene.height * scene.anchorY };
  }
}

export const engine = new Engine();
