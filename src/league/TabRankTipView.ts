import { engine } from '#engine/Engine';
import type { Node } from '#engine/Node';
import { tween } from '#engine/Tween';
import { registerClass } from '#framework/classes/registry';
import { BaseView } from '#framework/views/BaseView';
import type { TabRankTipViewController } from './TabRankTipViewController';

const STEP_SECONDS = 0.5;
const STEP_COUNT = 7;

/**
 * Explains in steps how the league works. At the first opening, the steps appear one after another, and a tap shows all
 * of them at once. When all steps are visible, a tap closes the window.
 */
@registerClass('TabRankTipView')
export class TabRankTipView extends BaseView<'remote/-tabrank/main/prefab/tip/tab_rank_tip_view'> {
  /**
   * True if all steps are visible. Their scale can't be used for this, because one step is a button, which shrinks
   * while it is pressed.
   */
  private isComplete = true;

  override onInit(): void {
    this.addClickEventListenerByName('all_mask', () => this.showAllOrClose());
    // This step is a button, so it receives the tap itself.
    this.addClickEventListenerByName('step_5', () => this.showAllOrClose());
  }

  override onOpen(): void {
    if (this.rules.isFirstShow) this.showFirst();
    else this.showAll();
  }

  showAll(): void {
    this.isComplete = true;
    for (const step of this.steps) {
      engine.tweens.stopAllByTarget(step);
      step.active = true;
      step.scale = 1;
    }
  }

  showFirst(): void {
    this.isComplete = false;
    this.steps.forEach((step, i, { length }) => {
      step.scale = 0;
      tween(step)
        .delay(i * STEP_SECONDS)
        .to(STEP_SECONDS, { scale: 1 })
        .call(() => {
          this.isComplete ||= i === length - 1;
        })
        .start();
    });
  }

  private get rules(): TabRankTipViewController {
    return this.viewController as TabRankTipViewController;
  }

  private get steps(): readonly Node[] {
    const find = (name: string) => this.nodeHolder?.getNodeWithName(name);
    return Array.from({ length: STEP_COUNT }, (_, i) => find(`step_${i + 1}`)).flatMap((step) => step ?? []);
  }

  private showAllOrClose(): void {
    this.rules.isFirstShow = false;
    if (this.isComplete) this.rules.hideView();
    else this.showAll();
  }
}
