import type { Component } from '#engine/Component';
import type { NewComponent } from '#engine/metadata';
import { BaseController } from '../BaseController';
import { Logger } from '../Logger';
import { PrefUtils } from '../PrefUtils';
import { classByName, loadClass, nameOf } from '../registry';
import { TickManager } from '../TickManager';
import type { BaseView } from './BaseView';
import type { ViewManager } from './ViewManager';

const viewNameOf = (controller: object): string =>
  (nameOf(controller) ?? controller.constructor.name).replace('Controller', '');

type ArgsOf<Method> = Method extends (...args: infer Args) => unknown ? Args : never;
type ResultOf<Method> = Method extends (...args: never[]) => infer Result ? Result : never;

/** The lasting owner of one view: features talk to it, and it creates the view when it is first shown. */
export abstract class BaseViewController<V extends BaseView = BaseView> extends BaseController {
  protected view: V | undefined;
  /** The last wish: that the view be showing, or not. */
  isViewVisible = false;
  viewManager: ViewManager | undefined;
  private viewClass = '';

  viewWillAppear(): void {}
  viewDidAppear(): void {}
  viewWillDisappear(): void {}
  viewDidDisappear(): void {}
  /**
   * A showing was asked for and never came: its player has gone on, or it failed with an error. Whoever waits for its end
   * is answered here.
   */
  viewNeverCame(_arg: unknown, _error?: unknown): void {}

  get viewName(): string {
    return this.viewClass;
  }

  gm_init(viewManager: ViewManager): void {
    this.viewManager = viewManager;
  }

  /** What to wait for before `vm_init`: the view's code may still have to be downloaded. */
  vm_load(): Promise<unknown> | undefined {
    this.viewClass ||= viewNameOf(this);
    return loadClass(this.viewClass);
  }

  /** Creates the view object, still without a node. */
  vm_init(): void {
    if (this.view) return;
    this.viewClass ||= viewNameOf(this);
    const View = classByName(this.viewClass) as (new () => V) | undefined;
    if (!View) throw new Error(`${nameOf(this)} cannot open its view: no class "${this.viewClass}" is registered.`);
    const view = new View();
    view.vm_initController(this);
    this.view = view;
  }

  /** `callback` is told once the request is answered: shown, already shown or failed. */
  showView(arg?: unknown, callback?: (controller: this) => void): void {
    this.viewManager?.showView(this, arg, () => callback?.(this));
  }

  vm_onViewShow(arg: unknown, done?: (opened: boolean) => void): void {
    if (this.view?.isValid()) this.view.vm_show(this.isViewVisible, arg, done);
  }

  /** `callback` runs after the closing movement, if the view was showing. */
  hideView(callback?: () => void): void {
    this.viewManager?.hideViewForViewController(this, callback);
  }

  destroyView(): void {
    const { view } = this;
    this.viewManager?.clearAway(this);
    view?.vm_destroy();
    // This may have ended its closing, behind which another opening has waited.
    if (this.view === view) this.view = undefined;
  }

  getView(): V | undefined {
    return this.view;
  }

  invokeViewMethod<Name extends keyof V & string>(name: Name, ...args: ArgsOf<V[Name]>): ResultOf<V[Name]> | undefined {
    if (!this.view) {
      Logger.error(`-[invoke ${this.viewName}] view is not defined.`);
      return undefined;
    }
    const method: unknown = this.view[name];
    if (typeof method !== 'function') {
      Logger.error(`-[invoke ${this.viewName}] method ${name} is not defined.`);
      return undefined;
    }
    return method.apply(this.view, args);
  }

  getOrCreateComponentFromViewNode<T extends Component>(type: NewComponent<T>): T | undefined {
    const node = this.view?.node;
    return node && (node.getComponent(type) ?? node.addComponent(type));
  }

  recodeViewOpen(suffix = ''): void {
    PrefUtils.setInt(this.openKey(suffix), TickManager.timestamp);
  }

  isFirstOpen(suffix = ''): boolean {
    return PrefUtils.getInt(this.openKey(suffix)) === 0;
  }

  isTodayFirstOpen(suffix = ''): boolean {
    return !TickManager.isTimeToday(PrefUtils.getInt(this.openKey(suffix)));
  }

  private openKey(suffix: string): string {
    return `OPEN_${nameOf(this) ?? this.constructor.name}_${suffix}`;
  }
}
