/*
 * Registers the sidebar entrance. Platform and controller are looked up at each call, so neither
 * has to exist when this module loads.
 */
import { registerEntrance } from '#activity/entrances/Entrance';
import { Entry } from '#framework/Entry';
import { ClientButtonType } from '#framework/GameEnum';
import { PlatformManager } from '#platform/PlatformManager';

registerEntrance(ClientButtonType.SIDEBAR, {
  canShow: () => PlatformManager.instance.platform?.enableSidebar() ?? false,
  onClick: () => Entry.getController('SidebarRewardViewController')?.showView(),
});
