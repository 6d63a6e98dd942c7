/*
 * Draws one order's cell on the order bar and decides when its replace button is visible. `onInit`
 * creates the shine animation and the two listeners, and later updates only refresh what exists.
 * The cell does not store whether the button is offered: `showRefresh` works it out again from the
 * player's data, the task manager and the video platform.
 */
import { packNumber } from '#config/packNumber';
import { PlayerManager } from '#data/PlayerManager';
import type { Prefab } from '#engine/assets/assets';
import { Sprite } from '#engine/components/Sprite';
import { AssetsManager } from '#framework/assets/AssetsManager';
import { registerClass } from '#framework/classes/registry';
import { Entry } from '#framework/Entry';
import { canWatchAd } from '#platform/ad/rewardedVideos';
import { RewardAdSpot } from '#platform/RewardAdSpot';
import { BaseTaskBottom } from '#tasks/cells/BaseTaskBottom';
import { TaskAnimation } from '#tasks/cells/TaskAnimation';
import { TaskEvent } from '#tasks/TaskInterface';

const TEMPLATE = 'remote/-passCard/-mainPassCard/order/prefab/rose_pass_task_bottom';

/** Order cell for a `RosePassTask`. The player can watch a video to replace the order. */
@registerClass('RosePassTaskBottom')
export class RosePassTaskBottom extends BaseTaskBottom {
  private shine: TaskAnimation | undefined;

  static async loadPrefab(): Promise<Prefab | undefined> {
    return Entry.getManager(AssetsManager)?.loadPrefabAsync(TEMPLATE);
  }

  override onInit(): void {
    super.onInit();
    this.shine = new TaskAnimation(this);
    this.shine.bindNode(this.boundNode);
    this.addClickEventListenerByName('refresh_btn', () => this.onRefreshClick?.(this.task));
    // This event repeats just the button check, without a full redraw of the cell.
    this.addEventListener(TaskEvent.RosePassAdRefresh, () => this.showRefresh());
  }

  override updateView(): void {
    super.updateView();
    this.showRefresh();
  }

  protected override updateState(): void {
    super.updateState();
    const plate = this.getComponentWithName('normal_bg', Sprite);
    plate?.setFrameByName(this.isReady ? 'complete_bg' : 'normal_bg');
    // Shows the count of the first reward item. With no order or an empty reward list the text is
    // "×0".
    this.setText('rose_pass_task_text', `×${this.task?.rewardItems[0]?.count ?? 0}`);
    this.shine?.updateVisible(this.isReady);
  }

  override stopAnim(): void {
    super.stopAnim();
    this.shine?.stopAnimation();
  }

  protected override resize(width: number): void {
    super.resize(width);
    // Each number is added to the cell's width: a width of 200 gives 200, 300 and 176. Nodes that
    // the prefab lacks are skipped.
    for (const [name, more] of Object.entries({ bottom_bg: 0, prompt: 100, task_complete: -24 })) {
      const node = this.getNodeWithName(name);
      if (node) node.width = width + more;
    }
  }

  /** Shows the button that replaces the order, but only if the player can use it now. */
  private showRefresh(): void {
    const skipped = PlayerManager.instance?.userResData.dailyTaskMaxAdSkipNumber ?? 0;
    const maxExchanges = packNumber('stoneExchanges');
    // A count equal to the limit already hides the button. A ready order hides it too, except
    // while the cell is animating.
    const isOffered =
      skipped < maxExchanges &&
      (!this.isReady || this.isAnimating) &&
      this.taskManager?.canShowRosePassAd() === true &&
      canWatchAd(RewardAdSpot.RosePassTaskRefresh);
    this.setNodeActive('refresh_btn', isOffered);
  }
}
