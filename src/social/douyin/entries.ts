import { Entry } from '#framework/Entry';
import { opened } from '../launch/opened';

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
export const lastPlace = { launchFrom: '', location: '' };

opened.attach('douyinEntries', ({ scene, query, launch_from, location }) => {
  if (!scene) return;
  if (SCENES.includes(String(scene))) openCard(Number(query?.card_id));
  if (launch_from && location) Object.assign(lastPlace, { launchFrom: launch_from, location });
});

function openCard(card: number): void {
  if (card === DouyinRecommendCard.plusEnergy) Entry.getController('PlusPowerViewController')?.showView();
  if (card === DouyinRecommendCard.vipReward) Entry.getController('VipRewardViewController')?.showView();
}
