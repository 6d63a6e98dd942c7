import type { Component } from '#engine/Component';
import type { NewComponent } from '#engine/metadata';
import { BaseController } from '../classes/BaseController';
import { classByName, loadClass, nameOf } from '../classes/registry';
import { Logger } from '../host/Logger';
import { PrefUtils } from '../host/PrefUtils';
import { TickManager } from '../time/TickManager';
import type { BaseView } from './BaseView';
import type { ViewManager } from './ViewManager';

const viewNameOf = (controller: object): string =>
  (nameOf(controller) ?? controller.constructor.name).replace('Controller', '');

type ArgsOf<Method> = Method extends (...args: infer Args) => unknown ? Args : never;
type ResultOf<Method> = Method extends (...args: never[]) => infer Result ? Result : never;

/**
 * Base class for the controller of one view. The controller creates the view when it is needed, and remains when the
 * view is destroyed.
 */
export abstract class BaseViewController<V extends BaseView = BaseView> extends BaseController {
  protected view: V | undefined;
  /**
   * True if the view should be visible, even while it is still being loaded. Stays true if an open view is destroyed
   * without being hidden.
   */
  isViewVisible = false;
  viewManager: ViewManager | undefined;
  private viewClass = '';

  viewWillAppear(): void {}
  viewDidAppear(): void {}
  viewWillDisappear(): void {}
  viewDidDisappear(): void {}
  /**
   * Called when a request has not opened the view, because it has failed, was cancelled, or was replaced by a later
   * request.
   * Override this to inform code that waits until the view has closed.
   */
  viewDidNotAppear(_arg: unknown, _error?: unknown): void {}

  get viewName(): string {
    return this.viewClass;
  }

  gm_init(viewManager: ViewManager): void {
    this.viewManager = viewManager;
  }

  /** Downloads the code of the view. Returns undefined if it is already loaded. */
  vm_load(): Promise<unknown> | undefined {
    this.viewClass ||= viewNameOf(this);
    return loadClass(this.viewClass);
  }

  /** Creates the view object without its nodes. */
  vm_init(): void {
    if (this.view) return;
    this.viewClass ||= viewNameOf(this);
    const View = classByName(this.viewClass) as (new () => V) | undefined;
    if (!View) throw new Error(`${nameOf(this)} cannot open its view: no class "${this.viewClass}" is registered.`);
    const view = new View();
    view.vm_initController(this);
    this.view = view;
  }

  /** Shows the view. `callback` runs when the view is open, or when the request has failed or was cancelled. */
  showView(arg?: unknown, callback?: (controller: this) => void): void {
    this.viewManager?.showView(this, arg, () => callback?.(this));
  }

  vm_onViewShow(arg: unknown, done?: (opened: boolean) => void): void {
    if (this.view?.isValid()) this.view.vm_show(this.isViewVisible, arg, done);
  }

  /** Hides the view. `callback` runs after the closing animation. If the view is not open, `callback` may never run. */
  hideView(callback?: () => void): void {
    this.viewManager?.hideViewForViewController(this, callback);
  }

  destroyView(): void {
    const { view } = this;
    this.viewManager?.releaseView(this);
    view?.vm_destroy();
    // If the view was closing, a waiting `showView` may already have created a new view.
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
