import { Entry } from '#framework/Entry';
import { isNew, level } from '#guide/conditions';
import { registerGuide } from '#guide/registerGuide';
import { registerLocation } from '#guide/registerLocation';
import { registerStep } from '#guide/registerStep';
import { rectAround } from '#guide/TutorialParams';

/* The guides of the league: to its tab, and on its page. */

const MIN_LEVEL = 16;
const tip = () => Entry.getController('TabRankTipViewController');
const page = () => Entry.getController('TabRankViewController')?.getView();

registerGuide('ClickRankTabChecker', '220181', (name) => isNew(name) && level() >= MIN_LEVEL);
registerGuide('TabRankRuleChecker', '220182', (name) => {
  // Prizes come first; and who has read the tip before goes on with what comes after it.
  if (!isNew(name) || !page()?.isActive() || Entry.getController('TabRankRewardViewController')?.HasUnclaimed)
    return false;
  return tip()?.isFirstShow || '220183';
});
registerLocation('RankWeekGift', () => page()?.getNodeWithName('star_icon'));
/** Under the window with the tip, also on a short screen. */
registerLocation('RankFoot', () => {
  const own = page()?.getNodeWithName('own');
  return own?.activeInHierarchy ? rectAround(own.toWorld({ x: 0, y: -50 }), 2) : undefined;
});
registerStep('CloseRankTip', () => tip()?.finish(), { anywhere: true });
registerStep('OpenWeekRule', () => Entry.getController('TabRankRuleViewController')?.showView());
