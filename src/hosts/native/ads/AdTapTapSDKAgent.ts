import { registerClass } from '#framework/classes/registry';
import { Logger } from '#framework/host/Logger';
import { channelSettings } from '#platform/channelSettings';
import { RewardAdSpot } from '#platform/RewardAdSpot';
import { NativeAdSDKAgent } from './NativeAdSDKAgent';
import { TapTapADNative } from './TapTapADNative';

/** `RewardAdSpot`s that have no ad id at TapTap. Their videos are requested with the id 0. */
const WITHOUT_AD_SPACE = [
  RewardAdSpot.NationalTaskRefresh,
  RewardAdSpot.RosePassTaskRefresh,
  RewardAdSpot.ScratchRefresh,
];

/** Shows videos of TapTap. Not used in any build at present. */
@registerClass('AdTapTapSDKAgent')
export class AdTapTapSDKAgent extends NativeAdSDKAgent {
  protected override onInit(): void {
    TapTapADNative.onInit();
  }

  protected play(spot: RewardAdSpot): void {
    const { adSpaceIds } = channelSettings;
    const id = WITHOUT_AD_SPACE.includes(spot) ? 0 : (adSpaceIds[spot] ?? adSpaceIds[RewardAdSpot.AdGiftBox] ?? 0);
    Logger.info(`taptap showRewardAd spotId = ${id}, spot = ${RewardAdSpot[spot]}`);
    this.onStarted(spot);
    TapTapADNative.showVideoAd({ spot, id }, (watched) => this.onEnded(watched));
  }
}
