import { Entry } from '#framework/Entry';
import { isNew, level } from '#guide/conditions';
import { registerGuide } from '#guide/registerGuide';
import { registerLocation } from '#guide/registerLocation';
import { registerStep } from '#guide/registerStep';
import { rectAround } from '#guide/TutorialParams';

/* This file registers the two tutorials of the league: one leads to its tab, the other explains its page. */

const MIN_LEVEL = 16;
const tip = () => Entry.getController('TabRankTipViewController');
const page = () => Entry.getController('TabRankViewController')?.getView();

registerGuide('ClickRankTabChecker', '220181', (name) => isNew(name) && level() >= MIN_LEVEL);
registerGuide('TabRankRuleChecker', '220182', (name) => {
  // The tutorial does not start while the player has unclaimed rewards, because these are shown first. If the player
  // has already read the explanation of the league, the tutorial skips that step.
  if (!isNew(name) || !page()?.isActive() || Entry.getController('TabRankRewardViewController')?.HasUnclaimed)
    return false;
  return tip()?.isFirstShow || '220183';
});
registerLocation('RankWeekGift', () => page()?.getNodeWithName('star_icon'));
/** A small area at the bottom of the page, below the window that explains the league. */
registerLocation('RankFoot', () => {
  const own = page()?.getNodeWithName('own');
  return own?.activeInHierarchy ? rectAround(own.toWorld({ x: 0, y: -50 }), 2) : undefined;
});
registerStep('CloseRankTip', () => tip()?.finish(), { acceptsAnyTouch: true });
registerStep('OpenWeekRule', () => Entry.getController('TabRankRuleViewController')?.showView());
