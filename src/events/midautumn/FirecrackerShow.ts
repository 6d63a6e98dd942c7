import type { GameBoardView } from '#board/screen/GameBoardView';
import { guideManager, startGuide } from '#common/guides';
import { Label } from '#engine/components/Label';
import { Skeleton } from '#engine/components/Skeleton';
import type { Point } from '#engine/math';
import { tween } from '#engine/Tween';
import { Entry } from '#framework/Entry';
import { GameUtils } from '#framework/GameUtils';
import { AudioPath } from '#framework/generated/AudioPath';
import { playSound } from '#framework/playSound';
import { trackEvent } from '#framework/trackEvent';
import type { BaseView } from '#framework/views/BaseView';
import { blockInput } from '#framework/views/blockInput';
import { TipsManager } from '#framework/views/TipsManager';
import { LabelChangeAnimation } from '#framework/widgets/LabelChangeAnimation';
import { VibrateType } from '#platform/PlatformBase';
import { PlatformManager } from '#platform/PlatformManager';
import type { Burst, Firecracker } from './Firecracker';

/** Seconds of the warning, until the cat has spat, until things fly, of a flame's way, and until the fuse has caught up. */
const [WARNS, SPITS, BURSTS, FLIES, ROLLS] = [1.5, 0.7, 0.3, 1.4, 1];

/**
 * The firecracker beside the board: its fuse, the flames that shorten it, and the burst. What it throws lies on the
 * board in one step, with the next one hanging already; a page that closes before has missed nothing.
 */
export class FirecrackerShow {
  private isBooming = false;
  private wasBurning = false;
  /** A flame is on its way, and the fuse still shows the time before it. */
  private isFlaming = false;
  private shownLeft = 0;
  /** Seconds for whoever has just opened the page and finds the fuse burnt down. */
  private wait = 0;

  constructor(
    private readonly page: BaseView,
    private readonly cracker: Firecracker,
    private readonly board: () => GameBoardView | undefined,
    /** Ends when the player has seen what is new on the board. */
    private readonly onBurst: () => Promise<void>,
  ) {
    page.addClickEventListenerByName('banger', () => this.explain());
    page.loopCall(1, 1, () => this.tick());
  }

  open(buffer: number): void {
    this.cracker.hangFirst();
    this.wait = this.cracker.isBurning ? 0 : buffer;
    this.isBooming = false;
    this.wasBurning = false;
    this.isFlaming = false;
    this.showFuse();
  }

  /** What comes off the board now would take the firecracker that is bursting with it. */
  get isBusy(): boolean {
    return this.isBooming;
  }

  /** After a merge, and when something was used up: there may be room now. */
  look(): void {
    if (!this.cracker.isBurning && !this.wait && this.hasRoom) void this.burst();
  }

  async flame(from: Point): Promise<void> {
    const [flame, banger] = [this.page.getNodeWithName('flame'), this.page.getNodeWithName('banger')];
    if (!flame || !banger) return;
    this.isFlaming = true;
    flame.active = true;
    flame.worldPosition = from;
    const to = flame.parent?.toLocal(banger.worldPosition) ?? banger.position;
    await tween(flame).to(FLIES, { x: to.x, y: to.y }, { easing: 'quadOut' }).finished();
    flame.active = false;
    await tween(banger).to(0.3, { scale: 1.2 }).delay(0.1).to(0.2, { scale: 1 }).finished();
    await this.rollFuse();
    this.isFlaming = false;
    this.showFuse();
  }

  private async rollFuse(): Promise<void> {
    const label = this.page.getComponentWithName('banger_countdown', Label);
    const numbers = label?.getComponent(LabelChangeAnimation) ?? label?.node.addComponent(LabelChangeAnimation);
    const [from, to, formatter] = [this.shownLeft, this.cracker.left, GameUtils.formatSeconds];
    await numbers?.playAnimationWithInfo({ from, to, duration: ROLLS, formatter });
  }

  private get hasRoom(): boolean {
    const board = this.board();
    return board !== undefined && this.cracker.hasRoomOn(board.gameBoard);
  }

  private tick(): void {
    if (!this.page.isActive()) return;
    if (guideManager()?.isExecuting()) {
      this.cracker.holdFor(1);
      return;
    }
    if (this.isFlaming) return;
    this.showFuse();
    const { wasBurning } = this;
    this.wasBurning = this.cracker.isBurning;
    if (this.wasBurning) return;
    if (this.wait > 1) this.wait--;
    // Without room it says so once, and waits.
    else if (this.wait || wasBurning || this.hasRoom) {
      this.wait = 0;
      void this.burst();
    }
  }

  private showFuse(): void {
    this.page.setNodeActive('banger', this.cracker.isHanging);
    if (this.isFlaming) return;
    this.shownLeft = this.cracker.left;
    this.page.setText('banger_countdown', GameUtils.formatSeconds(this.shownLeft));
  }

  private explain(): void {
    if (this.cracker.isBurning || this.hasRoom) TipsManager.instance?.show('banger_ready_tips');
    else TipsManager.instance?.show('banger_fail_tips', [String(this.cracker.room)]);
  }

  private async burst(): Promise<void> {
    if (this.isBooming || !this.cracker.isHanging) return;
    if (!this.hasRoom) {
      this.explain();
      return;
    }
    this.isBooming = true;
    try {
      await blockInput(() => this.play());
      this.throwThings();
    } finally {
      this.isBooming = false;
    }
  }

  private async play(): Promise<void> {
    const { page } = this;
    const pause = (seconds: number) => tween(page.boundNode).delay(seconds).finished();
    TipsManager.instance?.show('spit_tips');
    await pause(WARNS);
    if (!page.isActive()) return;
    playSound(AudioPath.SHOOT);
    page.setNodeActive('banger', false);
    const cat = page.getComponentWithName('idle_cat', Skeleton);
    cat?.setAnimation('idle2');
    cat?.addAnimation('idle1', true);
    await pause(SPITS);
    if (!page.isActive()) return;
    page.setNodeActive('boom_spine', true);
    page.getComponentWithName('boom_spine', Skeleton)?.setAnimation('idle');
    await pause(BURSTS);
    PlatformManager.instance.platform?.vibrate(VibrateType.Light);
  }

  private throwThings(): void {
    const board = this.board();
    if (!board || !this.page.isActive()) return;
    const from = { x: board.boundNode.width / 2, y: board.boundNode.height / 2 };
    const burst = this.cracker.burst(board, from);
    if (!burst) return;
    for (const put of burst.puts) board.puts.show(put, from);
    this.report(burst);
    this.showFuse();
    void this.onBurst().then(() => {
      if (burst.withIce) this.page.delayCall(0.6, () => startGuide('MidAutumnSealedCheck'));
    });
  }

  private report({ row: { id, lockitems, unlockitems }, withIce }: Burst): void {
    trackEvent('mainboard_vomit', {
      maxitem_level: Entry.getController('MidAutumnController')?.level ?? 0,
      vomit_id: withIce ? `${lockitems},${unlockitems}` : unlockitems,
      cracker_id: id,
    });
  }
}
