/*
 * Chooses between two states when it opens, depending on how the game was last launched. One
 * button serves both, and the controller decides what a tap does.
 */
import { ClipPlayer } from '#engine/components/ClipPlayer';
import { registerClass } from '#framework/classes/registry';
import { BaseView } from '#framework/views/BaseView';
import { showContents } from '#shell/rewards/showContents';
import type { SidebarRewardViewController } from './SidebarRewardViewController';

/** Explains how to open the game from Douyin's side bar, or gives the reward to players who have done so. */
@registerClass('SidebarRewardView')
export class SidebarRewardView extends BaseView<'remote/_dy_pop_view/sidebar_reward_view'> {
  override onInit(): void {
    // The controller checks the launch again at the tap, so its decision doesn't depend on the
    // nodes shown here.
    this.addClickEventListenerByName('reward_btn', () => this.sidebar.clickReceiveReward());
  }

  override onOpen(): void {
    // Looks only at the last launch. Whether the reward was already claimed is checked by the
    // controller before it grants.
    const isDue = this.sidebar.canGetReward();
    this.setNodeActive('receive', isDue);
    this.setNodeActive('complete', !isDue);
    showContents(this, this.sidebar.getRewards());
    void this.light?.play('limit_reward_prefab');
  }

  override onClose(): void {
    this.light?.stop();
  }

  private get light(): ClipPlayer | undefined {
    return this.getComponentWithName('light', ClipPlayer);
  }

  private get sidebar(): SidebarRewardViewController {
    return this.viewController as SidebarRewardViewController;
  }
}
