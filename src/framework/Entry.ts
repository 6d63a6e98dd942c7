import type { SpriteFrame } from '#engine/assets/assets';
import type { Node } from '#engine/Node';
import type { BaseController } from './BaseController';
import type { BaseManager } from './BaseManager';
import type { Controllers } from './Controllers';
import { ViewAnimation, type ViewLayer } from './FrameworkDefine';
import type { IGame } from './IGame';
import { Logger } from './Logger';
import type { Managers } from './Managers';
import { type AnyClass, classByName, type NewClass, nameOf } from './registry';
import type { Statics } from './Statics';

/** The screen as the registry's users need it; boot provides it. */
export interface EntryScreen {
  containerForLayer(layer: ViewLayer): Node | undefined;
  capture(): SpriteFrame | undefined;
}

type Callback = () => void;
type Known = ReadonlyMap<unknown, object>;

/**
 * The registry of everything that lives as long as the game: managers and controllers in the order of their creation,
 * which is also the order of their calls. Boot makes the one `Entry`, fills it and drives it.
 */
export class Entry {
  static instance: Entry | undefined;
  private static readonly foregroundCallbacks = new Set<Callback>();
  private static readonly backgroundCallbacks = new Set<Callback>();

  game: IGame | undefined;
  screen: EntryScreen | undefined;
  readonly managers: BaseManager[] = [];
  readonly controllers: BaseController[] = [];
  /** The first of each class; features look each other up all the time. */
  private readonly managerOf = new Map<unknown, BaseManager>();
  private readonly controllerOf = new Map<unknown, BaseController>();
  private readonly missed = new Set<string>();

  constructor() {
    Entry.instance = this;
  }

  /** Exactly this class, not a subclass. By name also what the caller may not import. */
  static getManager<N extends keyof Managers>(name: N): Managers[N] | undefined;
  static getManager<T extends BaseManager>(type: AnyClass<T> | undefined): T | undefined;
  static getManager(wanted: string | AnyClass<BaseManager> | undefined): BaseManager | undefined {
    const { instance } = Entry;
    return typeof wanted === 'string' ? instance?.findNamed('Manager', wanted) : instance?.getManager(wanted);
  }

  /** For whoever may ask before it is there: a miss is no fault, and nobody is told. */
  static findManager<T extends BaseManager>(type: AnyClass<T>): T | undefined {
    return Entry.instance?.managerOf.get(type) as T | undefined;
  }

  /** Like `getManager`. A feature that is not in the game gives nothing, and the caller goes on. */
  static getController<N extends keyof Controllers>(name: N): Controllers[N] | undefined;
  static getController<T extends BaseController>(type: AnyClass<T> | undefined): T | undefined;
  static getController(wanted: string | AnyClass<BaseController> | undefined): BaseController | undefined {
    const { instance } = Entry;
    return typeof wanted === 'string' ? instance?.findNamed('Controller', wanted) : instance?.getController(wanted);
  }

  /** For names that stand in tables or are put together: whatever has the name must be a `type`. */
  static getControllerByName<T extends BaseController>(name: string, type: AnyClass<T>): T | undefined {
    const found = Entry.instance?.findNamed('Controller', name);
    if (!found || found instanceof type) return found;
    Logger.error(`${name} was expected to be a ${nameOf(type) ?? type.name}.`);
    return undefined;
  }

  /** A class that is used without an instance; like controllers it may be missing. */
  static getStatic<N extends keyof Statics>(name: N): Statics[N] | undefined {
    return classByName(name) as Statics[N] | undefined;
  }

  /** Runs before any manager or controller hears of it; the same callback counts once. */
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

  /** One that fails to start stays registered: others may still want its part that works. */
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

  /** `dt` in seconds. */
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
    for (const callback of Entry.foregroundCallbacks) this.guard(undefined, callback);
    for (const each of [...this.managers, ...this.controllers]) this.guard(each, () => each.onAppEnterForeground());
  }

  enterBackground(): void {
    for (const callback of Entry.backgroundCallbacks) this.guard(undefined, callback);
    for (const each of [...this.managers, ...this.controllers]) this.guard(each, () => each.onAppEnterBackground());
  }

  private guard(owner: object | undefined, run: () => void): void {
    try {
      run();
    } catch (error) {
      this.report(owner, error);
    }
  }

  /** One broken feature must not keep the others from their frame, or from saving when the app leaves. */
  private report(owner: object | undefined, error: unknown): void {
    Logger.error(`${nameOf(owner) ?? 'A callback'} failed.`, error);
  }

  private find<T extends object>(kind: string, type: AnyClass<T> | undefined, known: Known): T | undefined {
    if (!type) return undefined;
    const found = known.get(type);
    if (!found) this.miss(`${kind} ${nameOf(type) ?? type.name}`);
    return found as T | undefined;
  }

  private findNamed(kind: 'Manager', name: string): BaseManager | undefined;
  private findNamed(kind: 'Controller', name: string): BaseController | undefined;
  private findNamed(kind: 'Manager' | 'Controller', name: string): object | undefined {
    const type = classByName(name);
    const found = type && (kind === 'Manager' ? this.managerOf : this.controllerOf).get(type);
    // Features that are not in the game yet were named at the start.
    if (type && !found) this.miss(`${kind} name ${name}`);
    return found;
  }

  /** Told once: some look-ups come with every second of the game. */
  private miss(what: string): void {
    if (this.missed.has(what)) return;
    this.missed.add(what);
    Logger.warn(`${what} not found.`);
  }
}
