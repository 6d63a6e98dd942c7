import type { EventPlay } from '#activity/testing/EventPlayContext';
import { Entry } from '#framework/Entry';

/** Bot: claims the rewards of a finished race, and joins the next race if none is running. */
export const play: EventPlay = async () => {
  const rules = Entry.getController('SpaceTravelController');
  if (rules?.hasRankReward()) await rules.requestGetRankReward();
  rules?.getStageRewards();
  if (rules?.isPlayable) await rules.gotoNextStage();
  const { biStage = 1, currentScore = 0 } = rules?.record ?? {};
  return { stage: biStage, points: currentScore };
};
