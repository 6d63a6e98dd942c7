import { Component } from '#engine/Component';
import { component } from '#engine/metadata';
import { Logger } from '#framework/host/Logger';
import { CHANNEL } from './AppEnum';
// Imports agents that are only found by name.
import './analytics/AnalyticsTASDKAgent';
import './login/LoginDefaultSDKAgent';
import './pay/PayDefaultSDKAgent';
import { openedLinks, STORED_NAMES } from './openedLinks';
import { PlatformManager } from './PlatformManager';
import { device } from './page';
import type { SDKInfo } from './SDKInfo';
import { SDKInfoManager } from './SDKInfoManager';
import { SDKManager } from './SDKManager';

/**
 * Sets up the platform and its services when the main scene is created. `order: -1` makes it run before `EntryBoot`.
 */
@component('WorkManager', { single: true, order: -1 })
export class WorkManager extends Component {
  static instance: WorkManager | undefined;

  override onLoad(): void {
    WorkManager.instance = this;
    this.initSDK();
  }

  initSDK(): void {
    PlatformManager.instance.setup();
    openedLinks.add(PlatformManager.instance.platform?.getLaunchQuery());
    // The link is stored now, so a reload of the page must not open it again.
    device.page?.removeQuery?.(STORED_NAMES);
    const info = this.channelSDKConfig();
    if (!info) return;
    Logger.info('____initSDK', CHANNEL[info.channel]);
    SDKManager.setupWithSDKConfig(info);
    this.reportAdvertisement();
  }

  channelSDKConfig(): SDKInfo | undefined {
    const platform = PlatformManager.instance.platform?.platformType();
    return new SDKInfoManager().sdkInfos.find((info) => info.platform === platform);
  }

  /** If the player has come from an advertisement, adds its ids to later analytics events. */
  private reportAdvertisement(): void {
    const { ad_id, advertiser_id = '' } = openedLinks.query;
    if (!ad_id) return;
    SDKManager.Analytics.setCommonParameters('ad_id', ad_id);
    SDKManager.Analytics.setCommonParameters('advertiser_id', advertiser_id);
    SDKManager.Analytics.setCommonParameters('click_company', 'bytedance');
  }
}
