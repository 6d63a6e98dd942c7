import type { EventPlay } from '#activity/testing/EventPlayContext';
import { mergeShown } from '#board/boardMoments';
import { Entry } from '#framework/Entry';

/** Joins the event, ends a complete round, claims the rewards of new titles and searches for the next opponent. */
function playRound(): void {
  const rules = Entry.getController('FansWarController');
  if (!rules?.isPlayable) return;
  rules.join();
  rules.settleRound();
  while (rules.dueTitle) rules.grantTitleReward();
  rules.beginMatch();
}
mergeShown.attach('fansWarBot', playRound);

export const play: EventPlay = () => {
  playRound();
  const {
    accumScore = 0,
    accumRounds = 0,
    winRounds = 0,
    rewardLevel = 0,
  } = Entry.getController('FansWarController')?.record ?? {};
  return { fans: accumScore, rounds: accumRounds, won: winRounds, title: rewardLevel };
};
