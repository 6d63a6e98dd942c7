/*
 * Shows the wheel and plays back results that the rules have already decided. A spin first pays,
 * saves and grants through the controller. Then the page shows the light, the won field or the
 * flying treasure, large prizes, the reward window and, if needed, new rings, in this order. One
 * runner marks the page as busy during this time, which holds back other spins and the regular
 * updates of shells and cooldowns. A full refresh follows at the end and makes up for the updates
 * that were skipped.
 */
import { eventPack } from '#activity/kit/eventPack';
import { countDown } from '#activity/kit/widgets/countDown';
import { playGetRewardAnimation } from '#common/rewards/itemTargets';
import { showRewards } from '#common/rewards/showRewards';
import { PlayerManager } from '#data/PlayerManager';
import { Skeleton } from '#engine/components/Skeleton';
import { ZERO } from '#engine/math';
import { tween } from '#engine/Tween';
import { registerClass } from '#framework/classes/registry';
import { EventName } from '#framework/constants/GameEnum';
import { Entry } from '#framework/Entry';
import { AudioPath } from '#framework/generated/AudioPath';
import { trackEvent } from '#framework/hooks/trackEvent';
import { AudioManager } from '#framework/sound/AudioManager';
import { playSound } from '#framework/sound/playSound';
import { i18nManager } from '#framework/texts/i18nManager';
import { delayPromise } from '#framework/utils/GameUtils';
import { BaseView } from '#framework/views/BaseView';
import { blockInput } from '#framework/views/blockInput';
import { ExclusiveRunner } from '#framework/views/ExclusiveRunner';
import { canWatchAd, getVideoManager } from '#platform/ad/rewardedVideos';
import { RewardAdSpot } from '#platform/RewardAdSpot';
import { EnActivityType } from '#schema/pb';
import { flyTreasure } from './flyTreasure';
import { JackpotType, type Ring, SpecialType, type Treasure } from './GoddessDayArg';
import type { GoddessDayController, Spin } from './GoddessDayController';
import type { GuidedSpin } from './guidedField';
import { TreasureBar } from './TreasureBar';
import { Wheel } from './Wheel';
import { SPECIAL_PICTURES } from './WheelField';

const EVENT = EnActivityType.ACTIVITY_TYPE_GODDESS_DAY;
const BARS = { [SpecialType.Conch]: 'conch_bar', [SpecialType.Coral]: 'coral_bar' } as const;
const SPIN_TEXTS: Readonly<Record<Ring, string>> = {
  [JackpotType.Normal]: 'sea_spin_outer',
  [JackpotType.Middle]: 'sea_spin_middle',
  [JackpotType.In]: 'sea_spin_inner',
};
const [RING_LIGHT_SECONDS, RESULT_SECONDS, TUTORIAL_REWARD_SECONDS, COVERED_SECONDS, NEW_RINGS_SECONDS] = [
  0.8, 0.5, 3, 1, 3,
];

/**
 * The page with the wheel. The save contains the result of each spin before its animation starts, so nothing is lost if
 * the page closes.
 */
@registerClass('GoddessDayView')
export class GoddessDayView extends BaseView<'remote/-activity/-goddessday/main/prefab/goddess_day_view'> {
  /**
   * Stays undefined if the rules were missing in `onInit`, hence the optional calls on it.
   */
  private wheel: Wheel | undefined;
  private bars: ReadonlyMap<Treasure, TreasureBar> = new Map();
  private readonly runner = new ExclusiveRunner();

  override onInit(): void {
    const { rules } = this;
    if (!rules) return;
    this.wheel = new Wheel(this, rules.rings);
    // A bar whose node is missing is left out of the map. `animateTreasure` then finds no bar and
    // skips the flight.
    this.bars = new Map(
      ([SpecialType.Conch, SpecialType.Coral] as const).flatMap((kind) => {
        const node = this.getNodeWithName(BARS[kind]);
        return node ? [[kind, new TreasureBar(node, kind, rules.treasures)]] : [];
      }),
    );
    countDown(this, rules.activity);
    // During a spin, the animation updates the number of shells.
    this.addEventListener(EventName.UP_SHELL_VALUE, () => !this.runner.isBusy && this.showShells());
    // Paused while the page is busy, so that the cooldown of a field that was just won does not
    // reveal the result before the light gets there.
    this.loopCall(1, 1, () => !this.runner.isBusy && this.wheel?.showCooldowns());
    this.addClickEventListenerByName('spin_btn', () => void this.spin());
    this.addClickEventListenerByName('video_btn', () => this.watchVideo());
    for (const name of ['add_btn', 'gift_btn'] as const) {
      this.addClickEventListenerByName(name, () => eventPack.open(EVENT));
    }
    const pages = {
      close_btn2: () => this.viewController?.hideView(),
      rule_btn: () => Entry.getController('GoddessDayRuleViewController')?.showView(),
      list_btn: () => Entry.getController('GoddessDayAwardRecordViewController')?.showView(),
      pass_btn: () => Entry.getController('GoddessDayPassViewController')?.showView(),
    } as const;
    for (const [name, open] of Object.entries(pages)) {
      this.addClickEventListenerByName(name as keyof typeof pages, open);
    }
  }

  override onOpen(): void {
    const { rules } = this;
    if (!rules || !this.isOpening) return;
    trackEvent('sea_page_open', { shell_num: rules.shells });
    Entry.getManager(AudioManager)?.playLoopAudio(AudioPath.SEA_BGM);
    // The rings must be up to date before the wheel draws them. The return value is not needed,
    // because the whole wheel is drawn next anyway.
    rules.rings.refresh(rules.ring);
    this.wheel?.show();
    this.refresh();
  }

  /** Grants large prizes that are still due, because the page was closed during a spin. */
  override onOpenAnimationComplete(): void {
    // Runs as a busy task, so `spin` returns early until these prizes have been shown.
    void this.whileBusy(() => this.exchange());
  }

  override onClose(): void {
    Entry.getManager(AudioManager)?.stopLoopAudio(AudioPath.SEA_BGM);
    // Sent without a position, so listeners such as the cell in the order bar update their number
    // without an animation.
    this.rules?.dispatchShellChange();
    PlayerManager.sync();
  }

  /**
   * Spins the wheel once and shows the result. If no spin is possible, offers the event's pack, if it is on sale. Does
   * nothing during another spin.
   */
  async spin(guided?: GuidedSpin): Promise<void> {
    const { rules } = this;
    // Checked before the tracking call, so a tap during a spin is not counted. The ring is also
    // tracked before the spin, because the spin can change it.
    if (this.runner.isBusy || !rules) return;
    trackEvent('sea_btn_click', { btn_type: rules.ring, shell_num: rules.shells });
    await this.whileBusy(async () => {
      const spin = rules.spin(guided);
      if (spin) await this.show(spin, guided !== undefined);
      else eventPack.open(EVENT);
    });
  }

  private get rules(): GoddessDayController | undefined {
    return Entry.getController('GoddessDayController');
  }

  /**
   * The refresh at the end is required: events about the number of shells are ignored while the
   * runner is busy. It is left out if the page was closed in the meantime.
   */
  private async whileBusy(run: () => Promise<void>): Promise<void> {
    await this.runner.run(run);
    if (this.isActive()) this.refresh();
  }

  private async show(spin: Spin, isGuided: boolean): Promise<void> {
    const { special } = spin.field;
    trackEvent('sea_bonus_receive', { bonus_type: special, bonus_round: spin.ring, shell_num: spin.shells });
    // Input is blocked only for the animations. It must be free again before the reward windows,
    // which the player closes.
    await blockInput(async () => {
      await this.animateSpin(spin);
      if (special === SpecialType.Conch || special === SpecialType.Coral) await this.animateTreasure(spin, special);
      else await this.showField(spin);
    });
    // Leaving here loses no rewards. Those of the field were granted before the animation, and a
    // large prize that is due stays in the save until the next opening of the page or the end of
    // the event.
    if (!this.isActive()) return;
    await this.exchange();
    // If there are new rings, the wheel still shows the old fields at this point. `showNewRings`
    // draws the new ones later, while they are covered.
    if (!spin.hasNewRings) this.wheel?.showCooldowns();
    await this.showSpinRewards(spin, isGuided);
    this.eventManager?.dispatchEvent(EventName.GODDESS_DAY_VIEW_UPDATE);
    // Checks the page again, because it may have closed while the reward windows were open.
    if (spin.hasNewRings && this.isActive()) await blockInput(() => this.showNewRings());
  }

  private async animateSpin(spin: Spin): Promise<void> {
    this.wheel?.hideLight();
    // Shows the price as paid but keeps won shells back: with 10 shells and a price of 2, the text
    // is 8 even if the field gives 5 more.
    this.setText('shells', spin.shells);
    this.play('keeper', 'turn');
    this.wheel?.dimAllBut(spin.ring);
    await this.lightUp(spin.ring);
    await this.wheel?.moveLight(spin);
    this.wheel?.dimAllBut();
  }

  private async lightUp(ring: Ring): Promise<void> {
    this.play('ring_light', `light${ring}`);
    await this.wait(RING_LIGHT_SECONDS);
    this.setNodeActive('ring_light', false);
  }

  private async showField({ field }: Spin): Promise<void> {
    playSound(AudioPath.NORMAL_BONUS);
    this.playKeeperWin();
    await this.wait(RESULT_SECONDS);
    // The rules already hold the ring of the next spin, while `spin.ring` is the old one. After a
    // win on the outer ring (1), this plays `light2` for the middle ring.
    if (field.special === SpecialType.NextCircle && this.rules) await this.lightUp(this.rules.ring);
  }

  private async animateTreasure(spin: Spin, kind: Treasure): Promise<void> {
    playSound(AudioPath.SUPER_BONUS);
    this.playKeeperWin();
    const [flight, wheel, bar] = [this.getNodeWithName('flight'), this.getNodeWithName('wheel'), this.bars.get(kind)];
    const field = this.wheel?.fieldOf(spin);
    // The treasure is already saved, so without one of these parts only the flight is missing. The
    // refresh after the spin still updates the bar.
    if (!flight || !wheel || !bar || !field) return;
    const way = { from: field.worldPosition, over: wheel.worldPosition, to: bar.latestMarkPosition };
    await flyTreasure(flight, SPECIAL_PICTURES[kind] ?? '', way);
    // The page may have been destroyed during the flight, and its bar with it.
    if (!this.isValid()) return;
    bar.show();
    await bar.bounce();
  }

  /**
   * Grants and shows the large prizes for which the player has collected enough, one after the other. Stops if the page
   * closes.
   */
  private async exchange(): Promise<void> {
    // Each call grants at most one prize. The page is checked before the next call, so no prize is
    // granted that nobody would see.
    for (
      let rewards = this.rules?.exchange();
      rewards;
      rewards = this.isActive() ? this.rules?.exchange() : undefined
    ) {
      await showRewards(rewards);
      for (const bar of this.bars.values()) bar.show();
    }
  }

  private async showSpinRewards({ rewards }: Spin, isGuided: boolean): Promise<void> {
    if (!rewards.length) return;
    const shown = showRewards(rewards);
    const isTaken = shown.then(() => true);
    // The race gives true if the player closes the window within 3 seconds, and this block is
    // skipped. Otherwise the delay wins with false.
    if (isGuided && !(await Promise.race([isTaken, delayPromise(TUTORIAL_REWARD_SECONDS).then(() => false)]))) {
      // During the tutorial, the reward window closes automatically after some seconds.
      Entry.getController('RewardViewController')?.hideView();
      const middle = this.getNodeWithName('wheel')?.worldPosition ?? ZERO;
      for (const reward of rewards) playGetRewardAnimation(reward, middle);
    }
    // After a normal spin, all the waiting for the player happens here.
    await shown;
  }

  /** Plays an animation that covers the wheel, and changes the fields behind it. */
  private async showNewRings(): Promise<void> {
    trackEvent('sea_gift_refresh', { shell_num: this.rules?.shells ?? 0 });
    playSound(AudioPath.MAGIC_CHANGE);
    this.play('new_rings', 'start');
    await this.wait(COVERED_SECONDS);
    // The animation has covered the wheel for its first second by now. Changing the fields earlier
    // would let the player see the swap.
    this.wheel?.hideLight();
    this.wheel?.show();
    // Waits for the rest of the animation: 3 seconds in total minus the 1 that has passed.
    await this.wait(NEW_RINGS_SECONDS - COVERED_SECONDS);
    this.setNodeActive('new_rings', false);
  }

  private playKeeperWin(): void {
    const keeper = this.getComponentWithName('keeper', Skeleton);
    keeper?.setAnimation('win');
    keeper?.addAnimation('idle', true);
  }

  private play(name: 'keeper' | 'ring_light' | 'new_rings', animation: string): void {
    // Needed at each start, because `lightUp` and `showNewRings` hide their nodes again
    // afterwards.
    this.setNodeActive(name, true);
    this.getComponentWithName(name, Skeleton)?.setAnimation(animation, name === 'keeper');
  }

  /** Resolves after this time, or when the page is destroyed. */
  private async wait(seconds: number): Promise<void> {
    if (this.isValid()) await tween(this.boundNode).delay(seconds).finished();
  }

  private watchVideo(): void {
    getVideoManager()?.showRewardAd(RewardAdSpot.GoddessDay, (watched) => {
      // The gift does not depend on the page, so a player who closed it during the video still
      // gets the shells. `takeGift` returns an empty list if today's gift is used up, and then no
      // window opens.
      const gift = watched ? this.rules?.takeGift() : undefined;
      if (gift?.length) void showRewards(gift);
      if (this.isActive()) this.refresh();
    });
  }

  private refresh(): void {
    const { rules } = this;
    if (!rules) return;
    // Label and price belong to the next spin. After a field that leads inwards from the outer
    // ring, they are those of the middle ring.
    this.setText('spin_label', i18nManager.getLabel(SPIN_TEXTS[rules.ring]));
    this.setText('price', rules.priceOf(rules.ring));
    this.showShells();
    for (const bar of this.bars.values()) bar.show();
    for (const name of ['add_btn', 'gift_btn'] as const) this.setNodeActive(name, eventPack.isOnSale(EVENT));
    // With one gift per day, the button disappears after the first claimed video.
    this.setNodeActive('video_btn', rules.hasGift && canWatchAd(RewardAdSpot.GoddessDay));
  }

  private showShells(): void {
    this.setText('shells', this.rules?.shells ?? 0);
  }
}
