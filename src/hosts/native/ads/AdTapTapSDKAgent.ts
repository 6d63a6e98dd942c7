import { Logger } from '#framework/Logger';
import { registerClass } from '#framework/registry';
import { channelSettings } from '#platform/channelSettings';
import { RewardAdSpot } from '#platform/RewardAdSpot';
import { NativeAdSDKAgent } from './NativeAdSDKAgent';
import { TapTapADNative } from './TapTapADNative';

/** These have no place at the network. */
const WITHOUT_PLACE = [RewardAdSpot.NationalTaskRefresh, RewardAdSpot.RosePassTaskRefresh, RewardAdSpot.ScratchRefresh];

/** No build has it at present. */
@registerClass('AdTapTapSDKAgent')
export class AdTapTapSDKAgent extends NativeAdSDKAgent {
  protected override onInit(): void {
    TapTapADNative.onInit();
  }

  protected play(spot: RewardAdSpot): void {
    const { adSpaceIds } = channelSettings;
    const id = WITHOUT_PLACE.includes(spot) ? 0 : (adSpaceIds[spot] ?? adSpaceIds[RewardAdSpot.AdGiftBox] ?? 0);
    Logger.info(`taptap showRewardAd spotId = ${id}, spot = ${RewardAdSpot[spot]}`);
    this.began(spot);
    TapTapADNative.showVideoAd({ spot, id }, (watched) => this.ended(watched));
  }
}
