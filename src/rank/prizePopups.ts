/*
 * Creates a controller class, a view class and a popup for each ranking, with names made from its
 * key. This happens once, when the module is imported. The popup finds its controller by name and
 * asks it whether rewards are due.
 */
import { registerPopup } from '#activity/popups/Popup';
import { viewController } from '#framework/classes/decorators';
import { registerClass } from '#framework/classes/registry';
import { Entry } from '#framework/Entry';
import { BaseRankAwardView } from './BaseRankAwardView';
import { BaseRankAwardViewController } from './BaseRankAwardViewController';
import { type Ranking, rankings } from './rankings';

/* Registers the reward windows of all `rankings`, because players can also claim rewards after an event. */

registerRewardPopups();

function registerRewardPopups(): void {
  for (const family of Object.keys(rankings)) registerRewardPopup(family as Ranking);
}

function registerRewardPopup(family: Ranking): void {
  const name = `${family}RankAwardViewController`;
  // Looks up the controller at each call, since its class is registered only below. Without a
  // controller, the popup is not due.
  const rewardWindow = () => Entry.getControllerByName(name, BaseRankAwardViewController);
  viewController(name)(
    class extends BaseRankAwardViewController {
      readonly family = family;
    },
  );
  registerClass(`${family}RankAwardView`)(class extends BaseRankAwardView {});
  registerPopup(rankings[family].awards.popup, {
    isDue: () => rewardWindow()?.canShowView ?? false,
    run: async () => {
      await rewardWindow()?.showRankAwards();
      return true;
    },
  });
}

/**
 * Adds the generated names to the controller types, for example "MainRankAwardViewController" for
 * the key "Main".
 */
type Awards = { readonly [Family in Ranking as `${Family}RankAwardViewController`]: BaseRankAwardViewController };

declare module '#framework/classes/Controllers' {
  interface Controllers extends Awards {}
}
