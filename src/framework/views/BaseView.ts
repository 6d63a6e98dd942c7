import type { Asset } from '#engine/assets/Asset';
import { Prefab, SpriteFrame } from '#engine/assets/assets';
import type { Component } from '#engine/Component';
import { Button, CLICK } from '#engine/components/Button';
import { Label } from '#engine/components/Label';
import type { ComponentClass } from '#engine/metadata';
import type { Node } from '#engine/Node';
import { AssetsManager } from '../assets/AssetsManager';
import { classByName, nameOf } from '../classes/registry';
import { LifeCycleType } from '../constants/FrameworkDefine';
import { Entry } from '../Entry';
import type { PrefabNodes } from '../generated/PrefabNodes';
import { EventManager } from '../hooks/EventManager';
import type { GameEvents } from '../hooks/EventPayloads';
import { Logger } from '../host/Logger';
import { TimerManager } from '../time/TimerManager';
import { GameUtils } from '../utils/GameUtils';
import { type AssetClass, AssetHolder } from './AssetHolder';
import type { BaseViewController } from './BaseViewController';
import { prefabPathOf } from './earlyPrefab';
import { NodeHolder } from './NodeHolder';
import { prefabFolderOf } from './prefabFolders';
import { type IBind, TemplateRef } from './TemplateRef';
import type { ViewDefaultAnimator } from './ViewAnimators';
import { ViewOptions } from './ViewOptions';

type Handler = () => void;
/** Name of a node in the view's prefab. Any text is allowed if the view does not name its prefab. */
type NodeName<Template extends keyof PrefabNodes> = [Template] extends [never] ? string : PrefabNodes[Template];

/**
 * Base class of views, such as windows and pages.
 * Listeners and timers that are added with the methods of the view are removed when the view is destroyed.
 * Name the prefab, as in `BaseView<'remote/-views/setting/setting_view'>`, and the compiler checks the names of its
 * nodes.
 */
export abstract class BaseView<Template extends keyof PrefabNodes = never> {
  /** True if hiding the view calls `onClose` even when its node is inactive. */
  hideViewRegardlessOfVisible = false;
  /** True if the view is being destroyed, or already destroyed. */
  isDying = false;
  readonly childViews: BaseView[] = [];
  /**
   * True if the open view updates its prices when the config tables have changed. Otherwise, a window with a price in
   * yuan is closed.
   */
  readonly showsNewPrices: boolean = false;
  nodeHolder: NodeHolder | undefined;
  assetHolder: AssetHolder | undefined;
  viewOptions: ViewOptions | undefined;
  vm_viewAnimator: ViewDefaultAnimator | undefined;
  viewController: BaseViewController | undefined;

  private root: Node | undefined;
  private ref: IBind | undefined;
  private readonly clickHandlers = new Map<Button, readonly Handler[]>();
  private closeButton: Button | undefined;
  private readonly events = new Map<keyof GameEvents, number>();
  private readonly timers = new Set<number>();
  /** Ends the opening early. undefined if the view is not opening. */
  private cancelOpening: (() => void) | undefined;
  /** Ends the closing, even during its animation. undefined if the view is not closing. */
  private finishClosing: (() => void) | undefined;

  /** Folder of the view's prefab. By default, the folder in the header of the class. */
  viewPrefabDirectory(): string {
    const folder = prefabFolderOf(this.viewClassName);
    if (folder === undefined) throw new Error(`The folder of the prefab of ${this.viewClassName} is unknown.`);
    return folder;
  }

  onInit(): void {}
  onOpen(_arg?: unknown): void {}
  onClose(): void {}
  onDestroy(): void {}
  onLoad(): void {}
  onStart(): void {}
  onActive(): void {}
  onInactive(): void {}
  onPause(): void {}
  onResume(): void {}
  onOpenAnimationComplete(): void {}

  /** The root node. undefined if the view has no nodes yet or is destroyed. */
  get node(): Node | undefined {
    return this.root;
  }

  /** The root node. Throws an error if there is none. */
  get boundNode(): Node {
    if (!this.root) throw new Error(`${this.viewClassName} has no node: it is not bound yet, or destroyed.`);
    return this.root;
  }

  get viewClassName(): string {
    return nameOf(this) ?? this.constructor.name;
  }

  get width(): number {
    return this.root?.width ?? 0;
  }

  get height(): number {
    return this.root?.height ?? 0;
  }

  get viewPrefabPath(): string {
    return prefabPathOf(this.viewPrefabDirectory(), this.viewClassName);
  }

  vm_initController(controller: BaseViewController): void {
    this.viewController = controller;
  }

  /** Connects the view with its nodes. They may be added to the scene later. */
  vm_init(node: Node): void {
    this.root = node;
    this.nodeHolder = node.getComponent(NodeHolder);
    this.assetHolder = node.getComponent(AssetHolder);
    this.viewOptions = node.getComponent(ViewOptions);
    this.clickHandlers.clear();
    this.events.clear();
    this.timers.clear();
    this.bindReference();
    node.on(LifeCycleType.Load, this.onLoad, this);
    node.on(LifeCycleType.Start, this.onStart, this);
    node.on(LifeCycleType.Active, this.onActive, this);
    node.on(LifeCycleType.Inactive, this.onInactive, this);
    this.closeButton = this.nodeHolder?.getComponentWithName('close_btn', Button);
    if (this.closeButton) this.watchButton(this.closeButton);
    this.onInit();
  }

  vm_setViewAnimator(animator: ViewDefaultAnimator): void {
    this.vm_viewAnimator = animator;
    animator.init(this.viewOptions?.viewAnimationNode ?? this.boundNode);
  }

  /** Called when the view is requested again while it is opening, or open and visible. */
  vm_open(arg: unknown, done?: () => void): void {
    try {
      this.onOpen(arg);
    } finally {
      done?.();
    }
  }

  /**
   * Opens the view. Calls `done(true)` when both `onOpen` and the animation have ended, and `done(false)` if the view
   * is hidden or destroyed before that.
   */
  vm_show(visible: boolean, arg: unknown, done?: (opened: boolean) => void): void {
    Logger.info(`Show view: ${this.viewClassName}`);
    let isContentReady = false;
    let isAnimationOver = !this.isValid();
    let isReported = isAnimationOver;
    const finishOpening = (opened: boolean) => {
      if (isReported) return;
      isReported = true;
      this.cancelOpening = undefined;
      if (opened) {
        this.onOpenAnimationComplete();
        this.viewController?.viewDidAppear();
      }
      done?.(opened);
    };
    const onAnimationEnd = () => {
      isAnimationOver = true;
      if (isContentReady) finishOpening(true);
    };
    if (!isAnimationOver) {
      const node = this.boundNode;
      node.active = visible;
      node.moveToEnd();
      if (visible) this.cancelOpening = () => finishOpening(false);
      if (visible && this.vm_viewAnimator) this.vm_viewAnimator.show(onAnimationEnd);
      else onAnimationEnd();
    }
    try {
      this.onOpen(arg);
      this.viewController?.viewWillAppear();
    } finally {
      isContentReady = true;
      if (isAnimationOver) finishOpening(true);
    }
  }

  vm_hide(done?: () => void): void {
    Logger.info(`Hide view: ${this.viewClassName}`);
    if (!this.isValid()) return;
    this.cancelOpening?.();
    const end = () => {
      if (this.finishClosing !== end) return;
      this.finishClosing = undefined;
      try {
        this.onClose();
        this.viewController?.viewDidDisappear();
      } finally {
        if (this.root?.isValid) this.root.active = false;
        done?.();
      }
    };
    this.finishClosing = end;
    this.viewController?.viewWillDisappear();
    if (this.vm_viewAnimator) this.vm_viewAnimator.hide(end);
    else end();
  }

  vm_destroy(): void {
    const { root } = this;
    this.isDying = true;
    this.finishClosing?.();
    // `finishClosing()` may have destroyed the view already.
    if (this.root !== root) return;
    for (const child of [...this.childViews]) child.vm_destroy();
    this.childViews.length = 0;
    if (GameUtils.isTest()) Logger.info(`Destroy view: ${this.viewClassName}`);
    this.cancelOpening?.();
    for (const button of this.clickHandlers.keys()) button.node.off(CLICK, undefined, this);
    this.clickHandlers.clear();
    this.removeAllEventListeners();
    for (const timer of this.timers) this.timerManager?.cancel(timer);
    this.timers.clear();
    this.root?.offAll(this);
    this.onDestroy();
    this.root?.destroy();
    this.root = undefined;
    // A view that never had a node has no prefab to release.
    if (root) this.releaseTemplate();
  }

  getComponentWithName<T extends Component>(name: NodeName<Template>, type: ComponentClass<T>): T | undefined {
    return this.nodeHolder?.getComponentWithName(name, type);
  }

  getNodeWithName(name: NodeName<Template>): Node | undefined {
    return this.nodeHolder?.getNodeWithName(name);
  }

  getAssetWithName<T extends Asset>(name: string, type: AssetClass<T>): T | undefined {
    return this.assetHolder?.getAssetWithName(name, type);
  }

  getSpriteFrameWithName(name: string): SpriteFrame | undefined {
    return this.getAssetWithName(name, SpriteFrame);
  }

  getPrefabWithName(name: string): Prefab | undefined {
    return this.getAssetWithName(name, Prefab);
  }

  /**
   * Adds a click handler. Call this in `onInit`, not in `onOpen`. Otherwise the button could get one more handler at
   * each opening.
   * The button "close_btn" of a window also closes the window.
   */
  addClickEventListener(target: Button | Node | undefined, handler: Handler): void {
    const button = target instanceof Button ? target : target?.getComponent(Button);
    if (!button) return;
    const known = this.watchButton(button);
    if (!known.includes(handler)) this.clickHandlers.set(button, [...known, handler]);
  }

  addClickEventListenerByName(name: NodeName<Template>, handler: Handler): Button | undefined {
    if (!name) return undefined;
    const button = this.getComponentWithName(name, Button);
    this.addClickEventListener(button, handler);
    return button;
  }

  /** Removes one handler, or all handlers of the button if `handler` is missing. */
  removeClickEventListener(button: Button, handler?: Handler): void {
    const known = this.clickHandlers.get(button);
    if (known) this.clickHandlers.set(button, handler ? known.filter((each) => each !== handler) : []);
  }

  addEventListener<Name extends keyof GameEvents>(eventName: Name, handler: (payload: GameEvents[Name]) => void): void {
    this.removeEventListener(eventName);
    const handle = this.eventManager?.addListener(eventName, handler, this);
    if (handle !== undefined) this.events.set(eventName, handle);
  }

  removeEventListener(eventName: keyof GameEvents): void {
    const handle = this.events.get(eventName);
    if (handle === undefined) return;
    this.events.delete(eventName);
    this.eventManager?.removeListener(eventName, handle);
  }

  removeAllEventListeners(): void {
    for (const name of [...this.events.keys()]) this.removeEventListener(name);
  }

  delayCall(seconds: number, run: () => void): number {
    return this.trackTimer(this.timerManager?.delayCall(seconds, run.bind(this)));
  }

  loopCall(delay: number, interval: number, run: () => void): number {
    return this.trackTimer(this.timerManager?.loopCall(delay, interval, run.bind(this)));
  }

  nextFrameCall(run: () => void): number {
    return this.trackTimer(this.timerManager?.nextFrameCall(run.bind(this)));
  }

  getViewController(): BaseViewController | undefined {
    return this.viewController;
  }

  /**
   * Returns an object with the named nodes of the prefab as fields. Can be undefined if the prefab's `NodeHolder` has
   * no `referenceClassName`.
   */
  getRef<T = TemplateRef>(): T {
    return this.ref as T;
  }

  isValid(): boolean {
    return this.root?.isValid ?? false;
  }

  isActive(): boolean {
    return this.isValid() && this.boundNode.activeInHierarchy;
  }

  /** True from the start of the opening until its animation has ended. */
  get isOpening(): boolean {
    return this.cancelOpening !== undefined;
  }

  get isClosing(): boolean {
    return this.finishClosing !== undefined;
  }

  pause(): void {
    if (!this.isValid()) return;
    this.boundNode.inputPaused = true;
    this.onPause();
  }

  resume(): void {
    if (!this.isValid()) return;
    this.boundNode.inputPaused = false;
    this.onResume();
  }

  setNodeActive(target: Node | NodeName<Template>, active: boolean): void {
    const node = typeof target === 'string' ? this.getNodeWithName(target) : target;
    if (node) node.active = active;
  }

  setText(name: NodeName<Template>, text: string | number): void {
    const label = this.getComponentWithName(name, Label);
    if (label) label.text = String(text);
  }

  addChildView(view: BaseView): void {
    if (!this.childViews.includes(view)) this.childViews.push(view);
  }

  removeChildView(view: BaseView): void {
    const index = this.childViews.indexOf(view);
    if (index >= 0) this.childViews.splice(index, 1);
  }

  get eventManager(): EventManager | undefined {
    return Entry.getManager(EventManager);
  }

  get timerManager(): TimerManager | undefined {
    return Entry.getManager(TimerManager);
  }

  /** Releases the prefab when the view is destroyed. */
  protected releaseTemplate(): void {
    Entry.getManager(AssetsManager)?.releaseAsset(this.viewPrefabPath, 'prefab');
  }

  private bindReference(): void {
    const holder = this.nodeHolder;
    if (!holder) return;
    const Reference = classByName(`${holder.refClassName}Ref`) ?? (holder.hasRef() ? TemplateRef : undefined);
    if (!Reference) return;
    const ref = new (Reference as new () => IBind)();
    ref.bind(holder);
    this.ref = ref;
  }

  private watchButton(button: Button): readonly Handler[] {
    const known = this.clickHandlers.get(button);
    if (known) return known;
    button.node.on(CLICK, () => this.runHandlers(button), this);
    this.clickHandlers.set(button, []);
    return [];
  }

  /** Calls the handlers of a button. Ignores clicks while the view is closing. */
  private runHandlers(button: Button): void {
    if (this.isClosing) return;
    for (const handler of this.clickHandlers.get(button) ?? []) {
      try {
        handler.call(this);
      } catch (error) {
        Logger.error(`"${button.node.name}" of ${this.viewClassName} failed.`, error);
      }
    }
    if (button === this.closeButton) this.onClickClose();
  }

  private onClickClose(): void {
    const controller = this.viewController;
    if (controller?.isViewVisible) controller.viewManager?.hideViewForViewController(controller);
  }

  private trackTimer(timer: number | undefined): number {
    if (timer) this.timers.add(timer);
    return timer ?? 0;
  }
}
