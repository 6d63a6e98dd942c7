import type { SpriteFrame } from '#engine/assets/assets';
import type { Node } from '#engine/Node';
import type { IGame } from './boot/IGame';
import type { BaseController } from './classes/BaseController';
import type { BaseManager } from './classes/BaseManager';
import type { Controllers } from './classes/Controllers';
import type { Managers } from './classes/Managers';
import { type AnyClass, classByName, type NewClass, nameOf } from './classes/registry';
import type { Statics } from './classes/Statics';
import { ViewAnimation, type ViewLayer } from './constants/FrameworkDefine';
import { Logger } from './host/Logger';

/** The functions of the screen that `Entry` needs. `EntryBoot` provides them. */
export interface EntryScreen {
  containerForLayer(layer: ViewLayer): Node | undefined;
  capture(): SpriteFrame | undefined;
}

type Callback = () => void;
type InstanceMap = ReadonlyMap<unknown, object>;

/** Contains all managers and controllers. Use `getManager` and `getController` to find them. */
export class Entry {
  static instance: Entry | undefined;
  private static readonly foregroundCallbacks = new Set<Callback>();
  private static readonly backgroundCallbacks = new Set<Callback>();

  game: IGame | undefined;
  screen: EntryScreen | undefined;
  readonly managers: BaseManager[] = [];
  readonly controllers: BaseController[] = [];
  /**
   * Names of all managers and controllers of the game, also of those that are loaded later. Other names are logged when
   * they are asked for. undefined in tests that load only a part of the game.
   */
  knownNames: ReadonlySet<string> | undefined;
  /** Managers by their class. If a class has several instances, only the first one. */
  private readonly managerOf = new Map<unknown, BaseManager>();
  private readonly controllerOf = new Map<unknown, BaseController>();
  private readonly missingNames = new Set<string>();

  constructor() {
    Entry.instance = this;
  }

  /**
   * Finds a manager by its class or name. Does not find instances of subclasses.
   * Use the name in layers that must not import the class.
   */
  static getManager<N extends keyof Managers>(name: N): Managers[N] | undefined;
  static getManager<T extends BaseManager>(type: AnyClass<T> | undefined): T | undefined;
  static getManager(wanted: string | AnyClass<BaseManager> | undefined): BaseManager | undefined {
    const { instance } = Entry;
    return typeof wanted === 'string' ? instance?.findNamed('Manager', wanted) : instance?.getManager(wanted);
  }

  /** Like `getManager`, but logs nothing if the manager does not exist yet. */
  static findManager<T extends BaseManager>(type: AnyClass<T>): T | undefined {
    return Entry.instance?.managerOf.get(type) as T | undefined;
  }

  /** Finds a controller by its class or name. Returns undefined if its feature is not in the game or not loaded. */
  static getController<N extends keyof Controllers>(name: N): Controllers[N] | undefined;
  static getController<T extends BaseController>(type: AnyClass<T> | undefined): T | undefined;
  static getController(wanted: string | AnyClass<BaseController> | undefined): BaseController | undefined {
    const { instance } = Entry;
    return typeof wanted === 'string' ? instance?.findNamed('Controller', wanted) : instance?.getController(wanted);
  }

  /**
   * Finds a controller by a name that is known only at run time. Returns undefined if it is not an instance of `type`.
   */
  static getControllerByName<T extends BaseController>(name: string, type: AnyClass<T>): T | undefined {
    const found = Entry.instance?.findNamed('Controller', name);
    if (!found || found instanceof type) return found;
    Logger.error(`${name} was expected to be a ${nameOf(type) ?? type.name}.`);
    return undefined;
  }

  /** Returns a class that is used without an instance. undefined if its feature is not in the game or not loaded. */
  static getStatic<N extends keyof Statics>(name: N): Statics[N] | undefined {
    return classByName(name) as Statics[N] | undefined;
  }

  /**
   * Runs `callback` each time the game returns to the foreground, before the managers and controllers are informed.
   * Adding the same function again has no effect.
   */
  static onAppEnterForeground(callback: Callback): void {
    Entry.foregroundCallbacks.add(callback);
  }

  static onAppEnterBackground(callback: Callback): void {
    Entry.backgroundCallbacks.add(callback);
  }

  static captureCamera(): SpriteFrame | undefined {
    return Entry.instance?.screen?.capture();
  }

  getManager<T extends BaseManager>(type: AnyClass<T> | undefined): T | undefined {
    return this.find<T>('Manager', type, this.managerOf);
  }

  getController<T extends BaseController>(type: AnyClass<T> | undefined): T | undefined {
    return this.find<T>('Controller', type, this.controllerOf);
  }

  viewContainerForLayer(layer: ViewLayer): Node {
    const container = this.screen?.containerForLayer(layer);
    if (!container) throw new Error(`The screen has no container for layer ${layer}: the main scene is not loaded.`);
    return container;
  }

  viewAnimatorForOption(animation: ViewAnimation): string {
    return `View${ViewAnimation[animation]}Animator`;
  }

  /**
   * Creates and registers a manager. If its `init` throws, the error is logged, and the manager is registered anyway.
   */
  addManager<T extends BaseManager>(type: NewClass<T>): T {
    const manager = new type();
    try {
      manager.init(this);
    } catch (error) {
      Logger.error('init manager error: ', error);
    }
    this.managers.push(manager);
    if (!this.managerOf.has(type)) this.managerOf.set(type, manager);
    return manager;
  }

  addController<T extends BaseController>(type: NewClass<T>): T {
    const controller = new type();
    try {
      controller.init();
    } catch (error) {
      Logger.error(`init controller ${nameOf(type)} error: `, error);
    }
    this.controllers.push(controller);
    if (!this.controllerOf.has(type)) this.controllerOf.set(type, controller);
    return controller;
  }

  /** `dt`: seconds since the last frame. */
  update(dt: number): void {
    for (const manager of this.managers) {
      try {
        manager.update(dt);
      } catch (error) {
        this.report(manager, error);
      }
    }
  }

  lateUpdate(dt: number): void {
    for (const manager of this.managers) {
      try {
        manager.lateUpdate(dt);
      } catch (error) {
        this.report(manager, error);
      }
    }
  }

  enterForeground(): void {
    for (const callback of Entry.foregroundCallbacks) this.runSafely(undefined, callback);
    for (const each of [...this.managers, ...this.controllers]) this.runSafely(each, () => each.onAppEnterForeground());
  }

  enterBackground(): void {
    for (const callback of Entry.backgroundCallbacks) this.runSafely(undefined, callback);
    for (const each of [...this.managers, ...this.controllers]) this.runSafely(each, () => each.onAppEnterBackground());
  }

  private runSafely(owner: object | undefined, run: () => void): void {
    try {
      run();
    } catch (error) {
      this.report(owner, error);
    }
  }

  /** Logs the error of one manager, controller or callback. */
  private report(owner: object | undefined, error: unknown): void {
    Logger.error(`${nameOf(owner) ?? 'A callback'} failed.`, error);
  }

  private find<T extends object>(kind: string, type: AnyClass<T> | undefined, known: InstanceMap): T | undefined {
    if (!type) return undefined;
    const found = known.get(type);
    if (!found) this.reportMissing(`${kind} ${nameOf(type) ?? type.name}`);
    return found as T | undefined;
  }

  private findNamed(kind: 'Manager', name: string): BaseManager | undefined;
  private findNamed(kind: 'Controller', name: string): BaseController | undefined;
  private findNamed(kind: 'Manager' | 'Controller', name: string): object | undefined {
    const type = classByName(name);
    const found = type && (kind === 'Manager' ? this.managerOf : this.controllerOf).get(type);
    // Says nothing about a known name without a class, because its feature may be loaded later.
    const isWrong = type !== undefined || (name !== '' && this.knownNames?.has(name) === false);
    if (!found && isWrong) this.reportMissing(`${kind} name ${name}`);
    return found;
  }

  /** Logs each name only once, because some searches run every second. */
  private reportMissing(what: string): void {
    if (this.missingNames.has(what)) return;
    this.missingNames.add(what);
    Logger.warn(`${what} not found.`);
  }
}
