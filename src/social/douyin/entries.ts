import { Entry } from '#framework/Entry';
import { opened } from '../launch/opened';

/* Reacts to the places in the Douyin app from which the game was opened. */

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
 * The last known place in the Douyin app from which the game was opened. It stays unchanged if the game is resumed
 * without such a place.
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
