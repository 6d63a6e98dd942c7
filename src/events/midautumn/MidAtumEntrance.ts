import { EventCell } from '#activity/kit/widgets/EventCell';
import { startGuide } from '#common/guides';
import { registerClass } from '#framework/classes/registry';
import { EventName } from '#framework/constants/GameEnum';
import { Entry } from '#framework/Entry';
import { followPass, type PassFollower } from '#pass/entrance/followPass';
import type { Gain } from '#pass/entrance/Gain';
import type { MidAutumnController } from './MidAutumnController';

/** Seconds after the animation of a new item until the page can open automatically. */
const AUTO_OPEN_DELAY_SECONDS = 1.5;

/** Cell of the mini board in the order bar. It shows the number of items in the bag and the progress of the pass. */
@registerClass('MidAtumEntrance')
export class MidAtumEntrance extends EventCell {
  protected readonly template = 'remote/-activity/-midautumn/entrance/prefab/mid_atum_entrance';
  private pass: PassFollower | undefined;

  protected get rules(): MidAutumnController | undefined {
    return Entry.getController('MidAutumnController');
  }

  override onInit(): void {
    const pass = () => Entry.getController('NewYearPassCardViewController');
    this.pass = followPass(this, pass, { animateIcons: (gain) => this.animateItem(gain) });
    super.onInit();
    this.addEventListener(EventName.MID_AUTUMN_JOIN_BOARD, () => this.showBag());
  }

  protected openPage(): void {
    Entry.getController('MidAutumnActivityViewController')?.showView();
  }

  protected refresh(): void {
    this.pass?.refresh();
    this.showBag();
  }

  private showBag(): void {
    const count = this.rules?.record?.bag.count ?? 0;
    this.setNodeActive('reddot', count > 0);
    this.setText('value', count);
  }

  /** Animates a new item from the merge to the cell. */
  private async animateItem({ animationPoint }: Gain): Promise<void> {
    const itemId = this.rules?.record?.bag.firstItemId;
    if (itemId && animationPoint) await this.animateArrival('add_item_animation', animationPoint, { itemId });
    if (!this.isValid()) return;
    this.showBag();
    startGuide('MidAutumnMergeChecker');
    this.delayCall(AUTO_OPEN_DELAY_SECONDS, () =>
      Entry.getController('MidAutumnActivityViewController')?.autoShowView(),
    );
  }
}
