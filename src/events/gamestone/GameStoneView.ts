import { eventPack } from '#activity/kit/eventPack';
import { countDown } from '#activity/kit/widgets/countDown';
import { runAfterMove } from '#board/registry/automaticWindows';
import { guideManager } from '#common/guides';
import { RewardType } from '#common/rewards/FunctionsUtils';
import { showRewards } from '#common/rewards/showRewards';
import { GetType } from '#data/enums/GetType';
import { PlayerManager } from '#data/PlayerManager';
import { ProgressBar } from '#engine/components/ProgressBar';
import { engine } from '#engine/Engine';
import type { Rect } from '#engine/math';
import { instantiate } from '#engine/prefab/instantiate';
import { type Touch, TouchEvent } from '#engine/Touches';
import { tween } from '#engine/Tween';
import { registerClass } from '#framework/classes/registry';
import { EventName } from '#framework/constants/GameEnum';
import { Entry } from '#framework/Entry';
import { AudioPath } from '#framework/generated/AudioPath';
import { trackEvent } from '#framework/hooks/trackEvent';
import { Logger } from '#framework/host/Logger';
import { playSound } from '#framework/sound/playSound';
import { BaseView } from '#framework/views/BaseView';
import { blockInput } from '#framework/views/blockInput';
import { isCloseButton } from '#framework/views/isCloseButton';
import { playSkippable, type SkippableStep } from '#framework/views/playSkippable';
import { TipsManager } from '#framework/views/TipsManager';
import { VibrateType } from '#platform/PlatformBase';
import { PlatformManager } from '#platform/PlatformManager';
import { EnActivityType, type RewardItem } from '#schema/pb';
import { Crown } from './Crown';
import type { GameStoneController } from './GameStoneController';
import type { GameStoneViewController } from './GameStoneViewController';
import { GaoZiAnimation } from './GaoZiAnimation';
import { endFlight, flyToCrown, playOnce } from './GemFlight';
import type { Gem } from './GemMaps';
import { GemMapView } from './GemMapView';
import type { IceCake } from './IceCake';
import { RewardTip } from './RewardTip';

const EVENT = EnActivityType.ACTIVITY_TYPE_GAME_STONE;
const TUTORIAL = 'GameStoneViewGuideChecker';
/** Seconds until the remaining ice breaks, after the last gem is free. */
const BREAK_ALL_DELAY_SECONDS = 1.5;
const RAYS_SECONDS = 2;
/** Degrees per second. */
const RAYS_SPEED = 45;

/** Does nothing, because blocks that have started to jump also land after a touch. */
const letBlocksLand = () => undefined;

/**
 * The page of the gem mine. The save contains the result of each hit before its animation starts, so the page can be
 * closed at any time.
 * The page stores the blocks and gems that it shows, because the save may already contain the next map.
 */
@registerClass('GameStoneView')
export class GameStoneView extends BaseView<'remote/-activity/-gamestone/main/prefab/game_stone_view'> {
  private readonly map = new GemMapView(this, (cake) => this.hit(cake));
  private readonly crown = new Crown(this);
  private tip: RewardTip | undefined;
  /** The gems of the visible map, in the order of the crown's slots. */
  private gems: readonly Gem[] = [];
  private damagedBlocks: readonly number[] = [];
  /** True while the page accepts no hits, for example while it opens or a gem is being animated. */
  private isBusy = true;
  /** Blocks that the player has touched while a gem was being animated. They are hit afterwards. */
  private readonly touchedBlocks = new Set<IceCake>();

  override onInit(): void {
    this.tip = new RewardTip(this);
    countDown(this, this.rules?.activity);
    this.addEventListener(EventName.UP_RES, () => this.showPickaxes());
    this.addEventListener(EventName.USER_DATA_UPDATE, () => this.showPickaxes());
    this.addClickEventListenerByName('rule_btn', () => Entry.getController('GameStoneRuleViewController')?.showView());
    this.addClickEventListenerByName('go_btn', () => this.vibrateAndRun(() => this.page?.goToBoard()));
    this.addClickEventListenerByName('close_btn2', () => this.vibrateAndRun(() => this.page?.hideView()));
    for (const name of ['add_btn', 'gift_btn'] as const) {
      this.addClickEventListenerByName(name, () => eventPack.open(EVENT));
    }
  }

  /** `openedBy` is 0 if the page opened automatically. */
  override onOpen(openedBy = 1): void {
    // `onOpen` is also called if the page is already open.
    if (!this.isOpening) return;
    this.isBusy = true;
    this.touchedBlocks.clear();
    this.showMap();
    const data = this.rules?.gameData;
    trackEvent('lostcrown_open', {
      game_stone_level: data?.level ?? 1,
      map_id: data?.curModelId ?? '',
      pickaxe: this.rules?.pickaxes ?? 0,
      type: openedBy,
    });
    for (const name of ['add_btn', 'gift_btn'] as const) this.setNodeActive(name, eventPack.isOnSale(EVENT));
  }

  override onOpenAnimationComplete(): void {
    void this.begin();
  }

  override onClose(): void {
    PlayerManager.sync();
  }

  // Areas that tutorial steps can highlight.

  /** World bounds of the node `guid_huangguang`. */
  huangguangRect(): Rect | undefined {
    return this.getNodeWithName('guid_huangguang')?.visibleWorldBounds;
  }

  boardRect(): Rect | undefined {
    return this.getNodeWithName('guid_board')?.visibleWorldBounds;
  }

  /** World bounds of the first unbroken block. undefined if the page is not active. */
  firesGrid(): Rect | undefined {
    return this.isActive() ? this.map.firstBlock : undefined;
  }

  /** Hits a block for the tutorial. */
  hitFirst(): void {
    const [first] = this.map.unbrokenBlocks;
    if (first) this.hit(first);
  }

  private get page(): GameStoneViewController | undefined {
    return Entry.getController('GameStoneViewController');
  }

  private get rules(): GameStoneController | undefined {
    return Entry.getController('GameStoneController');
  }

  private async begin(): Promise<void> {
    const { rules } = this;
    const isNew = !rules?.gameData?.damagedBlocks.length;
    const isTutorialDue = isNew && guideManager()?.isCheckerSatisfied(TUTORIAL) === true;
    // If all gems of the saved map are already free, its reward is granted now.
    if (rules?.chiselCake(true).finishLevel) await this.showCompletedMap(rules.finishMap());
    else if (isTutorialDue) await playSkippable(this, [() => this.map.jump()], letBlocksLand, isCloseButton);
    else if (isNew) void this.map.jump();
    this.isBusy = false;
    if (isTutorialDue && this.isActive()) guideManager()?.checkGuideAndExecute(TUTORIAL);
  }

  private vibrateAndRun(go: () => void): void {
    PlatformManager.instance.platform?.vibrate(VibrateType.Light);
    go();
  }

  private hit(cake: IceCake): void {
    const { rules } = this;
    if (this.isBusy || !rules?.isPlayable) return;
    const hitResult = rules.hitBlock(cake.index);
    if (!hitResult) {
      this.touchedBlocks.clear();
      eventPack.open(EVENT);
      TipsManager.instance?.show('tips_no_pickaxe');
      return;
    }
    this.damagedBlocks = [...this.damagedBlocks, cake.index];
    this.breakBlock(cake, hitResult.finishStone);
    if (hitResult.finishStone) void this.showFreeGem(hitResult.stoneId, hitResult.rewards);
  }

  private breakBlock(cake: IceCake, final: boolean, showPickaxe = true): void {
    const template = this.getPrefabWithName('gaozi');
    const layer = this.getNodeWithName('stone_animation_layer');
    if (template && layer) {
      const node = instantiate(template);
      layer.addChild(node);
      node.worldPosition = cake.boundNode.worldPosition;
      node.scale = this.getNodeWithName('di_bs')?.scale ?? 1;
      const animation = new GaoZiAnimation(this);
      animation.bindNode(node);
      animation.setAmination(final, showPickaxe);
    }
    cake.hide();
  }

  /** Animates a free gem. If it was the last one, also shows the rewards of the map. */
  private async showFreeGem(stoneId: string, rewards: readonly RewardItem[] | undefined): Promise<void> {
    this.isBusy = true;
    if (rewards) await this.showCompletedMap(rewards, () => this.showGem(stoneId, true));
    else await this.runRecordingTouches(() => this.showGem(stoneId, false));
    this.isBusy = false;
    this.hitTouchedBlocks();
  }

  private async runRecordingTouches(run: () => Promise<void>): Promise<void> {
    const { screen } = engine.touches;
    screen.on(TouchEvent.Start, this.recordTouch, this);
    await blockInput(run).finally(() => screen.off(TouchEvent.Start, this.recordTouch, this));
  }

  private recordTouch({ location }: Touch): void {
    const cake = this.map.unbrokenBlocks.find(({ node }) => node?.worldBounds.contains(location));
    if (cake) this.touchedBlocks.add(cake);
  }

  /** Hits the touched blocks one after the other. If this frees a gem, continues after the gem's animation. */
  private hitTouchedBlocks(): void {
    for (const cake of this.touchedBlocks) {
      if (this.isBusy || !this.isActive()) return;
      this.touchedBlocks.delete(cake);
      if (cake.isActive()) this.hit(cake);
    }
  }

  private async showGem(id: string, isLast: boolean): Promise<void> {
    const [gem, slot] = [this.map.gem(id), this.crown.slotOf(id)];
    const rest = this.map.unbrokenBlocks;
    if (isLast) this.delayCall(BREAK_ALL_DELAY_SECONDS, () => this.breakAll(rest));
    if (!gem || !slot || !(await flyToCrown(this, gem, slot))) return;
    this.showFreedGems();
    this.crown.playLanding();
    for (const name of ['bsc', 'kcl']) playOnce(this, name, slot);
    playSound(isLast ? AudioPath.FINISH_CROWN : AudioPath.GEM_GET);
    const bar = this.getComponentWithName('speed_bg', ProgressBar);
    if (bar) await tween(bar).to(0.8, { progress: this.progress }, { easing: 'quadOut' }).finished();
  }

  /**
   * Updates the map and the crown. If one hit has freed two gems, only one of them is animated. The other one appears
   * in the crown now, without an animation.
   */
  private showFreedGems(): void {
    this.map.removeGems(this.freedGems.map(({ id }) => id));
    this.crown.show(this.gems, this.freedGems);
    this.showCount();
  }

  private breakAll(cakes: readonly IceCake[]): void {
    for (const cake of cakes) if (cake.isActive()) this.breakBlock(cake, false, false);
  }

  /**
   * Shows the rewards of the completed map, and then the next map. The rewards are already in the save.
   * A touch skips the animation of the last gem. Touches directly after the last hit are ignored, because they were
   * meant for the ice.
   */
  private async showCompletedMap(rewards: readonly RewardItem[], lastGem?: SkippableStep): Promise<void> {
    const flight = lastGem?.();
    if (flight) await blockInput(() => Promise.race([flight, new Promise<void>(runAfterMove)]));
    await playSkippable(this, [() => flight, () => this.turnRays()], (isSkipped) => {
      if (!isSkipped) return;
      endFlight(this);
      this.breakAll(this.map.unbrokenBlocks);
      this.showFreedGems();
    });
    if (!this.isValid()) return;
    await showRewards(rewards, { rewardType: RewardType.GAME_STONE, getType: GetType.GameStone, price: 0 });
    if (!this.isActive()) return;
    this.hideRays();
    this.showMap();
    await blockInput(() => this.map.slideIn());
    void this.map.jump();
  }

  private showMap(): void {
    const { rules } = this;
    const map = rules?.getCurLevelData();
    const data = rules?.gameData;
    if (!rules || !map || !data) {
      Logger.error(`找不到关卡 index = ${data?.lastLevel}`);
      return;
    }
    this.damagedBlocks = [...data.damagedBlocks];
    this.gems = rules.getLevelGameStoneOrder().flatMap((id) => map.stones.find((gem) => gem.id === id) ?? []);
    this.map.show(map, this.damagedBlocks, data.finishStones);
    this.crown.show(this.gems, this.freedGems);
    this.setText('level_label', data.level);
    const bar = this.getComponentWithName('speed_bg', ProgressBar);
    if (bar) {
      engine.tweens.stopAllByTarget(bar);
      bar.progress = this.progress;
    }
    this.showCount();
    this.showPickaxes();
    this.tip?.show(rules.getCurReward());
  }

  private get freedGems(): readonly Gem[] {
    return this.gems.filter(({ occupy }) => occupy.every((block) => this.damagedBlocks.includes(block)));
  }

  private get progress(): number {
    return this.freedGems.length / Math.max(1, this.gems.length);
  }

  private showCount(): void {
    this.setText('progress_label', `${this.freedGems.length}/${this.gems.length}`);
  }

  private showPickaxes(): void {
    this.setText('pickaxe_value', this.rules?.pickaxes ?? 0);
  }

  private async turnRays(): Promise<void> {
    const rays = this.getNodeWithName('light_2');
    if (!rays) return;
    rays.active = true;
    tween(rays)
      .by(360 / RAYS_SPEED, { angle: -360 })
      .repeatForever()
      .start();
    await tween(rays).delay(RAYS_SECONDS).finished();
  }

  private hideRays(): void {
    const rays = this.getNodeWithName('light_2');
    if (!rays) return;
    engine.tweens.stopAllByTarget(rays);
    rays.active = false;
  }
}
