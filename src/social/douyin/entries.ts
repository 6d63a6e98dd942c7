import { Entry } from '#framework/Entry';
import { gameOpened } from '../launch/gameOpened';

/*
 * Opens a window if the game was opened from certain cards in the Douyin app. Also stores from where in the app the
 * game was opened.
 */

enum DouyinRecommendScene {
  DY = '023040',
  DYQUICK = '103040',
}

enum DouyinRecommendCard {
  plusEnergy = 154,
  vipReward = 155,
}

const SCENES: readonly string[] = Object.values(DouyinRecommendScene);

/**
 * From where in the Douyin app the game was opened, such as the side bar. If the app doesn't report this when the game
 * is resumed, the old value stays.
 */
export const lastLaunch = { launchFrom: '', location: '' };

gameOpened.attach('douyinEntries', ({ scene, query, launch_from, location }) => {
  if (!scene) return;
  if (SCENES.includes(String(scene))) openFeedPage(Number(query?.card_id));
  if (launch_from && location) Object.assign(lastLaunch, { launchFrom: launch_from, location });
});

function openFeedPage(feedPage: number): void {
  if (feedPage === DouyinRecommendCard.plusEnergy) Entry.getController('PlusPowerViewController')?.showView();
  if (feedPage === DouyinRecommendCard.vipReward) Entry.getController('VipRewardViewController')?.showView();
}
