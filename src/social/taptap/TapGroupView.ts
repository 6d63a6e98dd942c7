/*
 * Builds the window that the daily invitation and the entrance share: it sets the title and
 * connects the link button to the page of the group chat.
 */
import { i18nManager } from '#framework/texts/i18nManager';
import { BaseView } from '#framework/views/BaseView';
import { channelSettings } from '#platform/channelSettings';
import { PlatformManager } from '#platform/PlatformManager';

/** Window with a link to the group chat of the players. */
export abstract class TapGroupView extends BaseView<'remote/-tapEnterGroup/tapentergroupview/prefab/tap_enter_group_view'> {
  override viewPrefabDirectory(): string {
    return 'remote/-tapEnterGroup/tapentergroupview/prefab/';
  }

  override onInit(): void {
    this.setText('title_label', i18nManager.getStringForKey('title_taptap1') ?? '');
    // The address is read at the tap, and without a platform the tap does nothing.
    this.addClickEventListenerByName('link_btn', () =>
      PlatformManager.instance.platform?.openPage(channelSettings.playerGroupUrl),
    );
  }
}
