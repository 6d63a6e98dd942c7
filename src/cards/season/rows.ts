import { registerEntrance } from '#activity/entrances/Entrance';
import { type RulePageController, registerRulePage } from '#activity/kit/rulePage';
import { RedDotType } from '#common/redDots/RedDotType';
import { Entry } from '#framework/Entry';
import { ClientActivityType, ClientButtonType } from '#framework/GameEnum';
import { isNew } from '#guide/conditions';
import { registerGuide } from '#guide/registerGuide';
import { registerLocation } from '#guide/registerLocation';
import { registerPass } from '#pass/registerPass';
import { SDKManager } from '#platform/SDKManager';
import { CardBattlepassView } from './CardBattlepassView';
import { CardSeasonPass } from './CardSeasonPass';
import { passRulesSeen } from './passRulesSeen';

/* Where the season's pass and the booklet take part in the game. */

const pass = () => Entry.getController('CardBattlepassViewController');
const booklet = () => {
  const controller = Entry.getController('CardIntroViewController');
  return controller?.isViewVisible ? controller.getView() : undefined;
};

registerPass('CardBattlepass', CardSeasonPass, CardBattlepassView);

registerRulePage('CardRuleView', { folder: 'remote/-card/ruleview', seen: passRulesSeen });

registerEntrance(ClientActivityType.CARD_PASS, {
  canShow: () => SDKManager.Pay.hasPay && pass()?.levelOK === true && pass()?.isOnline === true,
  onClick: () => pass()?.showView(),
  redDot: RedDotType.CardBattlePass,
});

registerEntrance(ClientButtonType.CARD_INTRO, {
  canShow: () => true,
  onClick: () => Entry.getController('CardIntroViewController')?.showView(),
});

for (const stem of ['CardIntroNext', 'CardIntroClose']) registerLocation(stem, () => booklet()?.wayOn);
registerGuide('CardIntroNextChecker', '210044', (name) => isNew(name) && booklet()?.isAtEnd === false);
registerGuide('CardIntroCloseChecker', '210045', (name) => isNew(name) && booklet()?.isAtEnd === true);

declare module '#framework/Controllers' {
  interface Controllers {
    CardRuleViewController: RulePageController;
  }
}
