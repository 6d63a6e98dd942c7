import type { EventPlay } from '#activity/testing/EventPlayContext';
import { playMiniBoard } from '#activity/testing/playMiniBoard';
import { Entry } from '#framework/Entry';

/** Makes dumplings of all dough, and waits with the exchange: higher rungs pay better. */
export const play: EventPlay = () => {
  const rules = Entry.getController('YuanXiaoController');
  if (!rules) throw new Error('There is no dumpling kitchen.');
  playMiniBoard(rules);
  return { dumplings: rules.milestones.made, energyBack: rules.reward };
};
