import type { Prefab } from '#engine/assets/assets';
import { BlockInput } from '#engine/components/BlockInput';
import { EngineEvent, engine } from '#engine/Engine';
import { inspection } from '#engine/inspection';
import { instantiate } from '#engine/prefab/instantiate';
import { AssetsManager } from '../assets/AssetsManager';
import { DownloadError, downloadPart, restartNeeded } from '../assets/downloadPart';
import { PromiseError } from '../async/PromiseError';
import { BaseManager } from '../classes/BaseManager';
import { classByName, registerClass } from '../classes/registry';
import { FrameworkEvent, ViewLayer } from '../constants/FrameworkDefine';
import { Entry } from '../Entry';
import { EventManager } from '../hooks/EventManager';
import { trackEvent } from '../hooks/trackEvent';
import { Logger } from '../host/Logger';
import { TimerManager } from '../time/TimerManager';
import { messageOf } from '../utils/messageOf';
import { PriceButton } from '../widgets/PriceButton';
import type { BaseView } from './BaseView';
import { BaseViewController } from './BaseViewController';
import { whenInputIsUnblocked } from './blockInput';
import { DownloadIndicator } from './DownloadIndicator';
import { loadPrefabEarly } from './earlyPrefab';
import { HiddenNodes } from './HiddenNodes';
import { MaskManager } from './MaskManager';
import { TipsManager } from './TipsManager';
import { TouchGuard } from './TouchGuard';
import type { ViewDefaultAnimator } from './ViewAnimators';
import { layerOf } from './ViewOptions';
import { WindowRequests } from './WindowRequests';

export enum ViewAction {
  None = 0,
  Show = 1,
  Hide = 2,
  ShowFail = 3,
}

type Controller = BaseViewController;
/**
 * Called with the result of an opening:
 * - true: the view has opened (invisibly if it was hidden while loading)
 * - undefined: it was already open or opening
 * - false: it was closed early, cancelled, or failed. `error` is only set after a failure.
 */
export type ShowDone = (success?: boolean, error?: unknown) => void;
export type ViewWatcher = (controller: Controller, action: ViewAction, unsubscribe: () => void) => void;

/** Called when certain views open, close, or fail to open. `canDealWithViewController` selects the views. */
export interface ViewActionInterpolator {
  canDealWithViewController(controller: Controller): boolean;
  executeWithViewAction(controller: Controller, action: ViewAction): void;
}

/** A view whose code or prefab is being loaded. */
interface PendingView {
  arg: unknown;
  /**
   * The last request. After "hidden", the nodes can still be created, but stay invisible. After "destroyed", they are
   * not created.
   */
  requestedState: 'open' | 'hidden' | 'destroyed';
  /**
   * True if the view was hidden or destroyed while loading, and then requested again. Its files are loaded again,
   * because the view may need other files now.
   */
  isOutdated: boolean;
  readonly callbacks: ShowDone[];
}

/** The prefab of a view and its path. */
interface Files<Template> {
  readonly path: string;
  readonly template: Template;
}

/** The prefab of a view, or the error that occurred while loading. */
interface LoadedFiles extends Partial<Files<Prefab | undefined>> {
  readonly failure?: unknown;
}

/** A call of `showView` during the closing animation. */
interface QueuedShow {
  readonly arg: unknown;
  readonly done: ShowDone | undefined;
}

inspection.busyWhile(() => Entry.getManager(ViewManager)?.touchGuard.isIgnoringTouches ?? false);

const PAGE_LAYERS: readonly ViewLayer[] = [ViewLayer.Content, ViewLayer.Top];
/**
 * Shows and hides views. It loads the prefab, adds a mask and the nodes to a layer, plays the animation, and informs
 * the watchers.
 * There is no stack: closing a view does not open the previous one again.
 */
@registerClass('ViewManager')
export class ViewManager extends BaseManager {
  readonly touchGuard = new TouchGuard();
  readonly windowRequests = new WindowRequests(this.touchGuard);
  /**
   * Controllers of views for which `coversPage` returns false. Requests for these views don't cancel other requests.
   * A controller is added when the nodes of its view are created, so its first request can still cancel others.
   */
  private readonly sideViews = new WeakSet<Controller>();
  private readonly watchers = new Map<string | Controller, ViewWatcher[]>();
  private readonly interpolators = new Set<ViewActionInterpolator>();
  private readonly loading = new Map<Controller, PendingView>();
  /** Controllers for which `countAsLoading` is running. A controller can be in the list several times. */
  private readonly announcedViews: Controller[] = [];
  private readonly indicator = new DownloadIndicator();
  private readonly masks = new Map<string, number>();
  private readonly hiddenNodes = new HiddenNodes();
  private readonly destroyTimers = new Map<string, number>();
  private readonly queuedShows = new Map<Controller, QueuedShow>();
  private readonly closeCallbacks = new Map<Controller, (() => void)[]>();
  /** For each view, the value of `renewals` when it was created. */
  private readonly creations = new WeakMap<BaseView, number>();
  /** Number of calls of `renewWindows`. */
  private renewals = 0;

  override onInit(): void {
    engine.events.on(EngineEvent.CapturesLost, this.restoreAllNodes, this);
  }

  /** True if slow downloads show a loading indicator. False while automatic windows open at the start of the game. */
  get showRemoteLoading(): boolean {
    return this.indicator.isEnabled;
  }

  set showRemoteLoading(isEnabled: boolean) {
    this.indicator.isEnabled = isEnabled;
  }

  /** Number of open views with a mask. */
  get showingMaskCount(): number {
    return this.masks.size;
  }

  /** True during downloads that can show a loading indicator. Each download counts for ten seconds at most. */
  get hadViewOpening(): boolean {
    return this.indicator.isActive;
  }

  /** True if any requested view is still being loaded, or if `countAsLoading` is running. */
  get isLoadingView(): boolean {
    return this.loading.size + this.announcedViews.length > 0;
  }

  /** True if a window with a mask is open, or if any view is about to open. */
  get isCovered(): boolean {
    return this.showingMaskCount > 0 || this.isLoadingView;
  }

  /** True if the view is open, closing, or still being loaded. */
  isShowing(controller: Controller): boolean {
    const view = controller.getView();
    const isThere = view?.isClosing || (controller.isViewVisible && view?.isValid());
    return isThere || this.loading.has(controller) || this.announcedViews.includes(controller);
  }

  /**
   * Counts a view as loading while `steps` run. Use it for steps before the opening, such as a transition or a request
   * to the server.
   */
  async countAsLoading<T>(controller: Controller, steps: () => Promise<T>): Promise<T> {
    this.announcedViews.push(controller);
    try {
      return await steps();
    } finally {
      this.announcedViews.splice(this.announcedViews.indexOf(controller), 1);
    }
  }

  showView(controller: Controller, arg?: unknown, done?: ShowDone): void {
    this.touchGuard.recordRequest(controller);
    this.windowRequests.add(controller, this.sideViews.has(controller));
    this.show(controller, arg, done);
  }

  private show(controller: Controller, arg: unknown, done: ShowDone | undefined): void {
    const view = controller.getView();
    if (view?.isClosing) {
      this.cancelQueuedShow(controller);
      controller.isViewVisible = true;
      this.queuedShows.set(controller, { arg, done });
      return;
    }
    if (view?.isActive() || view?.isOpening) {
      view.vm_open(arg, done);
      Logger.info(`${controller.viewName} is already show`);
      return;
    }
    if (view && !controller.isViewVisible && this.isOutdated(view)) controller.destroyView();
    controller.isViewVisible = true;
    if (view?.isValid() && !view.isDying) {
      this.cancelDelayedDestroy(view.viewPrefabPath);
      this.open(controller, view, arg, done);
      return;
    }
    const pending = this.loading.get(controller);
    if (pending) {
      controller.viewDidNotAppear(pending.arg);
      pending.arg = arg;
      pending.isOutdated ||= pending.requestedState !== 'open';
      pending.requestedState = 'open';
      if (done) pending.callbacks.push(done);
      return;
    }
    const loading: PendingView = { arg, requestedState: 'open', isOutdated: false, callbacks: done ? [done] : [] };
    this.loading.set(controller, loading);
    void this.load(controller, loading);
  }

  hideViewForViewController(controller: Controller, then?: () => void): void {
    const done = then && this.windowRequests.bindToTouch(then);
    controller.isViewVisible = false;
    this.cancelQueuedShow(controller);
    this.hiddenNodes.restore(controller);
    const pending = this.loading.get(controller);
    if (pending?.requestedState === 'open') pending.requestedState = 'hidden';
    const name = controller.viewName;
    this.removeMask(name);
    const view = controller.getView();
    if (!view) return;
    if (view.isClosing) {
      if (done) this.closeCallbacks.get(controller)?.push(done);
      return;
    }
    const isOpen = view.isActive() || view.isOpening || this.hiddenNodes.markClosed(view);
    if (!isOpen && !view.hideViewRegardlessOfVisible) return;
    const covers = isOpen && (view.viewOptions?.showMask || isPage(view));
    const uncover = () => covers && Entry.getManager(MaskManager)?.lastUncovering.record();
    uncover();
    const callbacks = done ? [done] : [];
    this.closeCallbacks.set(controller, callbacks);
    view.vm_hide(() => {
      this.closeCallbacks.delete(controller);
      // Called a second time, because the view has covered the page until now.
      uncover();
      // Another view may have hidden this one during the closing animation. The closed view must not reappear when the
      // other view closes.
      this.hiddenNodes.markClosed(view);
      for (const callback of callbacks) callback();
      if (view.viewOptions?.destroyWhenClose && !view.isDying)
        this.destroyLater(controller, view, view.viewOptions.destroyDelay);
      Entry.getManager(EventManager)?.dispatchEvent(FrameworkEvent.HideView, name);
      this.notifyWatchers(controller, ViewAction.Hide);
      this.showQueued(controller);
    });
  }

  /**
   * Creates closed windows again when they are opened the next time. Closes open windows that would still show an old
   * price in yuan. Call this when the config tables have changed.
   */
  renewWindows(): void {
    this.renewals++;
    for (const name of [...this.masks.keys()]) {
      const controller = Entry.getControllerByName(`${name}Controller`, BaseViewController);
      const view = controller?.getView();
      const prices = view?.showsNewPrices ? [] : view?.boundNode.getComponentsInChildren(PriceButton);
      if (prices?.some(({ costsMoney }) => costsMoney)) controller?.hideView();
    }
  }

  /** Call this when a view is destroyed. It cancels the loading and removes the mask. */
  releaseView(controller: Controller): void {
    const pending = this.loading.get(controller);
    if (pending) pending.requestedState = 'destroyed';
    this.cancelDelayedDestroy(controller.getView()?.viewPrefabPath ?? '');
    this.hiddenNodes.restore(controller);
    this.removeMask(controller.viewName);
  }

  /** Loads the prefab without showing the view. */
  async preloadViewController<C extends Controller>(
    controller: C | undefined,
    callback?: (controller: C, template: Prefab) => void,
  ): Promise<Prefab> {
    if (!controller) throw new PromiseError('Preload viewController is null');
    const { template } = await this.preload(controller);
    callback?.(controller, template);
    return template;
  }

  /** Keeps the prefab in memory until the returned function is called. */
  async holdTemplate(controller: Controller): Promise<() => void> {
    const files = await this.preload(controller);
    return () => this.releaseFiles(files);
  }

  private preload(controller: Controller): Promise<Files<Prefab>> {
    return this.loadFiles(controller, (path) => {
      const assets = Entry.getManager(AssetsManager);
      if (!assets) throw new PromiseError(`"${path}" cannot be loaded, because there is no asset manager.`);
      return assets.loadPrefabAsync(path);
    });
  }

  observeOnViewAction(key: string | Controller, watcher: ViewWatcher): void {
    this.watchers.set(key, [...(this.watchers.get(key) ?? []), watcher]);
  }

  observeOffViewAction(key: string | Controller, watcher: ViewWatcher): void {
    const list = this.watchers.get(key) ?? [];
    const index = list.indexOf(watcher);
    if (index >= 0) this.watchers.set(key, list.toSpliced(index, 1));
  }

  interpolate(interpolator: ViewActionInterpolator): void {
    this.interpolators.add(interpolator);
  }

  /** Moves a view and its mask to the top of a layer. */
  reorderViewLayer(controller: Controller, layer: ViewLayer): void {
    const view = controller.getView();
    if (!view?.isValid()) return;
    Entry.getManager(MaskManager)?.reorderMaskLayer(this.masks.get(controller.viewName), layer);
    Entry.instance?.viewContainerForLayer(layer).addChild(view.boundNode);
    view.boundNode.moveToEnd();
  }

  /** Moves the view back to the layer that its prefab defines. `index` is its position in this layer. */
  resetViewLayer(controller: Controller, index = -1): void {
    const view = controller.getView();
    if (!view?.isValid()) return;
    this.reorderViewLayer(controller, view.viewOptions?.viewLayer ?? ViewLayer.Content);
    if (index >= 0) view.boundNode.siblingIndex = index;
  }

  /** Hides all nodes behind a view and its mask, so that they are not drawn. */
  hideUINodesBelow(controller: Controller): void {
    const view = controller.getView();
    if (!view?.isValid()) return;
    const hasMask = Entry.getManager(MaskManager)?.hasMask(this.masks.get(controller.viewName)) ?? false;
    this.hiddenNodes.hideBelow(controller, view, hasMask);
  }

  /** Called when the graphics card has lost the screenshots. Shows the hidden nodes again. */
  private restoreAllNodes(): void {
    Entry.getManager(MaskManager)?.destroySnapshots();
    this.hiddenNodes.restoreAll();
  }

  private async load(controller: Controller, loading: PendingView): Promise<void> {
    let files = await this.loadToOpen(controller);
    const isOther = () => files.template && files.path !== controller.getView()?.viewPrefabPath;
    while (loading.requestedState === 'open' && (loading.isOutdated || isOther())) {
      loading.isOutdated = false;
      const oldFiles = files;
      files = await this.loadToOpen(controller);
      this.releaseFiles(oldFiles);
    }
    this.loading.delete(controller);
    const { arg, requestedState, callbacks } = loading;
    const { template, failure } = files;
    const runCallbacks: ShowDone = (...result) => {
      for (const done of callbacks) done(...result);
    };
    const layer = template && layerOf(template);
    const isGivenUp = requestedState === 'hidden' && (layer === ViewLayer.Content || isOther());
    if (requestedState === 'destroyed' || isGivenUp || this.isRequestCanceled(controller, layer)) {
      this.releaseFiles(files);
      controller.isViewVisible = false;
      controller.viewDidNotAppear(arg);
      runCallbacks(false);
      this.notifyWatchers(controller, ViewAction.ShowFail);
      return;
    }
    const view = controller.getView();
    if (!view || !template) {
      this.reportFailure(controller, arg, failure, runCallbacks);
      return;
    }
    try {
      this.bind(controller, view, template);
    } catch (error) {
      this.reportFailure(controller, arg, error, runCallbacks);
      return;
    }
    this.open(controller, view, arg, runCallbacks);
  }

  /**
   * True if the request was cancelled, for example because the player has left the page. Always false outside the layer
   * `Content`.
   */
  private isRequestCanceled(controller: Controller, layer: ViewLayer | undefined): boolean {
    return layer === ViewLayer.Content && this.windowRequests.isCanceled(controller);
  }

  /** Loads what a view needs to open. Shows a spinner if this takes long. */
  private loadToOpen(controller: Controller): Promise<LoadedFiles> {
    const loadPrefab = (path: string) => {
      this.cancelDelayedDestroy(path);
      return this.loadTemplate(path);
    };
    const waitForCode = (code: Promise<unknown>) => this.indicator.waitFor(controller.viewName, code);
    return this.loadFiles(controller, loadPrefab, waitForCode).catch((failure: unknown) => ({ failure }));
  }

  private async loadFiles<Template>(
    controller: Controller,
    loadPrefab: (path: string) => Promise<Template>,
    waitForCode = (code: Promise<unknown>) => code,
  ): Promise<Files<Template>> {
    const code = controller.vm_load();
    const earlyPrefab = code && loadPrefabEarly(controller.viewName);
    try {
      if (code) await waitForCode(code);
      controller.vm_init();
      // Stored here, because the view may be destroyed while its prefab is loading.
      const path = controller.getView()?.viewPrefabPath ?? '';
      return { path, template: await loadPrefab(path) };
    } finally {
      earlyPrefab?.release();
    }
  }

  private releaseFiles({ path, template }: LoadedFiles): void {
    if (path && template) Entry.getManager(AssetsManager)?.releaseAsset(path, 'prefab');
  }

  private async loadTemplate(path: string): Promise<Prefab | undefined> {
    const assets = Entry.getManager(AssetsManager);
    if (assets?.isLocalAsset(path)) return downloadPart(() => assets.loadPrefabAsync(path));
    if (!assets?.isRemoteAsset(path)) return assets?.loadPrefabAsync(path);
    const report = { asset_path: path };
    if (this.showRemoteLoading) trackEvent('load_remote_asset_start', report);
    try {
      const download = downloadPart(() => assets.loadPrefabAsync(path));
      return await this.indicator.waitFor(path, download, () => trackEvent('load_remote_asset_timeout', report));
    } finally {
      trackEvent('load_remote_asset_complete', report);
    }
  }

  private reportFailure(controller: Controller, arg: unknown, error: unknown, done: ShowDone): void {
    // Reads this first, because the callbacks below may change it.
    const showsProgress = this.showRemoteLoading;
    Logger.error(`Show View: ${controller.viewName}, Error: ${messageOf(error)}`);
    // Changed before the callbacks, because they may check if the view is open.
    controller.isViewVisible = false;
    controller.viewDidNotAppear(arg, error);
    done(false, error);
    this.notifyWatchers(controller, ViewAction.ShowFail);
    if (!(error instanceof DownloadError) || !showsProgress) return;
    if (error.isOffline) TipsManager.instance?.show('网络开小差了，请检查后再试一次');
    else restartNeeded.emit();
  }

  /**
   * Creates the nodes of the view. `onInit` runs before they are in the scene, and the animation is created at the end.
   */
  private bind(controller: Controller, view: BaseView, template: Prefab): void {
    const node = instantiate(template);
    view.vm_init(node);
    this.creations.set(view, this.renewals);
    if (!coversPage(view)) this.sideViews.add(controller);
    const { viewAnimation = 0, viewLayer = ViewLayer.Content } = view.viewOptions ?? {};
    if (controller.isViewVisible) this.showMask(controller, view);
    Entry.instance?.viewContainerForLayer(viewLayer).addChild(node);
    const name = Entry.instance?.viewAnimatorForOption(viewAnimation) ?? '';
    const Animator = classByName(name) as (new () => ViewDefaultAnimator) | undefined;
    if (!Animator) throw new PromiseError(`${controller.viewName} needs the animator "${name}", which does not exist.`);
    view.vm_setViewAnimator(new Animator());
  }

  private open(controller: Controller, view: BaseView, arg: unknown, done?: ShowDone): void {
    const name = controller.viewName;
    this.hiddenNodes.forget(view);
    // A view that is prepared invisibly needs no mask.
    if (controller.isViewVisible && !this.masks.has(name)) this.showMask(controller, view);
    if (controller.isViewVisible && view.viewOptions?.showMask) this.touchGuard.recordAppearance(controller);
    controller.vm_onViewShow(arg, (opened) => {
      done?.(opened);
      if (!opened) return;
      this.hiddenNodes.markOpen(view);
      Entry.getManager(EventManager)?.dispatchEvent(FrameworkEvent.OpenView, name);
      this.notifyWatchers(controller, ViewAction.Show);
      Entry.getManager(MaskManager)?.unlockMask(this.masks.get(name));
      // Waits for the end of `blockInput`. Until then, an animation may still use the nodes that are hidden here.
      if (view.viewOptions?.showSnapshot)
        whenInputIsUnblocked(() => controller.isViewVisible && view.isActive() && this.hideUINodesBelow(controller));
    });
    // Cancels the current touches, because the page may cover what they have touched.
    if (view.isActive() && isPage(view)) engine.touches.cancelAll();
  }

  private showMask(controller: Controller, view: BaseView): void {
    const name = controller.viewName;
    this.removeMask(name);
    if (!view.viewOptions) return;
    const handle = Entry.getManager(MaskManager)?.showMaskWithViewOptions(view.viewOptions, () =>
      this.hideViewForViewController(controller),
    );
    if (handle !== undefined) this.masks.set(name, handle);
  }

  private removeMask(name: string): void {
    Entry.getManager(MaskManager)?.hideMask(this.masks.get(name));
    this.masks.delete(name);
  }

  private cancelQueuedShow(controller: Controller): void {
    const queued = this.queuedShows.get(controller);
    if (!queued) return;
    this.queuedShows.delete(controller);
    queued.done?.(false);
    controller.viewDidNotAppear(queued.arg);
  }

  private showQueued(controller: Controller): void {
    const queued = this.queuedShows.get(controller);
    if (!queued) return;
    if (this.isRequestCanceled(controller, controller.getView()?.viewOptions?.viewLayer)) {
      controller.isViewVisible = false;
      this.cancelQueuedShow(controller);
      this.notifyWatchers(controller, ViewAction.ShowFail);
      return;
    }
    this.queuedShows.delete(controller);
    this.show(controller, queued.arg, queued.done);
  }

  /** True for a window that was created before the last call of `renewWindows`. Always false for views without a mask. */
  private isOutdated(view: BaseView): boolean {
    return view.viewOptions?.showMask === true && (this.creations.get(view) ?? this.renewals) < this.renewals;
  }

  private destroyLater(controller: Controller, view: BaseView, delay: number): void {
    if (delay <= 0) {
      controller.destroyView();
      return;
    }
    const path = view.viewPrefabPath;
    this.cancelDelayedDestroy(path);
    const timer = Entry.getManager(TimerManager)?.delayCall(delay, () => {
      this.destroyTimers.delete(path);
      controller.destroyView();
    });
    if (timer) this.destroyTimers.set(path, timer);
  }

  private cancelDelayedDestroy(path: string): void {
    const timer = this.destroyTimers.get(path);
    if (timer) Entry.getManager(TimerManager)?.cancel(timer);
    this.destroyTimers.delete(path);
  }

  private notifyWatchers(controller: Controller, action: ViewAction): void {
    const keys = [controller.viewName, controller];
    const calledWatchers = keys.flatMap((key) => this.watchers.get(key) ?? []);
    const calledInterpolators = [...this.interpolators].filter((each) => each.canDealWithViewController(controller));
    for (const watcher of calledWatchers) {
      watcher(controller, action, () => {
        for (const key of keys) this.observeOffViewAction(key, watcher);
      });
    }
    for (const each of calledInterpolators) each.executeWithViewAction(controller, action);
  }
}

/** True for a view in the layer `Content` that has a mask or a background that blocks touches. */
function coversPage({ viewOptions, boundNode }: BaseView): boolean {
  const hasBackground = () => boundNode.children.some((each) => each.active && each.getComponent(BlockInput));
  return viewOptions?.viewLayer === ViewLayer.Content && (viewOptions.showMask || hasBackground());
}

/** True for a view in `PAGE_LAYERS` that has no mask and receives touches in the middle of the screen. */
function isPage({ viewOptions, boundNode }: BaseView): boolean {
  if (!viewOptions || viewOptions.showMask || !PAGE_LAYERS.includes(viewOptions.viewLayer)) return false;
  const { width, height } = engine.screen.visibleSize;
  const top = engine.touches.topNodeAt({ x: width / 2, y: height / 2 });
  return top !== undefined && boundNode.isAncestorOf(top);
}
