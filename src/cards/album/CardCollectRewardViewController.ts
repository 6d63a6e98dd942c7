/*
 * Opens the reward window of one group after a wait for its pictures that has a time limit. The
 * group supplies the values for the statistics, the key of the picture loader and the data of the
 * window. Both the spinner and the flag that keeps out further calls are reset when the wait ends,
 * even by an error, and only then does the window open.
 */
import { registerClass } from '#framework/classes/registry';
import { Entry } from '#framework/Entry';
import { trackEvent } from '#framework/hooks/trackEvent';
import { delayPromise } from '#framework/utils/GameUtils';
import { BaseViewController } from '#framework/views/BaseViewController';
import { LoadingManager } from '#framework/views/LoadingManager';
import { showAndWait } from '#framework/views/showAndWait';
import { captureTouch } from '#framework/views/WindowRequests';
import { CardResourceLoader } from '../art/CardResourceLoader';
import { CardHelper } from '../CardHelper';
import type { CardGroupData } from '../records/CardGroupData';
import type { CardCollectRewardView } from './CardCollectRewardView';

/** Maximum time to wait for the card pictures. Afterwards the window opens, and the pictures appear later. */
const PICTURES_TIMEOUT_SECONDS = 5;

/** Opens the window in which the player claims the reward of a complete group. */
@registerClass('CardCollectRewardViewController')
export class CardCollectRewardViewController extends BaseViewController<CardCollectRewardView> {
  private isPreparing = false;

  async showViewWithData(group: CardGroupData): Promise<void> {
    // The flag covers the wait, during which the window is not open yet and isViewVisible cannot
    // stop a second call.
    if (this.isPreparing || this.isViewVisible) return;
    this.isPreparing = true;
    const continueTouch = captureTouch();
    const loading = Entry.getManager(LoadingManager);
    const spinner = loading?.showLoading();
    const { id, matchType, matchId, rewardPropId } = group;
    trackEvent('cardgroup_scrape', {
      cardgroup_id: id,
      is_season: group.isMatchGroup(),
      cardgroup_reward: rewardPropId,
      cardgroup_details: group.getCardsCountStr(),
    });
    const pictures = CardResourceLoader.findOrCreateGroupCardsResourceLoader(matchType, matchId, id).atlas;
    try {
      void pictures.load(this);
      const ready = Promise.all([CardHelper.loadSingleCardPrefab(), pictures.firstAttempt()]);
      // Pictures that are ready after 2 seconds open the window after 2, and pictures that need 8
      // let it open after 5.
      await Promise.race([ready, delayPromise(PICTURES_TIMEOUT_SECONDS)]);
    } finally {
      loading?.hideLoading(spinner);
      this.isPreparing = false;
    }
    await continueTouch(() => showAndWait(this, group));
    pictures.release(this);
  }
}
