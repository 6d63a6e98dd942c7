import { PlayerManager } from '#data/PlayerManager';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { Entry } from '#framework/Entry';
import { TipsManager } from '#framework/views/TipsManager';
import { getVideoManager } from '#platform/ad/rewardedVideos';
import type { RewardAdSpot } from '#platform/RewardAdSpot';
import type { Bar } from '../bar/Bar';

/** Calls `replace` after the player has watched a video or used a video ticket. Some special cards skip the video. */
export function exchangeForVideo(spot: RewardAdSpot, bar: Bar, replace: () => void): void {
  const exchange = () => {
    replace();
    // Hides the video buttons, because the pause until the next video has just started.
    bar.arrange(true);
  };
  const watch = () =>
    getVideoManager()?.showRewardAd(spot, (isWatched) => {
      if (isWatched) exchange();
      else TipsManager.instance?.show('ad_loading_01');
    });
  const hasTicket = (PlayerManager.instance?.userResData.getResourceByType(ResourceType.Video) ?? 0) > 0;
  const tickets = Entry.getController('VideoResViewController');
  if (!hasTicket || !tickets || Entry.getController('StoreHotSaleController')?.canSkipAd()) watch();
  else tickets.showVideoView((isUsed) => (isUsed ? exchange() : watch()), spot);
}
