import { EventCell } from '#activity/kit/widgets/EventCell';
import { runAfterMove } from '#board/registry/automaticWindows';
import { Sprite } from '#engine/components/Sprite';
import { registerClass } from '#framework/classes/registry';
import { EventName } from '#framework/constants/GameEnum';
import { Entry } from '#framework/Entry';
import { Logger } from '#framework/host/Logger';
import { delayPromise } from '#framework/utils/GameUtils';
import type { Gain, PointsChange } from '#pass/entrance/Gain';
import type { ScratchController } from './ScratchController';
import { ScratchViewOpenType } from './ScratchDefine';

/** Minimum delay before the coins are animated. */
const START_DELAY_SECONDS = 0.3;
const FLIGHT = { bezerTime: 0.8, everyDelay: 0.12, isRealNumber: true, arc: true } as const;

/** Cell of the scratch card event in the order bar. It shows the player's coins and the remaining time. */
@registerClass('ScratchEntrance')
export class ScratchEntrance extends EventCell {
  protected readonly template = 'remote/-activity/-scratch/entrance/scratch_entrance';
  /**
   * Number of running coin animations. While they count the arriving coins in the label, `refresh` does not change it.
   */
  private runningAnimations = 0;

  protected get rules(): ScratchController | undefined {
    return Entry.getController('ScratchController');
  }

  override onInit(): void {
    super.onInit();
    this.addEventListener(EventName.UP_RES, () => this.refresh());
    this.addEventListener(EventName.UP_PASSCARD_RES, (gain) => {
      if (this.shouldAnimate(gain))
        this.animateCoins(gain).catch((error) => Logger.error('The coin animation failed.', error));
      else this.refresh();
    });
  }

  protected openPage(): void {
    Entry.getController('ScratchViewController')?.showView(ScratchViewOpenType.BOARD);
  }

  protected refresh(): void {
    if (!this.runningAnimations) this.setText('value', this.rules?.scratchCoinCount ?? 0);
  }

  private shouldAnimate(gain: PointsChange | undefined): gain is Gain {
    const { activity } = this.rules ?? {};
    const isOurs = activity !== undefined && gain?.passCardId === String(activity.id);
    return isOurs && this.isOverBoardInPlay && !gain.isNotShowAnimation && activity.isOpenCanPlay();
  }

  /** Animates new coins from the board to the cell, then opens the page automatically if possible. */
  private async animateCoins(gain: Gain): Promise<void> {
    this.runningAnimations++;
    let shown = (this.rules?.scratchCoinCount ?? 0) - gain.addValue;
    this.setText('value', shown);
    await Promise.all([delayPromise(START_DELAY_SECONDS), this.scrollIntoView()]);
    const icon = this.getNodeWithName('icon_coin');
    const statusBar = Entry.getController('StatusBarViewController');
    if (icon && statusBar) {
      const info = { ...gain, ...FLIGHT, targetWorldPoint: icon.worldPosition };
      const frame = icon.getComponent(Sprite)?.spriteFrame;
      const count = () => this.isValid() && this.setText('value', ++shown);
      await new Promise<void>((landed) => statusBar.playCustomizeResourceAmination(info, frame, false, landed, count));
    }
    this.runningAnimations--;
    if (!this.isValid()) return;
    this.refresh();
    runAfterMove(() => Entry.getController('ScratchViewController')?.tryAutoShowView());
  }
}
