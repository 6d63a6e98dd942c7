import { videos } from '#board/info/videos';
import { PlayerManager } from '#data/PlayerManager';
import { Entry } from '#framework/Entry';
import { ResourceType } from '#framework/ResourceDefine';
import { TipsManager } from '#framework/views/TipsManager';
import type { RewardAdSpot } from '#platform/RewardAdSpot';

/** Runs `replace` for a watched video, or for a ticket in its place. */
export function exchangeForVideo(spot: RewardAdSpot, replace: () => void): void {
  const watch = () =>
    videos()?.showRewardAd(spot, (isWatched) => {
      if (isWatched) replace();
      else TipsManager.instance?.show('ad_loading_01');
    });
  const hasTicket = (PlayerManager.instance?.userResData.getResourceByType(ResourceType.Video) ?? 0) > 0;
  const tickets = Entry.getController('VideoResViewController');
  if (!hasTicket || !tickets || Entry.getController('StoreHotSaleController')?.canSkipAd()) watch();
  else tickets.showVideoView((isUsed) => (isUsed ? replace() : watch()), spot);
}
