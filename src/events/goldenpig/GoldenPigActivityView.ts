import { IdleHint } from '#activity/kit/pages/IdleHint';
import { countDown } from '#activity/kit/widgets/countDown';
import { startGuide } from '#common/guides';
import { showRewards } from '#common/rewards/showRewards';
import { Opacity } from '#engine/components/Opacity';
import { engine } from '#engine/Engine';
import type { Rect } from '#engine/math';
import type { Node } from '#engine/Node';
import { tween } from '#engine/Tween';
import { registerClass } from '#framework/classes/registry';
import { EventName } from '#framework/constants/GameEnum';
import { Entry } from '#framework/Entry';
import { i18nManager } from '#framework/texts/i18nManager';
import { delayPromise } from '#framework/utils/GameUtils';
import { BaseView } from '#framework/views/BaseView';
import { blockInput } from '#framework/views/blockInput';
import { playSkippable } from '#framework/views/playSkippable';
import { paintButton } from '#framework/widgets/paintButton';
import { VibrateType } from '#platform/PlatformBase';
import { PlatformManager } from '#platform/PlatformManager';
import type { RewardItem } from '#schema/pb';
import type { GoldenPigActivityViewController } from './GoldenPigActivityViewController';
import type { GoldenPigController } from './GoldenPigController';
import { GridItemId } from './GoldenPigData';
import { LotteryGrid } from './LotteryGrid';
import { MultiplierRow, type PigReward } from './MultiplierWay';
import { PigStage } from './PigStage';

const HIT_COUNT = 3;
const DIM_OPACITY = 150;
/**
 * Seconds for which the drawn cell is highlighted before the next animation starts. `SKIPPED_CELL_SECONDS` is used if
 * the player has skipped the animation of the light.
 */
const [CELL_SECONDS, SKIPPED_CELL_SECONDS] = [1, 0.4];
/** Distance between the tray with the cells and the node `stage` above it. */
const PIG_DISTANCE = 34;

/**
 * The page of the golden pig. The save contains the result of each draw before its animation starts, so nothing is lost
 * if the page closes. If the player has found the hammer and closes the page, they can break the pig at the next
 * opening.
 */
@registerClass('GoldenPigActivityView')
export class GoldenPigActivityView extends BaseView<'remote/-activity/-goldenpig/activity/prefab/golden_pig_activity_view'> {
  private readonly grid = new LotteryGrid(this);
  private readonly stage = new PigStage(this);
  private readonly multipliers = new MultiplierRow(this);
  private readonly idleHint = new IdleHint(this, '220122', () => !this.isBusy && startGuide('GoldenPigClickChecker'));
  /** True while the player can't draw, because the page is opening or shows a result. */
  private isBusy = true;
  private hitCount = 0;
  /** Resolves the promise in `showHammer`. Called after the last hit, or when the page closes. */
  private resolveBroken: (() => void) | undefined;
  /** Rewards of the broken pig. They are shown even if the player closes the page during the last hit. */
  private pigRewards: readonly RewardItem[] = [];

  override onInit(): void {
    this.fitToScreen();
    this.idleHint.begin();
    countDown(this, this.rules?.activity);
    this.addEventListener(EventName.UP_RES, () => this.showBeans());
    this.addEventListener(EventName.USER_DATA_UPDATE, () => this.showBeans());
    this.addClickEventListenerByName('lottery_btn', () => {
      PlatformManager.instance.platform?.vibrate(VibrateType.Light);
      this.idleHint.restartWait();
      void this.draw();
    });
    this.addClickEventListenerByName('hit_btn', () => void this.hit());
    this.addClickEventListenerByName('gift_btn', () => this.restartHintAndRun(() => this.page?.showGiftView()));
    this.addClickEventListenerByName('pass_card_btn', () =>
      this.restartHintAndRun(() => this.page?.showPassCardView()),
    );
    this.addClickEventListenerByName('rule_btn', () =>
      this.restartHintAndRun(() => Entry.getController('GoldenPigPassCardRuleViewController')?.showView()),
    );
    this.addClickEventListenerByName('close_btn2', () => this.page?.leave());
  }

  override onOpen(): void {
    // `onOpen` is also called if the page is already open.
    if (!this.isOpening) return;
    this.isBusy = true;
    void this.darkenAround(0, 0);
    this.showAll();
  }

  override onOpenAnimationComplete(): void {
    void this.begin();
  }

  override onClose(): void {
    this.idleHint.restartWait();
    this.grid.stop();
    this.resolveBroken?.();
  }

  /**
   * Pays for one draw and shows its result. If no draw is possible, offers the pack. Does nothing while `isBusy` is
   * true.
   */
  async draw(): Promise<void> {
    if (this.isBusy || !this.isActive()) return;
    const cell = this.rules?.lotteryReward();
    if (cell === undefined) this.page?.offerBeans();
    else await this.showResult(cell, true);
  }

  /** Hits the pig once. Called by the button and by the tutorial. */
  async hit(): Promise<void> {
    const { resolveBroken } = this;
    if (!resolveBroken || this.hitCount >= HIT_COUNT) return;
    const blow = ++this.hitCount;
    const isLast = blow === HIT_COUNT;
    if (isLast) this.pigRewards = this.rules?.getLotteryReward() ?? [];
    if (isLast) this.setNodeActive('hit_hint', false);
    await this.stage.hit(blow);
    if (isLast) resolveBroken();
  }

  getGuideRect(step: number): Rect | undefined {
    const names = { 1: 'hit_btn', 3: 'cells', 4: 'top_guide', 5: 'lottery_btn' } as const;
    return step in names && this.isActive()
      ? this.getNodeWithName(names[step as keyof typeof names])?.worldBounds
      : undefined;
  }

  private get page(): GoldenPigActivityViewController | undefined {
    return Entry.getController('GoldenPigActivityViewController');
  }

  private get rules(): GoldenPigController | undefined {
    return Entry.getController('GoldenPigController');
  }

  private get pigReward(): PigReward {
    const { activityData, currentMultiple = 1 } = this.rules ?? {};
    return { times: activityData?.times ?? 0, multiple: currentMultiple, rewards: this.rules?.rewardsAt() ?? [] };
  }

  private async begin(): Promise<void> {
    const { rules } = this;
    if (rules?.activityData?.hasReward) {
      await this.showResult(rules.getRandomItemIndex(GridItemId.HAMMER), false);
      return;
    }
    this.isBusy = false;
    if (!startGuide('GoldenPigPigChecker')) this.page?.offerPassRewards();
  }

  /**
   * Shows the result of a draw. If `isLightAnimated` is true, a light first moves over the cells to the drawn one. A
   * touch skips this animation.
   */
  private async showResult(cell: number, isLightAnimated: boolean): Promise<void> {
    this.isBusy = true;
    this.showBeans();
    const isHammer = this.rules?.activityData?.hasReward === true;
    if (isLightAnimated) {
      let pauseSeconds = CELL_SECONDS;
      await playSkippable(this, [() => this.grid.moveLightTo(cell)], (isSkipped) => {
        if (isSkipped) pauseSeconds = SKIPPED_CELL_SECONDS;
        this.grid.highlight(cell);
      });
      if (!this.isActive()) return;
      await blockInput(() => delayPromise(pauseSeconds));
    }
    if (isHammer) await this.showHammer();
    else await this.showCard(cell);
    if (!this.isActive()) return;
    this.isBusy = false;
    this.idleHint.restartWait();
    this.page?.offerPassRewards();
  }

  /** Shows a found card: it raises the multiplier, and the pig grows. */
  private async showCard(cell: number): Promise<void> {
    const { pigReward, rules } = this;
    const size = rules?.currentScale ?? 1;
    const steps = [
      () => this.fly(this.grid.hideContent(cell)),
      () => this.multipliers.animateToNext(pigReward),
      () => Promise.all([this.multipliers.animateReward(pigReward), this.stage.grow(size)]),
    ];
    await playSkippable(this, steps, (isSkipped) => {
      if (isSkipped) {
        this.multipliers.show(pigReward);
        this.stage.resize(size);
        this.setNodeActive('move_pig', false);
      }
      this.grid.showNewHammer(cell);
    });
  }

  private async fly(cell: Node | undefined): Promise<void> {
    const card = this.getNodeWithName('move_pig');
    const goal = this.multipliers.entry;
    if (!card?.parent || !cell || !goal) return;
    card.active = true;
    card.worldPosition = cell.worldPosition;
    card.scale = 1;
    const { x, y } = card.parent.toLocal(goal);
    await tween(card).to(0.5, { x, y, scale: 0.3 }).finished();
    card.active = false;
  }

  /** Lets the player break the pig with three hits, and then shows the rewards. */
  private async showHammer(): Promise<void> {
    const { multiple } = this.pigReward;
    await blockInput(() => this.darkenAround(1));
    if (!this.isActive()) return;
    this.hitCount = 0;
    this.pigRewards = [];
    this.setText('won_multiple', `×${multiple}`);
    await new Promise<void>((resolve) => {
      this.resolveBroken = resolve;
      for (const name of ['hit_btn', 'hit_hint'] as const) this.setNodeActive(name, true);
      this.stage.playCrackSound(true);
      startGuide('GoldenPigHitPigChecker');
    });
    this.resolveBroken = undefined;
    this.stage.playCrackSound(false);
    for (const name of ['hit_btn', 'hit_hint'] as const) this.setNodeActive(name, false);
    if (!this.pigRewards.length) return;
    await showRewards(this.pigRewards);
    if (!this.isActive()) return;
    void this.darkenAround(0, 0.5);
    this.showAll();
    this.page?.offerPass(multiple);
  }

  /**
   * If `share` is 1, darkens the page behind the pig, and hides the multipliers and the reward. If it is 0, shows
   * everything again.
   */
  private async darkenAround(share: 0 | 1, seconds = 1): Promise<void> {
    const mask = this.getNodeWithName('pig_mask');
    const fade = (name: 'pig_mask' | 'progress' | 'reward', opacity: number, time = seconds / 2) => {
      const cover = this.getComponentWithName(name, Opacity);
      if (!cover) return undefined;
      engine.tweens.stopAllByTarget(cover);
      return tween(cover).to(time, { opacity }).finished();
    };
    if (mask) mask.active = true;
    const [end] = await Promise.all([
      fade('pig_mask', DIM_OPACITY * share),
      fade('progress', 255 * (1 - share)),
      fade('reward', 255 * (1 - share), seconds),
    ]);
    if (mask && !share && end === 'finished') mask.active = false;
  }

  private showAll(): void {
    this.showBeans();
    this.multipliers.show(this.pigReward);
    this.grid.show(this.rules?.activityData?.map ?? []);
    this.stage.enter(this.rules?.currentScale ?? 1);
    this.setNodeActive('move_pig', false);
  }

  private showBeans(): void {
    const { beans = 0, lotteryCost = 0, draws = 0 } = this.rules ?? {};
    this.setText('lottery_btn_label', beans);
    this.setText('told', i18nManager.getLabel(draws ? 'goldenpig_draw' : 'goldenpig_missing'));
    this.setText('price', draws ? lotteryCost : lotteryCost - beans);
    paintButton(this.getNodeWithName('lottery_btn'), draws ? 'green' : 'grey');
  }

  private restartHintAndRun(action: () => void): void {
    this.idleHint.restartWait();
    action();
  }

  /** Scales the cells to the screen, and places the pig above them. */
  private fitToScreen(): void {
    const { width, height } = engine.screen.visibleSize;
    const [ratio, usual, tall] = [height / width, 16 / 9, 2.2];
    const share = Math.min(1, (ratio - usual) / (tall - usual));
    const scale = ratio < usual ? (ratio / usual) * 0.8 : 0.8 + share * 0.2;
    const [board, stage] = [this.getNodeWithName('content'), this.getNodeWithName('stage')];
    if (!board || !stage?.parent) return;
    board.scale = scale;
    stage.y = board.y + board.height * scale + PIG_DISTANCE - height / 2;
  }
}
