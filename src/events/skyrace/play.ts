import type { EventPlay } from '#activity/testing/EventPlayContext';
import { Entry } from '#framework/Entry';

/** Bot: claims all rewards, makes wishes and joins the next race. */
export const play: EventPlay = async () => {
  const [rules, notes] = [Entry.getController('SkyController'), Entry.getController('SkyTaskController')];
  if (rules?.hasRankReward()) await rules.requestGetRankReward();
  rules?.claimRainbowReward();
  if (rules?.isPlayable) await rules.gotoNextStage();
  await notes?.refresh();
  for (const task of notes?.dueTasks ?? []) await notes?.commit(task);
  const { wishTask } = notes ?? {};
  if (wishTask && notes?.canReward(wishTask) && (await notes.commit(wishTask))) rules?.wish.settle();
  const { biStage = 1, currentScore = 0 } = rules?.record ?? {};
  return { stage: biStage, points: currentScore };
};
