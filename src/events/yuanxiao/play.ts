import type { Play } from '#activity/testing/EventRun';
import { playMiniBoard } from '#activity/testing/playMiniBoard';
import { YXBoardSize } from '#board/grid/BoardSizes';
import { Entry } from '#framework/Entry';
import { FINISHED, FRESH } from './YuanXiaoController';

/** Makes dumplings of all dough, and waits with the exchange: higher rungs pay better. */
export const play: Play = () => {
  const rules = Entry.getController('YuanXiaoController');
  const data = rules?.record?.board;
  if (!rules || !data) throw new Error('There is no dumpling kitchen.');
  playMiniBoard({
    data,
    size: YXBoardSize,
    top: FINISHED,
    onTop: (grid) => rules.handIn(grid),
    next: () => (rules.spendDough() ? FRESH : undefined),
  });
  return { dumplings: rules.ladder.made, energyBack: rules.reward };
};
