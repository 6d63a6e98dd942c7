import type { EventPlay } from '#activity/testing/EventPlayContext';
import { playMiniBoard } from '#activity/testing/playMiniBoard';
import { Entry } from '#framework/Entry';

/** Bot: makes and merges dumplings, but does not exchange them, because higher milestones give more energy. */
export const play: EventPlay = () => {
  const rules = Entry.getController('YuanXiaoController');
  if (!rules) throw new Error('YuanXiaoController is missing: its feature is not loaded.');
  playMiniBoard(rules);
  return { dumplings: rules.milestones.madeCount, energyBack: rules.reward };
};
