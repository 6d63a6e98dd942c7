import type { Prefab } from '#engine/assets/assets';
import { BlockInput } from '#engine/components/BlockInput';
import { EngineEvent, engine } from '#engine/Engine';
import { inspection } from '#engine/inspection';
import type { Node } from '#engine/Node';
import { instantiate } from '#engine/prefab/instantiate';
import { AssetsManager } from '../assets/AssetsManager';
import { BaseManager } from '../BaseManager';
import { DownloadError, downloadPart, restartNeeded } from '../downloadPart';
import { Entry } from '../Entry';
import { EventManager } from '../EventManager';
import { FrameworkEvent, ViewLayer } from '../FrameworkDefine';
import { Logger } from '../Logger';
import { messageOf } from '../messageOf';
import { PromiseError } from '../PromiseError';
import { classByName, registerClass } from '../registry';
import { TimerManager } from '../TimerManager';
import { trackEvent } from '../trackEvent';
import type { BaseView } from './BaseView';
import type { BaseViewController } from './BaseViewController';
import { whenInputIsUnblocked } from './blockInput';
import { LoadingManager } from './LoadingManager';
import { MainUI } from './MainUI';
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
 * True after an opening, nothing when the view was already showing. False when it was closed on its way, or never came:
 * with the error after a failure, without one when it was called off. `viewNeverCame` tells that from closing.
 */
export type ShowDone = (success?: boolean, error?: unknown) => void;
export type ViewWatcher = (controller: Controller, action: ViewAction, unsubscribe: () => void) => void;

/** Hears the actions of the controllers that it wants. */
export interface ViewActionInterpolator {
  canDealWithViewController(controller: Controller): boolean;
  executeWithViewAction(controller: Controller, action: ViewAction): void;
}

/** A view whose code or template is on its way: who waits for it. */
interface Loading {
  arg: unknown;
  /** The last wish. What was hidden may still lie ready, unseen; what was destroyed may not. */
  wish: 'open' | 'hidden' | 'destroyed';
  /** It was given up and is wanted again: its files are asked for anew, as they may be others now. */
  isOutdated: boolean;
  readonly waiting: ShowDone[];
}

/** What a view is made of, or what kept it away. */
interface Files {
  readonly path?: string;
  readonly template?: Prefab | undefined;
  readonly failure?: unknown;
}

interface Indicator {
  spinnerTimer: number;
  spinner: number | undefined;
  giveUpTimer: number;
}

/** A show that came while the view was closing. */
interface Queued {
  readonly arg: unknown;
  readonly done: ShowDone | undefined;
}

/** What lies unseen below views with a picture of the screen. */
interface Sleeper {
  /** Whether it shows when it wakes up. */
  active: boolean;
  readonly below: Set<Controller>;
}

inspection.busyWhile(() => Entry.getManager(ViewManager)?.touchGuard.isIgnoringTouches ?? false);

/** Where pages lie. */
const PAGES: readonly ViewLayer[] = [ViewLayer.Content, ViewLayer.Top];
const SPINNER_AFTER = 5;
const GIVE_UP_AFTER = 10;

/**
 * Shows and hides views: loads the template, lays a mask under it, puts it into the container of its layer, lets its
 * animator move it and tells watchers. There is no stack: every view comes and goes by itself.
 */
@registerClass('ViewManager')
export class ViewManager extends BaseManager {
  /** Whether slow downloads get a spinner; the start-up popups turn it off. */
  showRemoteLoading = true;
  readonly touchGuard = new TouchGuard();
  readonly windowRequests = new WindowRequests(this.touchGuard);
  /** Counters, news, rewards: they may come of any touch, and whoever waits for a window still wants it. */
  private readonly asides = new WeakSet<Controller>();
  private readonly watchers = new Map<string | Controller, ViewWatcher[]>();
  private readonly interpolators = new Set<ViewActionInterpolator>();
  private readonly loading = new Map<Controller, Loading>();
  /** Once for each that still goes before a view. */
  private readonly coming: Controller[] = [];
  private readonly indicators = new Map<string, Indicator>();
  private readonly masks = new Map<string, number>();
  private readonly asleep = new Map<Node, Sleeper>();
  private readonly destroyTimers = new Map<string, number>();
  private readonly queued = new Map<Controller, Queued>();
  /** Who waits for the end of a closing. */
  private readonly closing = new Map<Controller, (() => void)[]>();

  override onInit(): void {
    engine.events.on(EngineEvent.CapturesLost, this.wakeAll, this);
  }

  /** How many views are open with a mask. */
  get showingMaskCount(): number {
    return this.masks.size;
  }

  /** A view from a download is on its way and has not taken too long yet. */
  get hadViewOpening(): boolean {
    return this.indicators.size > 0;
  }

  /** A view that somebody wants to see has not come yet. */
  get isLoadingView(): boolean {
    return this.loading.size + this.coming.length > 0;
  }

  /** The player reads a window, or is about to. */
  get isCovered(): boolean {
    return this.showingMaskCount > 0 || this.isLoadingView;
  }

  /** It stands there, or is on its way in or out; one that was destroyed, or hidden before it came, does not. */
  isShowing(controller: Controller): boolean {
    const view = controller.getView();
    const isThere = view?.isClosing || (controller.isViewVisible && view?.isValid());
    return isThere || this.loading.has(controller) || this.coming.includes(controller);
  }

  /** A view counts as on its way while something goes before it: a curtain that falls, a question to the server. */
  async expect<T>(controller: Controller, steps: () => Promise<T>): Promise<T> {
    this.coming.push(controller);
    try {
      return await steps();
    } finally {
      this.coming.splice(this.coming.indexOf(controller), 1);
    }
  }

  showView(controller: Controller, arg?: unknown, done?: ShowDone): void {
    this.touchGuard.recordRequest(controller);
    this.windowRequests.add(controller, this.asides.has(controller));
    this.show(controller, arg, done);
  }

  private show(controller: Controller, arg: unknown, done: ShowDone | undefined): void {
    const view = controller.getView();
    if (view?.isClosing) {
      this.dropQueued(controller);
      controller.isViewVisible = true;
      this.queued.set(controller, { arg, done });
      return;
    }
    if (view?.isActive() || view?.isOpening) {
      view.vm_open(arg, done);
      Logger.info(`${controller.viewName} is already show`);
      return;
    }
    controller.isViewVisible = true;
    if (view?.isValid() && !view.isDying) {
      this.cancelDelayedDestroy(view.viewPrefabPath);
      this.open(controller, view, arg, done);
      return;
    }
    const underWay = this.loading.get(controller);
    if (underWay) {
      controller.viewNeverCame(underWay.arg);
      underWay.arg = arg;
      underWay.isOutdated ||= underWay.wish !== 'open';
      underWay.wish = 'open';
      if (done) underWay.waiting.push(done);
      return;
    }
    const loading: Loading = { arg, wish: 'open', isOutdated: false, waiting: done ? [done] : [] };
    this.loading.set(controller, loading);
    void this.load(controller, loading);
  }

  hideViewForViewController(controller: Controller, then?: () => void): void {
    const done = then && this.windowRequests.bindToTouch(then);
    controller.isViewVisible = false;
    this.dropQueued(controller);
    this.restoreUINodes(controller);
    const underWay = this.loading.get(controller);
    if (underWay?.wish === 'open') underWay.wish = 'hidden';
    const name = controller.viewName;
    this.dropMask(name);
    const view = controller.getView();
    if (!view) return;
    if (view.isClosing) {
      if (done) this.closing.get(controller)?.push(done);
      return;
    }
    const isOpen = view.isActive() || view.isOpening || this.closeAsleep(view);
    if (!isOpen && !view.hideViewRegardlessOfVisible) return;
    const covers = isOpen && (view.viewOptions?.showMask || isPage(view));
    const uncover = () => covers && Entry.getManager(MaskManager)?.uncovered.record();
    uncover();
    const waiting = done ? [done] : [];
    this.closing.set(controller, waiting);
    view.vm_hide(() => {
      this.closing.delete(controller);
      // Until now it was in the way of what lies there.
      uncover();
      // It may have been put to sleep on its way out.
      this.closeAsleep(view);
      for (const answer of waiting) answer();
      if (view.viewOptions?.destroyWhenClose) this.destroyLater(controller, view, view.viewOptions.destroyDelay);
      Entry.getManager(EventManager)?.dispatchEvent(FrameworkEvent.HideView, name);
      this.report(controller, ViewAction.Hide);
      this.showQueued(controller);
    });
  }

  /** Its view is being destroyed: what is on its way does not come, and nothing of it stays on the screen. */
  clearAway(controller: Controller): void {
    const underWay = this.loading.get(controller);
    if (underWay) underWay.wish = 'destroyed';
    this.cancelDelayedDestroy(controller.getView()?.viewPrefabPath ?? '');
    this.restoreUINodes(controller);
    this.dropMask(controller.viewName);
  }

  /** Loads the template and shows nothing. */
  async preloadViewController<C extends Controller>(
    controller: C | undefined,
    callback?: (controller: C, template: Prefab) => void,
  ): Promise<Prefab> {
    if (!controller) throw new PromiseError('Preload viewController is null');
    const code = controller.vm_load();
    if (code) await code;
    controller.vm_init();
    const assets = Entry.getManager(AssetsManager);
    const path = controller.getView()?.viewPrefabPath ?? '';
    if (!assets) throw new PromiseError(`There is no asset manager to load "${path}" with.`);
    const template = await assets.loadPrefabAsync(path);
    callback?.(controller, template);
    return template;
  }

  /** Has the template at hand until the answer is called. */
  async holdTemplate(controller: Controller): Promise<() => void> {
    await this.preloadViewController(controller);
    const path = controller.getView()?.viewPrefabPath ?? '';
    return () => void Entry.getManager(AssetsManager)?.releaseAsset(path, 'prefab');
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

  /** Moves an open view, its mask right below it, to the top of another layer. */
  reorderViewLayer(controller: Controller, layer: ViewLayer): void {
    const view = controller.getView();
    if (!view?.isValid()) return;
    Entry.getManager(MaskManager)?.reorderMaskLayer(this.masks.get(controller.viewName), layer);
    Entry.instance?.viewContainerForLayer(layer).addChild(view.boundNode);
    view.boundNode.moveToEnd();
  }

  /** Back to the layer of its template, at a sibling index if one is given. */
  resetViewLayer(controller: Controller, index = -1): void {
    const view = controller.getView();
    if (!view?.isValid()) return;
    this.reorderViewLayer(controller, view.viewOptions?.viewLayer ?? ViewLayer.Content);
    if (index >= 0) view.boundNode.siblingIndex = index;
  }

  /** Puts to sleep what a view with a picture of the screen hides anyway. */
  hideUINodesBelow(controller: Controller): void {
    const view = controller.getView();
    if (!view?.isValid()) return;
    const node = view.boundNode;
    const own = view.viewOptions?.viewLayer ?? ViewLayer.Content;
    const sleep = (each: Node) => {
      const sleeper = this.asleep.get(each) ?? { active: each.active, below: new Set() };
      sleeper.below.add(controller);
      this.asleep.set(each, sleeper);
      each.active = false;
    };
    MainUI.forEach((container, layer) => {
      if (layer < own) sleep(container);
      if (layer !== own) return;
      const hasMask = Entry.getManager(MaskManager)?.hasMask(this.masks.get(controller.viewName));
      container.children.slice(0, Math.max(0, node.siblingIndex - (hasMask ? 1 : 0))).forEach(sleep);
    });
  }

  /** The pictures of the screen are gone, so whatever they stood for has to show itself. */
  private wakeAll(): void {
    Entry.getManager(MaskManager)?.dropSnapshots();
    for (const { below } of [...this.asleep.values()])
      for (const controller of [...below]) this.restoreUINodes(controller);
  }

  /** What closes below another view must not wake up with the others. True when it was open there. */
  private closeAsleep(view: BaseView): boolean {
    if (!view.isValid()) return false;
    const { boundNode: node } = view;
    const sleeper = this.asleep.get(node);
    const isOpen = sleeper ? sleeper.active : node.active && node.parent !== undefined && this.asleep.has(node.parent);
    if (sleeper) sleeper.active = false;
    return isOpen;
  }

  /** What was put to sleep on its way in goes on sleeping, and wakes up open. */
  private openAsleep(view: BaseView): void {
    const sleeper = view.isValid() ? this.asleep.get(view.boundNode) : undefined;
    if (!sleeper) return;
    sleeper.active = true;
    view.boundNode.active = false;
  }

  private async load(controller: Controller, loading: Loading): Promise<void> {
    let files = await this.fetch(controller);
    const isOther = () => files.template && files.path !== controller.getView()?.viewPrefabPath;
    while (loading.wish === 'open' && (loading.isOutdated || isOther())) {
      loading.isOutdated = false;
      const former = files;
      files = await this.fetch(controller);
      this.letGo(former);
    }
    this.loading.delete(controller);
    const { arg, wish, waiting } = loading;
    const { template, failure } = files;
    const answer: ShowDone = (...result) => {
      for (const done of waiting) done(...result);
    };
    const layer = template && layerOf(template);
    const isGivenUp = wish === 'hidden' && (layer === ViewLayer.Content || isOther());
    if (wish === 'destroyed' || isGivenUp || this.isPassedOver(controller, layer)) {
      this.letGo(files);
      controller.isViewVisible = false;
      controller.viewNeverCame(arg);
      answer(false);
      this.report(controller, ViewAction.ShowFail);
      return;
    }
    const view = controller.getView();
    if (!view || !template) {
      this.fail(controller, arg, failure, answer);
      return;
    }
    try {
      this.bind(controller, view, template);
    } catch (error) {
      this.fail(controller, arg, error, answer);
      return;
    }
    this.open(controller, view, arg, answer);
  }

  /** Its player has gone on since he has asked for it; what comes above all pages comes all the same. */
  private isPassedOver(controller: Controller, layer: ViewLayer | undefined): boolean {
    return layer === ViewLayer.Content && this.windowRequests.isCanceled(controller);
  }

  private async fetch(controller: Controller): Promise<Files> {
    try {
      const code = controller.vm_load();
      if (code) await this.indicate(controller.viewName, code);
      controller.vm_init();
      const path = controller.getView()?.viewPrefabPath ?? '';
      this.cancelDelayedDestroy(path);
      return { path, template: await this.loadTemplate(path) };
    } catch (failure) {
      return { failure };
    }
  }

  private letGo({ path, template }: Files): void {
    if (path && template) Entry.getManager(AssetsManager)?.releaseAsset(path, 'prefab');
  }

  private async loadTemplate(path: string): Promise<Prefab | undefined> {
    const assets = Entry.getManager(AssetsManager);
    if (assets?.isLocalAsset(path)) return downloadPart(() => assets.loadPrefabAsync(path));
    if (!assets?.isRemoteAsset(path)) return assets?.loadPrefabAsync(path);
    try {
      const download = downloadPart(() => assets.loadPrefabAsync(path));
      return await this.indicate(path, download);
    } finally {
      trackEvent('load_remote_asset_complete', { asset_path: path });
    }
  }

  /** Whoever waits long for a download sees that something goes on. */
  private async indicate<T>(what: string, download: Promise<T>): Promise<T> {
    if (this.showRemoteLoading) this.startIndicator(what);
    try {
      return await download;
    } finally {
      this.stopIndicator(what);
    }
  }

  private fail(controller: Controller, arg: unknown, error: unknown, answer: ShowDone): void {
    // Whoever hears of the failure may change it.
    const isTold = this.showRemoteLoading;
    Logger.error(`Show View: ${controller.viewName}, Error: ${messageOf(error)}`);
    // Others ask it whether its window is open.
    controller.isViewVisible = false;
    controller.viewNeverCame(arg, error);
    answer(false, error);
    this.report(controller, ViewAction.ShowFail);
    if (!(error instanceof DownloadError) || !isTold) return;
    if (error.isOffline) TipsManager.instance?.show('网络开小差了，请检查后再试一次');
    else restartNeeded.emit();
  }

  /** The view is filled while its node is still detached; the animator comes once it stands in its layer. */
  private bind(controller: Controller, view: BaseView, template: Prefab): void {
    const node = instantiate(template);
    view.vm_init(node);
    if (!takesPlace(view)) this.asides.add(controller);
    const { viewAnimation = 0, viewLayer = ViewLayer.Content } = view.viewOptions ?? {};
    if (controller.isViewVisible) this.showMask(controller, view);
    Entry.instance?.viewContainerForLayer(viewLayer).addChild(node);
    const name = Entry.instance?.viewAnimatorForOption(viewAnimation) ?? '';
    const Animator = classByName(name) as (new () => ViewDefaultAnimator) | undefined;
    if (!Animator) throw new PromiseError(`${controller.viewName} wants the animator "${name}", which does not exist.`);
    view.vm_setViewAnimator(new Animator());
  }

  private open(controller: Controller, view: BaseView, arg: unknown, done?: ShowDone): void {
    const name = controller.viewName;
    this.asleep.delete(view.boundNode);
    // A view that comes up hidden brings no mask and puts nothing to sleep.
    if (controller.isViewVisible && !this.masks.has(name)) this.showMask(controller, view);
    if (controller.isViewVisible && view.viewOptions?.showMask) this.touchGuard.recordAppearance(controller);
    controller.vm_onViewShow(arg, (opened) => {
      done?.(opened);
      if (!opened) return;
      this.openAsleep(view);
      Entry.getManager(EventManager)?.dispatchEvent(FrameworkEvent.OpenView, name);
      this.report(controller, ViewAction.Show);
      Entry.getManager(MaskManager)?.unlockMask(this.masks.get(name));
      // An animation that keeps fingers off would never end on a screen that sleeps.
      if (view.viewOptions?.showSnapshot)
        whenInputIsUnblocked(() => controller.isViewVisible && view.isActive() && this.hideUINodesBelow(controller));
    });
    // As a mask does: what fingers hold lies beneath it now.
    if (view.isActive() && isPage(view)) engine.touches.cancelAll();
  }

  private showMask(controller: Controller, view: BaseView): void {
    const name = controller.viewName;
    this.dropMask(name);
    if (!view.viewOptions) return;
    const handle = Entry.getManager(MaskManager)?.showMaskWithViewOptions(view.viewOptions, () =>
      this.hideViewForViewController(controller),
    );
    if (handle !== undefined) this.masks.set(name, handle);
  }

  private dropMask(name: string): void {
    Entry.getManager(MaskManager)?.hideMask(this.masks.get(name));
    this.masks.delete(name);
  }

  private dropQueued(controller: Controller): void {
    const queued = this.queued.get(controller);
    if (!queued) return;
    this.queued.delete(controller);
    queued.done?.(false);
    controller.viewNeverCame(queued.arg);
  }

  private showQueued(controller: Controller): void {
    const queued = this.queued.get(controller);
    if (!queued) return;
    if (this.isPassedOver(controller, controller.getView()?.viewOptions?.viewLayer)) {
      controller.isViewVisible = false;
      this.dropQueued(controller);
      this.report(controller, ViewAction.ShowFail);
      return;
    }
    this.queued.delete(controller);
    this.show(controller, queued.arg, queued.done);
  }

  private restoreUINodes(controller: Controller): void {
    for (const [node, { active, below }] of this.asleep) {
      if (!below.delete(controller) || below.size) continue;
      this.asleep.delete(node);
      if (node.isValid) node.active = active;
    }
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

  private startIndicator(path: string): void {
    const timers = Entry.getManager(TimerManager);
    if (!timers) return;
    trackEvent('load_remote_asset_start', { asset_path: path });
    const indicator: Indicator = { spinner: undefined, spinnerTimer: 0, giveUpTimer: 0 };
    indicator.spinnerTimer = timers.delayCall(SPINNER_AFTER, () => {
      indicator.spinner = LoadingManager.instance?.showLoading(ViewLayer.Top);
    });
    indicator.giveUpTimer = timers.delayCall(GIVE_UP_AFTER, () => {
      this.stopIndicator(path);
      TipsManager.instance?.show('UI_wlyc');
      trackEvent('load_remote_asset_timeout', { asset_path: path });
    });
    this.indicators.set(path, indicator);
  }

  private stopIndicator(path: string): void {
    const indicator = this.indicators.get(path);
    if (!indicator) return;
    this.indicators.delete(path);
    const timers = Entry.getManager(TimerManager);
    timers?.cancel(indicator.spinnerTimer);
    timers?.cancel(indicator.giveUpTimer);
    LoadingManager.instance?.hideLoading(indicator.spinner);
  }

  private report(controller: Controller, action: ViewAction): void {
    const keys = [controller.viewName, controller];
    const heard = keys.flatMap((key) => (this.watchers.get(key) ?? []).map((watcher) => watcher));
    const wanting = [...this.interpolators].filter((each) => each.canDealWithViewController(controller));
    for (const watcher of heard) {
      watcher(controller, action, () => {
        for (const key of keys) this.observeOffViewAction(key, watcher);
      });
    }
    for (const each of wanting) each.executeWithViewAction(controller, action);
  }
}

/** It has a mask, or stands on a ground of its own: the page beneath is not played meanwhile. */
function takesPlace({ viewOptions, boundNode }: BaseView): boolean {
  const hasGround = () => boundNode.children.some((each) => each.active && each.getComponent(BlockInput));
  return viewOptions?.viewLayer === ViewLayer.Content && (viewOptions.showMask || hasGround());
}

/** It has no mask, and covers what lies beneath all the same; screens of the layer Root come behind the curtain. */
function isPage({ viewOptions, boundNode }: BaseView): boolean {
  if (!viewOptions || viewOptions.showMask || !PAGES.includes(viewOptions.viewLayer)) return false;
  const { width, height } = engine.screen.visibleSize;
  const top = engine.touches.top({ x: width / 2, y: height / 2 });
  return top !== undefined && boundNode.isAncestorOf(top);
}

declare module '#framework/Managers' {
  interface Managers {
    ViewManager: ViewManager;
  }
}
