/*
 * Adds the sidebar button to the entrances; without a platform it stays hidden, and a click opens
 * the reward window through its controller.
 */
import { registerEntrance } from '#activity/entrances/Entrance';
import { ClientButtonType } from '#framework/constants/GameEnum';
import { Entry } from '#framework/Entry';
import { PlatformManager } from '#platform/PlatformManager';

registerEntrance(ClientButtonType.SIDEBAR, {
  canShow: () => PlatformManager.instance.platform?.enableSidebar() ?? false,
  onClick: () => Entry.getController('SidebarRewardViewController')?.showView(),
});
