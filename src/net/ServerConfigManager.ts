import { BaseManager } from '#framework/classes/BaseManager';
import { registerClass } from '#framework/classes/registry';
import { Logger } from '#framework/host/Logger';
import { PlatformManager } from '#platform/PlatformManager';
import { EnMid, type NsGameVersionConfig, NsGameVersionConfigSchema } from '#schema/pb';
import { requestGrant } from './askServer';

/** Knows whether an app store is reviewing this build. Some features are hidden during a review. */
@registerClass('ServerConfigManager')
export class ServerConfigManager extends BaseManager {
  static configData: NsGameVersionConfig | undefined;

  /** True during a review. On platforms with reviews, it is also true until the server has answered. */
  static get isInReview(): boolean {
    if (!PlatformManager.instance.platform?.enableReview()) return false;
    const { configData } = ServerConfigManager;
    return !configData || configData.enableIosReview === true;
  }

  /** Like `fetchServerConfig`, but always resolves, also without a response. */
  static async requestServerConfig(): Promise<void> {
    try {
      await ServerConfigManager.fetchServerConfig();
    } catch (error) {
      Logger.error('The version configuration could not be loaded.', error);
    }
  }

  /**
   * On platforms with reviews, asks the server whether this build is being reviewed. Does nothing if the server has said
   * so before. Rejects with a `PromiseError` if the server refuses or does not respond.
   */
  static async fetchServerConfig(): Promise<void> {
    if (ServerConfigManager.configData || !PlatformManager.instance.platform?.enableReview()) return;
    const response = await requestGrant(EnMid.MID_NC_GAME_VERSION_CONFIG);
    const part = response.takeResponsePart(NsGameVersionConfigSchema);
    if (!part?.isSuccess) return;
    ServerConfigManager.configData = part.content;
    Logger.info(`GameVersionConfig enableIosReview: ${JSON.stringify(part.content.enableIosReview)}`);
  }
}
