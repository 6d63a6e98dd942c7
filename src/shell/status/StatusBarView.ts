/*
 * Draws the row of counters at the top of the screen and keeps their numbers in step with the
 * saved amounts. A resource event can write the saved amount at once, count the label to a new
 * number, or pass a gain to the icon animations. A loop later corrects counters that still show
 * something else, and also updates the energy countdown and the sand clock. Experience takes its
 * own path: it fills a ring, and a full ring can lead to a level check that starts the ring again.
 * The row is fitted to the screen after a resize and after the set of visible counters is
 * refreshed.
 */
import { getEnergyShop } from '#board/registry/energyShop';
import { RedDotManager } from '#common/redDots/RedDotManager';
import { RedDotType } from '#common/redDots/RedDotType';
import { isCounterPostponed } from '#common/rewards/postponeCounters';
import { ShopType } from '#data/enums/ShopType';
import { PlayerManager } from '#data/PlayerManager';
import { Label } from '#engine/components/Label';
import { Layout } from '#engine/components/Layout';
import { Sprite } from '#engine/components/Sprite';
import { EngineEvent, engine } from '#engine/Engine';
import { Rect } from '#engine/math';
import type { Node } from '#engine/Node';
import { instantiate } from '#engine/prefab/instantiate';
import { tween } from '#engine/Tween';
import { AssetsManager } from '#framework/assets/AssetsManager';
import { registerClass } from '#framework/classes/registry';
import { ViewLayer } from '#framework/constants/FrameworkDefine';
import { EventName } from '#framework/constants/GameEnum';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { Entry } from '#framework/Entry';
import { Logger, LoggerLevel } from '#framework/host/Logger';
import { GameUtils } from '#framework/utils/GameUtils';
import { BaseView } from '#framework/views/BaseView';
import { isInputBlocked } from '#framework/views/blockInput';
import { MoveOutOfScreenAnimation } from '#framework/widgets/MoveOutOfScreenAnimation';
import { type NativeApp, native } from '#platform/nativeApp';
import { VibrateType } from '#platform/PlatformBase';
import { PlatformManager } from '#platform/PlatformManager';
import { SDKManager } from '#platform/SDKManager';
import { gainLevel } from '#shell/levelup/gainLevel';
import { showBuildCounters } from './buildCounters';
import { CounterAnimations } from './CounterAnimations';
import { animateNumber, counterNodes, formatAmount, parseAmount } from './counters';
import { countersShown } from './countersShown';
import { PowerEntrance } from './PowerEntrance';
import { clockText, sandClockSeconds } from './sandClock';
import type { LabelAnimationModel, UpResModel } from './UpResModel';

/**
 * A counter is set to the saved amount this many seconds after its last change. Time does not count while icons move,
 * while an animation blocks touches, or while a gain of the resource will still be animated.
 */
const CORRECTION_SECONDS = 5;
/** Areas for tutorials: node, additional width, additional height, and offset to the right. */
const GUIDE_AREAS = [
  ['level_layer', 0, 0, 0],
  ['power_layer', 20, 10, 0],
  ['star_layer', 20, 10, 0],
  ['diamond_layer', 20, 10, 20],
  ['store', 0, 0, 0],
] as const;

/** Counters at the top of the screen. They show the saved amounts, and count up or down during animations. */
@registerClass('StatusBarView')
export class StatusBarView extends BaseView {
  readonly counterAnimations = new CounterAnimations(this, this);
  private testPanel: Node | undefined;
  /**
   * Holds values from 0 to 4, counted by `correctCounters`. An entry returns to 0 when its counter
   * is corrected or when an event reports a change of that resource.
   */
  private readonly secondsSinceChange = new Map<ResourceType, number>();
  private isLifted = false;

  override viewPrefabDirectory(): string {
    return 'gameassets/-views/status';
  }

  override onInit(): void {
    PlayerManager.instance?.userResData.trackRes();
    SDKManager.Ad.onLoadAd();
    // Not awaited, so the listeners below are registered without waiting for the picture to load.
    if (native.app) void this.adaptToApp(native.app);
    countersShown.emit();
    const hasFreeGoods = RedDotManager.getIsShowByTypes([RedDotType.StoreBtn]);
    // The controller adds a condition on the platform, so free goods alone do not make the dot
    // visible.
    Entry.getController('StatusBarViewController')?.setRedDotNodeActive(hasFreeGoods);
    this.listenToTaps();
    this.addEventListener(EventName.UP_RES, this.onResource);
    this.addEventListener(EventName.USER_DATA_UPDATE, this.writeAll);
    // `PowerEntrance` does not listen to these events itself, so the view passes them on to update
    // the switch for double energy.
    for (const event of [EventName.UP_LEVEL, EventName.CHEF_LIMITED_TASK_UNLOCK]) {
      this.addEventListener(event, () => this.power?.refreshDoubleBetDisplay());
    }
    this.addEventListener(EventName.ACTIVITY_OPEN_STATUS_CHANGE, this.refreshCurrentBuildStarUI);
    this.addEventListener(EventName.REFRESH_SAND_CLOCK_STATUS, this.tickSandClock);
    this.addEventListener(EventName.TAB_BAR_VIEW_FOCUS_CHANGED, () => {
      this.tickSandClock();
      this.refreshCurrentBuildStarUI();
    });
    // This listener is on the engine's shared events, so `onDestroy` has to remove it with the
    // same method and target.
    engine.events.on(EngineEvent.Resize, this.fitRow, this);
    // `correctCounters` adds 1 for each run of this loop, so another interval would also change
    // the real length of `CORRECTION_SECONDS`.
    this.loopCall(0, 1, () => {
      this.power?.upTime();
      this.tickSandClock();
      this.correctCounters();
    });
  }

  /**
   * In a native app, hides the phone's own status bar, because it would cover the counters. Also changes the picture on
   * the store button.
   */
  private async adaptToApp(app: NativeApp): Promise<void> {
    app.hideStatusBar();
    const sign = this.getNodeWithName('store')?.children.find(({ name }) => name === 'sign');
    const picture = sign?.getComponent(Sprite);
    try {
      const atlas = await Entry.getManager(AssetsManager)?.loadAtlasAsync('gameassets/-views/status/textures/status');
      // The view can be destroyed while the atlas loads, so the sprite is checked again after the
      // wait.
      if (picture?.isValid && atlas) picture.spriteFrame = atlas.getSpriteFrame('checker_shop_app');
    } catch (error) {
      Logger.warn('The picture of the store for native apps could not be loaded.', error);
    }
  }

  override onOpen(): void {
    this.setNodeActive('store', Entry.getController('StoreViewController') !== undefined);
    this.writeAll();
    this.refreshCurrentBuildStarUI();
    this.checkUpLevel();
    this.tickSandClock();
    const controller = Entry.getController('StatusBarViewController');
    if (controller) controller.isShowed = true;
  }

  override onDestroy(): void {
    engine.events.off(EngineEvent.Resize, this.fitRow, this);
  }

  /**
   * Handles one level per call. If `gainLevel` returns a level, the ring starts at 0 and fills to
   * the remaining experience, and `fillExperience(true)` then calls this method again without a
   * callback. Several levels are thus gained one after another until `gainLevel` returns
   * undefined. In that last case the ring is set to the saved progress, and a callback, if given,
   * gets false from here.
   */
  checkUpLevel(callback?: (gained: boolean) => void): void {
    const level = gainLevel(callback);
    if (level === undefined) {
      callback?.(false);
      this.upResNoAnimationByType(ResourceType.Exp);
      return;
    }
    this.showExperience(0);
    this.fillExperience(true);
  }

  /** Shows the saved amount without an animation. */
  upResNoAnimationByType(type: ResourceType): void {
    // Experience is shown as a ring with the level number, so it has no amount to format.
    if (type === ResourceType.Exp) {
      this.showExperience(this.experience);
      return;
    }
    const label = this.labelOf(type);
    if (label) label.text = formatAmount(this.savedAmount(type));
  }

  /**
   * With `fake`, the target comes from the visible number: a label of "1,200" and an `addValue` of
   * -50 count to 1,150. Otherwise the target is the saved amount, and `addValue` has no effect on
   * it.
   */
  labelAnimation(info: UpResModel, delayed = false): void {
    const { resourceType: type, addValue, fake } = info;
    const targetLabel = this.labelOf(type);
    if (!targetLabel) return;
    this.playLabelScaleAnimation({
      targetCount: fake ? parseAmount(targetLabel.text) + addValue : this.savedAmount(type),
      targetLabel,
      delayTime: delayed ? 0.8 : 0,
      // Also ends a `fake` count with the saved amount, so an invented number does not stay on the
      // label.
      call: () => this.upResNoAnimationByType(type),
    });
  }

  /**
   * Counts for 1 second unless the model has its own duration, and enlarges the label meanwhile.
   * `playLabelNormalAnimation` takes 0.5 seconds by default and keeps the size.
   */
  playLabelScaleAnimation(model: LabelAnimationModel): void {
    animateNumber(model, 1, true);
  }

  playLabelNormalAnimation(model: LabelAnimationModel): void {
    animateNumber(model, 0.5, false);
  }

  /** Fills the ring around the level while the icons arrive. Then checks for a new level if `checkLevelUp` is true. */
  fillExperience(checkLevelUp: boolean): void {
    const { ring } = this;
    if (!ring) return;
    // Both ends are read before the delay, so experience gained during the animation needs another
    // call.
    const [from, to] = [ring.fillRound, this.experience];
    tween({})
      .delay(0.8)
      .progress(0.5, (ratio) => {
        // The ring never moves backwards here. If another animation has already filled it to 0.5,
        // a step that gives 0.4 leaves it at 0.5. For a new level, `checkUpLevel` therefore has to
        // set it to 0 first.
        if (ring.isValid) ring.fillRound = Math.max(ring.fillRound, Math.min(1, from + (to - from) * ratio));
      })
      .call(() => {
        if (checkLevelUp && this.isValid()) this.checkUpLevel();
      })
      .start();
  }

  /** Shows the counters that belong to the current page. */
  refreshCurrentBuildStarUI(): void {
    // Switches the counters on or off first, because the spacing depends on which are visible and
    // `fitRow` measures the result of both.
    const spacing = showBuildCounters(this);
    const row = this.row?.getComponent(Layout);
    if (row) row.spacingX = spacing;
    this.fitRow();
  }

  /** `isLifted` is true while the counters are above another view. The sand clock is then hidden. */
  setLifted(isLifted: boolean): void {
    this.isLifted = isLifted;
    this.tickSandClock();
  }

  showStateUI(animated: boolean): void {
    const mover = this.row?.getComponent(MoveOutOfScreenAnimation);
    if (mover) mover.moveBack(animated, 0.3);
    else this.setNodeActive('top_layout', true);
  }

  hideStateUI(animated: boolean): void {
    const { row } = this;
    const mover = row?.getComponent(MoveOutOfScreenAnimation);
    // Keeps x, so the row moves straight up. For a visible height of 1280, y becomes 690, which is
    // 50 beyond half the height.
    const destination = { x: row?.x ?? 0, y: engine.screen.visibleSize.height / 2 + 50 };
    if (mover) mover.moveTo({ destination, duration: 0.3, animating: animated });
    else this.setNodeActive('top_layout', false);
  }

  /**
   * Returns the area around one entry of `GUIDE_AREAS` in world coordinates. An unknown index or a
   * counter that is not visible gives an empty rectangle.
   */
  guideEntryRect(index: number): Rect {
    const area = GUIDE_AREAS[index];
    const node = area && this.getNodeWithName(area[0]);
    if (!area || !node?.activeInHierarchy) return new Rect(0, 0, 0, 0);
    const [, marginX, marginY, shift] = area;
    const { x, y } = node.worldPosition;
    const [width, height] = [node.width + marginX + 20, node.height + marginY + 40];
    // The additional width goes to the left and the additional height to the top. With a margin of
    // 20 and no shift, a node 100 wide centred at x 200 gets a width of 140 from 120 to 260: 30
    // more on the left, 10 on the right.
    return new Rect(x - marginX / 2 + shift - width / 2, y + marginY / 2 - height / 2, width, height);
  }

  getActResourceLayerRect(): Rect {
    return this.getNodeWithName('aixin_layer')?.worldBounds ?? new Rect(0, 0, 0, 0);
  }

  /**
   * Turning the panel on needs a test environment, but turning it off does not. The first use
   * loads the panel, and later calls only change its visibility.
   */
  setTest(on: boolean): void {
    if (on && !GameUtils.isTest()) return;
    if (on) Logger.setLogLevel(LoggerLevel.TEST);
    if (this.testPanel) this.testPanel.active = on;
    else if (on) void this.loadTestPanel();
  }

  private async loadTestPanel(): Promise<void> {
    try {
      const prefab = await Entry.getManager(AssetsManager)?.loadPrefabAsync('gameassets/-views/status/test_layer');
      // `testPanel` is set only after loading, so two quick calls can both load the prefab. The
      // second one stops here, and only one panel is added.
      if (!prefab || this.testPanel) return;
      this.testPanel = instantiate(prefab);
      Entry.instance?.viewContainerForLayer(ViewLayer.Top).addChild(this.testPanel);
    } catch (error) {
      Logger.error('The test panel could not be loaded.', error);
    }
  }

  private get row(): Node | undefined {
    return this.getNodeWithName('top_layout');
  }

  private get ring(): Sprite | undefined {
    return this.getComponentWithName('expBar', Sprite);
  }

  private get power(): PowerEntrance | undefined {
    return this.getComponentWithName('power_layer', PowerEntrance);
  }

  /** Progress to the next level, from 0 to 1. 1 if the level needs no experience. */
  private get experience(): number {
    const need = PlayerManager.instance?.userData.getNowLevelNeedExp() ?? 0;
    // Saved experience can exceed the need until the level is raised: 120 of 100 gives 1, not 1.2.
    // The check for 0 prevents a division by zero and also covers missing player data.
    return need > 0 ? Math.min(1, this.savedAmount(ResourceType.Exp) / need) : 1;
  }

  private savedAmount(type: ResourceType): number {
    return PlayerManager.instance?.userResData.getResourceByType(type) ?? 0;
  }

  /**
   * Undefined for a type without an entry in `counterNodes`. Callers then skip the label.
   */
  private labelOf(type: ResourceType): Label | undefined {
    return this.getComponentWithName(counterNodes.get(type)?.label ?? '', Label);
  }

  /**
   * Writes the ring and the level number together, so a ring that starts again at 0 appears with
   * the current level.
   */
  private showExperience(progress: number): void {
    if (this.ring) this.ring.fillRound = progress;
    this.setText('level_label', PlayerManager.instance?.userData.level ?? 1);
  }

  private writeAll(): void {
    for (const type of counterNodes.keys()) this.upResNoAnimationByType(type);
  }

  /** Sets each counter to the saved amount a few seconds after its last change. */
  private correctCounters(): void {
    // Pauses the count without resetting it, so each counter continues from its earlier value
    // afterwards.
    if (this.counterAnimations.isAnyRunning || isInputBlocked()) return;
    for (const type of counterNodes.keys()) {
      if (isCounterPostponed(type)) continue;
      const seconds = (this.secondsSinceChange.get(type) ?? 0) + 1;
      // The values 1 to 4 are stored as they are and 5 becomes 0, so an idle counter is rewritten
      // on every fifth counted run.
      this.secondsSinceChange.set(type, seconds % CORRECTION_SECONDS);
      if (seconds === CORRECTION_SECONDS) this.upResNoAnimationByType(type);
    }
  }

  private onResource(info: UpResModel): void {
    // Starts the wait again, so that `correctCounters` does not replace the number while this
    // change is still being shown.
    this.secondsSinceChange.set(info.resourceType, 0);
    if (info.forceUpdate && !isCounterPostponed(info.resourceType)) this.upResNoAnimationByType(info.resourceType);
    if (info.addValue < 0) this.labelAnimation(info);
    else if (info.addValue > 0 && !info.isNotShowAnimation && this.counterAnimations.handles(info)) {
      this.counterAnimations.playGain(info, undefined, undefined, true);
    }
    // Spending or gaining energy can start or end the countdown, which would otherwise appear or
    // disappear only at the next run of the loop.
    this.power?.upTime();
  }

  private tickSandClock(): void {
    // A lifted row is treated like a clock with no time left, so one comparison decides the
    // visibility.
    const left = this.isLifted ? 0 : sandClockSeconds();
    this.setNodeActive('sand_clock', left > 0);
    const label = this.getComponentWithName('sand_clock_label', Label);
    if (label && left > 0) label.text = clockText(left);
  }

  /** Makes the counters smaller if they need more space than the screen has, or if the platform requires it. */
  private fitRow(): void {
    const { row } = this;
    if (!row) return;
    // The width read below depends on the visible counters and their spacing, so the layout has to
    // be updated first.
    row.getComponent(Layout)?.updateLayout();
    const scale = PlatformManager.instance.platform?.statusBarScale() ?? 1;
    // The smallest value wins, and the row never grows beyond its normal size. A row of 900 on a
    // screen 750 wide gives 726 / 900, about 0.81. The lower limit of 1 for the width avoids a
    // division by zero when the row is empty.
    row.scale = Math.min(1, scale, (engine.screen.visibleSize.width - 24) / Math.max(1, row.width));
  }

  private listenToTaps(): void {
    // Adds a light vibration to the tap. The level counter below is registered without this helper
    // and opens its view silently.
    const tap = (name: string, open: () => void) =>
      this.addClickEventListenerByName(name, () => {
        PlatformManager.instance.platform?.vibrate(VibrateType.Light);
        open();
      });
    const shop = (page: ShopType) => Entry.getController('StoreViewController')?.showByType(page);
    tap('power_layer', () => getEnergyShop()?.showView());
    tap('diamond_layer', () => shop(ShopType.Diamond));
    const plus = this.getNodeWithName('diamond_layer')?.find('plus');
    // Follows the same condition as the store button in `onOpen`: without a store controller, the
    // plus sign would lead nowhere.
    if (plus) plus.active = Entry.getController('StoreViewController') !== undefined;
    tap('store', () => shop(ShopType.None));
    tap('sand_clock', () => Entry.getController('ClickSandClockViewController')?.showView());
    this.addClickEventListenerByName('level_layer', () => Entry.getController('LevelInfoViewController')?.showView());
  }
}
