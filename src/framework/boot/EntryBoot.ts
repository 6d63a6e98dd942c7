/*
 * Boots the game from a component in the scene. `onLoad` connects the engine's events to one
 * `Entry`, creates the game object and the framework's managers, and then starts an asynchronous
 * chain: read the bundle list, prepare the game, create its managers and controllers, show the
 * root view, start the game logic. Each step relies on objects that earlier ones registered in the
 * `Entry`, so the order matters. Meanwhile `update` and `lateUpdate` pass every frame on to the
 * same `Entry`.
 */
import type { SpriteFrame } from '#engine/assets/assets';
import { Component } from '#engine/Component';
import { AudioSource } from '#engine/components/AudioSource';
import { EngineEvent, engine } from '#engine/Engine';
import { component, stored } from '#engine/metadata';
import type { Node } from '#engine/Node';
import { instantiate } from '#engine/prefab/instantiate';
import { AssetBundleInfoChecker } from '../assets/AssetBundleInfoChecker';
import { AssetsManager } from '../assets/AssetsManager';
import { downloadPart } from '../assets/downloadPart';
import { RecyclePoolManager } from '../assets/RecyclePoolManager';
import { VariantManager } from '../assets/VariantManager';
import { PromiseError } from '../async/PromiseError';
import { RunLoop } from '../async/RunLoop';
import type { BaseController } from '../classes/BaseController';
import type { BaseManager } from '../classes/BaseManager';
import { MainGameEntryClassName } from '../classes/decorators';
import { classByName, type NewClass } from '../classes/registry';
import { ViewLayer } from '../constants/FrameworkDefine';
import { Entry } from '../Entry';
import { EventManager } from '../hooks/EventManager';
import { Logger, LoggerLevel } from '../host/Logger';
import { ports } from '../host/ports';
import { AudioManager } from '../sound/AudioManager';
import { TimeRecorder } from '../time/TimeRecorder';
import { TimerManager } from '../time/TimerManager';
import { GameUtils } from '../utils/GameUtils';
import { BaseViewController } from '../views/BaseViewController';
import { MainUI } from '../views/MainUI';
import { MaskManager } from '../views/MaskManager';
import { TipsManager } from '../views/TipsManager';
import { ViewManager } from '../views/ViewManager';
import { SafeAreaSwizzle } from '../widgets/SafeAreaSwizzle';
import { createController, createControllers, createManagers, startAll } from './createListed';
import { type IGame, implementIGame } from './IGame';
import { runWithRetryPrompt } from './runWithRetryPrompt';

/** Replaces `maxAssetBundleLoadCount` on one platform. */
export interface MaxAssetBundleLoadCountConfig {
  /** Name of a `SysPlatform`. */
  readonly platform: string;
  readonly maxCount: number;
}

/**
 * `onLoad` creates these in this order, before any class that the game lists. `createManagers`
 * later skips a class that already has an instance, so listing one of them again does no harm.
 */
const FRAMEWORK_MANAGERS: readonly NewClass<BaseManager>[] = [
  AssetsManager,
  TimerManager,
  EventManager,
  ViewManager,
  AudioManager,
  RecyclePoolManager,
  MaskManager,
  VariantManager,
];

/** Starts the game: creates managers and controllers, logs the player in, and opens the first page. */
@component('Entry', { single: true, requires: [AudioSource] })
export class EntryBoot extends Component {
  /** Tells the player that the start has failed. If `retry` is missing, only a restart helps. */
  static onFailure: ((error: unknown, retry?: () => void) => void) | undefined;

  @stored maxAssetBundleLoadCount = 5;
  @stored maxAssetBundleLoadCountConfig: readonly MaxAssetBundleLoadCountConfig[] = [];
  @stored enableMutipleTouch = true;
  @stored gameFrameRate = 60;
  readonly entry = new Entry();

  override onLoad(): void {
    engine.frameRate = this.gameFrameRate;
    // The entry is registered as the target, because `onDestroy` removes these listeners by target
    // and not by callback.
    engine.host.events.on('show', this.entry.enterForeground, this.entry);
    engine.host.events.on('hide', this.entry.enterBackground, this.entry);
    engine.touches.multiTouch = this.enableMutipleTouch;
    this.updateResolutionPolicy();
    engine.events.on(EngineEvent.Resize, this.updateResolutionPolicy, this);
    this.entry.screen = {
      // Layers for which `MainUI` has no container fall back to the node of this component.
      containerForLayer: (layer) => MainUI.uiContainerForLayer(layer) ?? this.node,
      capture: () => engine.host.renderer?.capture(engine.root) as SpriteFrame | undefined,
    };
    this.node.addComponent(RunLoop);
    const game = createGame();
    if (!game) {
      Logger.error('Create game instance failed.');
      return;
    }
    this.entry.game = game;
    // The lists can overlap; the set keeps each name once.
    this.entry.knownNames = new Set([
      ...game.frontControllerNames(),
      ...game.customManagerNames(),
      ...game.controllerNames(),
      ...game.viewControllerNames(),
      ...game.laterNames(),
    ]);
    // This must come before `setUpManagers`, which reaches the managers through optional calls and
    // would silently skip one that does not exist yet.
    for (const type of FRAMEWORK_MANAGERS) this.entry.addManager(type);
    this.setUpManagers();
    // Not awaited: `onLoad` returns at once, and frames go on while the start is still running.
    void this.bootGame();
  }

  override update(dt: number): void {
    this.entry.update(dt);
  }

  override lateUpdate(dt: number): void {
    this.entry.lateUpdate(dt);
  }

  override onDestroy(): void {
    engine.host.events.off('show', undefined, this.entry);
    engine.host.events.off('hide', undefined, this.entry);
    engine.events.off(EngineEvent.Resize, this.updateResolutionPolicy, this);
    // The check keeps a newer `Entry` in place if another one has become the current instance in
    // the meantime.
    if (Entry.instance === this.entry) Entry.instance = undefined;
  }

  /**
   * Fits the game to the height of a screen with the shape of a tablet, and to the width of all others. Called again
   * when the screen changes its size.
   */
  private updateResolutionPolicy(): void {
    const policy = GameUtils.isRoughiPad() ? 'fixed-height' : 'fixed-width';
    // The policy is set only when it changes, so a resize that keeps the kind of shape does
    // nothing here.
    if (engine.screen.policy !== policy) engine.setResolutionPolicy(policy);
  }

  private setUpManagers(): void {
    Entry.getManager(TimerManager)?.setupTimer();
    const assets = Entry.getManager(AssetsManager);
    assets?.startReleaseLoop();
    // The first entry for the current platform wins. With a `maxCount` of 3 for this platform the
    // limit is 3; without an entry it is `maxAssetBundleLoadCount`, 5 by default.
    const own = this.maxAssetBundleLoadCountConfig.find(({ platform }) => platform === ports.runtime.platform);
    assets?.setMaxBundleLoadCount(own?.maxCount ?? this.maxAssetBundleLoadCount);
    Entry.getManager(AudioManager)?.setupAudioSource(this.node);
  }

  private async bootGame(): Promise<void> {
    try {
      await AssetBundleInfoChecker.start();
      // `loadAhead` needs the bundle lists, so it follows the awaited check. If that check fails,
      // the error is only logged and `startGame` still runs.
      this.entry.game?.loadAhead();
      // Loads the mask (the dark layer behind windows) in advance. The start does not wait for it.
      void Entry.getManager(MaskManager)?.preloadMaskPrefab();
      // The login shows messages with `TipsManager`, before the other managers in `customManagerNames` are created.
      this.entry.addManager(TipsManager);
    } catch (error) {
      Logger.error('The list of bundles could not be read.', error);
    }
    if (!ports.runtime.isNative) Logger.setLogLevel(GameUtils.isTest() ? LoggerLevel.TEST : LoggerLevel.ONLINE);
    await this.startGame();
  }

  /** Runs the steps of the start. If a step fails, the player gets a message instead of a frozen screen. */
  private async startGame(): Promise<void> {
    const { game } = this.entry;
    if (!game) return;
    try {
      // These controllers exist before `prepare` runs. `createControllers` finds their instances
      // later and does not create them twice. A name without a registered class is skipped.
      for (const name of game.frontControllerNames()) {
        const type = classByName(name);
        if (type) createController(this.entry, type as NewClass<BaseController>);
      }
      if (this.getComponent(SafeAreaSwizzle)?.simulate()) game.simulateSafeArea();
      // After most failures, `prepare` can be repeated without a restart.
      await runWithRetryPrompt(() => game.prepare(), EntryBoot.onFailure);
      // The first pass creates managers whose classes are already registered, so that they exist
      // while the features load. The second pass adds those whose classes came with the features;
      // it skips the ones from the first pass. Controllers follow once all these managers exist.
      createManagers(this.entry, game);
      await game.loadFeatures();
      createManagers(this.entry, game);
      createControllers(this.entry, game);
      await game.onLoadRootViewStart();
      TimeRecorder.record('Load root view');
      await this.loadRootView(game.rootViewController());
      TimeRecorder.stop('Load root view');
      // Passes the entry's full lists, so the framework's managers and the front controllers are
      // started here too. `startAll` logs the error of a single member, so one failure does not
      // keep `startGameLogic` from running.
      startAll(this.entry.managers, this.entry.controllers);
      game.startGameLogic();
    } catch (error) {
      Logger.error('The start of the game has failed.', error);
      // Called without `retry`, because the steps before the failed one have already changed the
      // entry and are not repeated. A failed `prepare` gets here only after `runWithRetryPrompt`
      // has rethrown its error.
      EntryBoot.onFailure?.(error);
    }
  }

  /** Opens the root view directly, without `ViewManager`. */
  private async loadRootView(name: string): Promise<void> {
    const controller = Entry.getControllerByName(name, BaseViewController);
    // Errors thrown in this method end in the `catch` of `startGame`, which tells the player.
    if (!controller) throw new PromiseError(`RootViewController ${name} not found.`);
    await controller.vm_load();
    controller.vm_init();
    const view = controller.getView();
    const assets = Entry.getManager(AssetsManager);
    if (!view || !assets) throw new PromiseError(`${name} has no view to show.`);
    // Only the download is inside the retried step. `instantiate` runs once, with the prefab that
    // finally arrived.
    const load = () => downloadPart(() => assets.loadPrefabAsync(view.viewPrefabPath));
    const node: Node = instantiate(await runWithRetryPrompt(load, EntryBoot.onFailure));
    // The view gets its node and the controller counts as visible before the node joins the scene;
    // `vm_onViewShow` comes last, when the node has its parent. A view without a layer option goes
    // to `ViewLayer.Root`.
    view.vm_init(node);
    controller.isViewVisible = true;
    this.entry.viewContainerForLayer(view.viewOptions?.viewLayer ?? ViewLayer.Root).addChild(node);
    controller.vm_onViewShow(undefined);
  }
}

function createGame(): IGame | undefined {
  if (!MainGameEntryClassName) {
    Logger.error('Must has a class Mark as @main.');
    return undefined;
  }
  const type = classByName(MainGameEntryClassName);
  if (!type) {
    Logger.error(`The game class "${MainGameEntryClassName}" must be registered under that name too.`);
    return undefined;
  }
  // The object is created before the check, because `implementIGame` inspects an instance and not
  // the class.
  const game = new type();
  if (implementIGame(game)) return game;
  Logger.error(`The class ${MainGameEntryClassName} Mark as @main must implement IGame interface.`);
  return undefined;
}
