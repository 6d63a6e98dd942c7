/*
 * Keeps a cell in step with the stick count and the match status, driven by events. Resource
 * changes update the bar and the number, while status and rank changes update the button, the rank
 * and the pot's skin. A stick from a merge on the cell's own board takes a longer path: its
 * arrival is animated, then the number is updated, and after the move the event page may open.
 */
import { AnimationType } from '#activity/entrances/MidAutumnGetItemAnimation';
import { EventCell } from '#activity/kit/widgets/EventCell';
import { isInBoard } from '#activity/playerLocation';
import { ItemHelper } from '#board/items/ItemHelper';
import { canOpenWindowNow, runAfterMove } from '#board/registry/automaticWindows';
import { ProgressBar } from '#engine/components/ProgressBar';
import { Skeleton } from '#engine/components/Skeleton';
import { engine } from '#engine/Engine';
import { tween } from '#engine/Tween';
import { registerClass } from '#framework/classes/registry';
import { BoardType } from '#framework/constants/BoardType';
import { EventName } from '#framework/constants/GameEnum';
import { Entry } from '#framework/Entry';
import type { EarnedStick, HalloweenController } from './HalloweenController';
import { HalloweenStatus } from './HalloweenData';
import { PINATA_SKINS } from './skins';

/** Cell of the Halloween event in the order bar. It shows the player's sticks and rank. */
@registerClass('HalloweenEntrance')
export class HalloweenEntrance extends EventCell {
  override boardType: BoardType | undefined = BoardType.MAIN;
  protected readonly template = 'remote/-activity/-halloween/entrance/prefab/halloween_entrance';
  private isFull = false;

  protected get rules(): HalloweenController | undefined {
    return Entry.getController('HalloweenController');
  }

  override onInit(): void {
    super.onInit();
    this.addEventListener(EventName.UP_RES, () => this.updateProgress());
    this.addEventListener(EventName.HALLOWEEN_RES_CHANGE, (stick) => void this.onSticksChanged(stick));
    this.addEventListener(EventName.HALLOWEEN_STATUS_UPDATE, () => this.updateStatus());
    this.addEventListener(EventName.HALLOWEEN_RANK_CHANGE, () => this.updateStatus());
    this.addClickEventListenerByName('startMatching', () => void this.rules?.requestJoinMatching());
    const { pot } = this;
    // Each finished animation starts the next one, so the pot also returns to idling after
    // `IdlePlus`.
    if (pot) pot.onComplete = () => this.playIdle();
  }

  protected openPage(): void {
    Entry.getController('HalloweenActivityViewController')?.showView();
  }

  protected refresh(): void {
    this.updateProgress();
    this.updateStatus();
  }

  private get pot(): Skeleton | undefined {
    return this.getComponentWithName('pinata', Skeleton);
  }

  /**
   * Can exceed 1, because returned sticks are added without a check against `hammerMaxNum`. Hence
   * the clamp for the bar and the comparisons with `>= 1`.
   */
  private get fillLevel(): number {
    const { rules } = this;
    return rules ? rules.getResourceCount() / rules.hammerMaxNum : 0;
  }

  private updateProgress(): void {
    const { fillLevel } = this;
    const bar = this.getComponentWithName('speed_bg', ProgressBar);
    if (bar) bar.progress = Math.min(1, fillLevel);
    this.setText('score', this.rules?.getResourceCount() ?? 0);
    this.showMax(fillLevel >= 1);
  }

  private showMax(isFull: boolean): void {
    const mark = this.getNodeWithName('max');
    // Updates that leave the state unchanged stop here, so a running pulse is not restarted by
    // each stick event.
    if (!mark || isFull === this.isFull) return;
    this.isFull = isFull;
    mark.active = isFull;
    // The pulse repeats forever, so it has to end before the scale is reset.
    engine.tweens.stopAllByTarget(mark);
    mark.scale = 1;
    if (!isFull) return;
    tween(mark)
      .to(1, { scale: 0.75 }, { easing: 'sineOut' })
      .to(1, { scale: 1 }, { easing: 'sineOut' })
      .repeatForever()
      .start();
  }

  /**
   * With status `NONE`, or while the tutorial pot is in `MATCHING`, the button, the matching sign
   * and the rank are all hidden.
   */
  private updateStatus(): void {
    const { halloweenStatus: status, isGuide = false, rank = 1 } = this.rules ?? {};
    this.setNodeActive('startMatching', status === HalloweenStatus.WAIT_FOR_MATCHING);
    this.setNodeActive('isMatching', status === HalloweenStatus.MATCHING && !isGuide);
    this.setNodeActive('rank_bg', status === HalloweenStatus.FIGHTING);
    this.setText('rank', rank);
    // The picture number starts at 1 and the array at 0. Pot 6 gives picture 1 again, and thus the
    // skin at index 0.
    if (this.pot) this.pot.skin = PINATA_SKINS[(this.rules?.getPumpkinIndex() ?? 1) - 1] ?? PINATA_SKINS[0];
  }

  /** Plays `Idle` or `IdleMax` at random. `IdleMax` is more frequent if the player has the maximum number of sticks. */
  private playIdle(): void {
    // If the animation does not exist, `onComplete` would call this method again in each frame.
    if (!this.pot?.has('Idle')) return;
    // The roll is 1 to 6. With full sticks, 4 to 6 give `IdleMax`, which is half of the cases;
    // otherwise only 6 does.
    const roll = Math.floor(Math.random() * 6) + 1;
    this.pot.setAnimation(roll > (this.fillLevel >= 1 ? 3 : 5) ? 'IdleMax' : 'Idle');
  }

  /** Updates the number of sticks. Animates `stick` first if its item belongs to the board of this cell. */
  private async onSticksChanged(stick?: EarnedStick): Promise<void> {
    const isOurs = this.boardType === BoardType.CUP ? ItemHelper.isCupBoardItem : ItemHelper.isMainBoardItem;
    if (stick && isOurs(stick.itemId)) {
      await this.animateArrival('add_item_animation', stick.animationPoint, {
        sound: true,
        type: AnimationType.HALLOWEEN_ANIMATION,
      });
      // The cell may have been destroyed during the animation.
      if (!this.isValid()) return;
      this.pot?.setAnimation('IdlePlus');
      runAfterMove(() => this.isValid() && this.autoShowPopup());
    }
    if (this.isValid()) this.updateProgress();
  }

  private autoShowPopup(): void {
    const { fillLevel } = this;
    // With a maximum of 20, this holds at exactly 10 sticks and from 20 on, but not at 11 or 19.
    const isInvited = fillLevel === 0.5 || fillLevel >= 1;
    if (!isInvited || !this.rules?.isPlayable || !isInBoard() || !canOpenWindowNow()) return;
    this.openPage();
  }
}
