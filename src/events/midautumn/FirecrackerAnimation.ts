import type { GameBoardView } from '#board/screen/GameBoardView';
import { guideManager, startGuide } from '#common/guides';
import { Label } from '#engine/components/Label';
import { Skeleton } from '#engine/components/Skeleton';
import type { Point } from '#engine/math';
import { tween } from '#engine/Tween';
import { Entry } from '#framework/Entry';
import { AudioPath } from '#framework/generated/AudioPath';
import { trackEvent } from '#framework/hooks/trackEvent';
import { playSound } from '#framework/sound/playSound';
import { GameUtils } from '#framework/utils/GameUtils';
import type { BaseView } from '#framework/views/BaseView';
import { blockInput } from '#framework/views/blockInput';
import { TipsManager } from '#framework/views/TipsManager';
import { LabelChangeAnimation } from '#framework/widgets/LabelChangeAnimation';
import { VibrateType } from '#platform/PlatformBase';
import { PlatformManager } from '#platform/PlatformManager';
import type { Burst, Firecracker } from './Firecracker';

/**
 * Durations of the steps of a burst: warning, cat's animation, explosion. Then the durations of a flame's movement and
 * of the change of the countdown.
 */
const [WARNING_SECONDS, SPIT_SECONDS, BURST_SECONDS, FLAME_SECONDS, COUNTDOWN_SECONDS] = [1.5, 0.7, 0.3, 1.4, 1];

/**
 * Shows the firecracker next to the board, its countdown and its burst. The items are placed shortly after the start of
 * the explosion. If the page closes earlier, the burst is repeated after the page has opened again.
 */
export class FirecrackerAnimation {
  private isBursting = false;
  private wasBurning = false;
  /** True while a flame moves from a merge to the firecracker and the countdown changes. */
  private isFlameMoving = false;
  private shownSeconds = 0;
  /** Seconds until the burst if the countdown had already ended when the page opened. */
  private secondsToBurst = 0;

  constructor(
    private readonly page: BaseView,
    private readonly cracker: Firecracker,
    private readonly board: () => GameBoardView | undefined,
    /** Called after the items of a burst were placed. */
    private readonly onBurst: () => Promise<void>,
  ) {
    page.addClickEventListenerByName('banger', () => this.showHint());
    page.loopCall(1, 1, () => this.tick());
  }

  open(buffer: number): void {
    this.cracker.startFirst();
    this.secondsToBurst = this.cracker.isBurning ? 0 : buffer;
    this.isBursting = false;
    this.wasBurning = false;
    this.isFlameMoving = false;
    this.showFuse();
  }

  /**
   * True during a burst. The top item must not be handed in now, because this would replace the firecracker that is
   * bursting.
   */
  get isBusy(): boolean {
    return this.isBursting;
  }

  /** Starts the burst if it is due and there are enough empty cells now. */
  burstIfPossible(): void {
    if (!this.cracker.isBurning && !this.secondsToBurst && this.hasEnoughCells) void this.burst();
  }

  async animateFlame(from: Point): Promise<void> {
    const [flame, banger] = [this.page.getNodeWithName('flame'), this.page.getNodeWithName('banger')];
    if (!flame || !banger) return;
    this.isFlameMoving = true;
    flame.active = true;
    flame.worldPosition = from;
    const to = flame.parent?.toLocal(banger.worldPosition) ?? banger.position;
    await tween(flame).to(FLAME_SECONDS, { x: to.x, y: to.y }, { easing: 'quadOut' }).finished();
    flame.active = false;
    await tween(banger).to(0.3, { scale: 1.2 }).delay(0.1).to(0.2, { scale: 1 }).finished();
    await this.animateCountdown();
    this.isFlameMoving = false;
    this.showFuse();
  }

  private async animateCountdown(): Promise<void> {
    const label = this.page.getComponentWithName('banger_countdown', Label);
    const numbers = label?.getComponent(LabelChangeAnimation) ?? label?.node.addComponent(LabelChangeAnimation);
    const [from, to, formatter] = [this.shownSeconds, this.cracker.secondsLeft, GameUtils.formatSeconds];
    await numbers?.playAnimationWithInfo({ from, to, duration: COUNTDOWN_SECONDS, formatter });
  }

  private get hasEnoughCells(): boolean {
    const board = this.board();
    return board !== undefined && this.cracker.hasEnoughCells(board.gameBoard);
  }

  private tick(): void {
    if (!this.page.isActive()) return;
    if (guideManager()?.isExecuting()) {
      this.cracker.pauseFor(1);
      return;
    }
    if (this.isFlameMoving) return;
    this.showFuse();
    const { wasBurning } = this;
    this.wasBurning = this.cracker.isBurning;
    if (this.wasBurning) return;
    if (this.secondsToBurst > 1) this.secondsToBurst--;
    // Without enough empty cells, `burst` only shows a message. This must not be repeated each second.
    else if (this.secondsToBurst || wasBurning || this.hasEnoughCells) {
      this.secondsToBurst = 0;
      void this.burst();
    }
  }

  private showFuse(): void {
    this.page.setNodeActive('banger', this.cracker.exists);
    if (this.isFlameMoving) return;
    this.shownSeconds = this.cracker.secondsLeft;
    this.page.setText('banger_countdown', GameUtils.formatSeconds(this.shownSeconds));
  }

  private showHint(): void {
    if (this.cracker.isBurning || this.hasEnoughCells) TipsManager.instance?.show('banger_ready_tips');
    else TipsManager.instance?.show('banger_fail_tips', [String(this.cracker.requiredCells)]);
  }

  private async burst(): Promise<void> {
    if (this.isBursting || !this.cracker.exists) return;
    if (!this.hasEnoughCells) {
      this.showHint();
      return;
    }
    this.isBursting = true;
    try {
      await blockInput(() => this.play());
      this.placeItems();
    } finally {
      this.isBursting = false;
    }
  }

  private async play(): Promise<void> {
    const { page } = this;
    const pause = (seconds: number) => tween(page.boundNode).delay(seconds).finished();
    TipsManager.instance?.show('spit_tips');
    await pause(WARNING_SECONDS);
    if (!page.isActive()) return;
    playSound(AudioPath.SHOOT);
    page.setNodeActive('banger', false);
    const cat = page.getComponentWithName('idle_cat', Skeleton);
    cat?.setAnimation('idle2');
    cat?.addAnimation('idle1', true);
    await pause(SPIT_SECONDS);
    if (!page.isActive()) return;
    page.setNodeActive('boom_spine', true);
    page.getComponentWithName('boom_spine', Skeleton)?.setAnimation('idle');
    await pause(BURST_SECONDS);
    PlatformManager.instance.platform?.vibrate(VibrateType.Light);
  }

  private placeItems(): void {
    const board = this.board();
    if (!board || !this.page.isActive()) return;
    const from = { x: board.boundNode.width / 2, y: board.boundNode.height / 2 };
    const burst = this.cracker.burst(board, from);
    if (!burst) return;
    for (const put of burst.placements) board.puts.show(put, from);
    this.report(burst);
    this.showFuse();
    void this.onBurst().then(() => {
      if (burst.hasSealedItems) this.page.delayCall(0.6, () => startGuide('MidAutumnSealedCheck'));
    });
  }

  private report({ row: { id, lockitems, unlockitems }, hasSealedItems }: Burst): void {
    trackEvent('mainboard_vomit', {
      maxitem_level: Entry.getController('MidAutumnController')?.level ?? 0,
      vomit_id: hasSealedItems ? `${lockitems},${unlockitems}` : unlockitems,
      cracker_id: id,
    });
  }
}
