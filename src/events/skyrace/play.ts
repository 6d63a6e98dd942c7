/*
 * Runs one visit to the race event: collects waiting rewards, enters the next stage if the event
 * is playable, hands in the due tasks, makes at most one wish, and reports the stage and points
 * from the record.
 */
import type { EventPlay } from '#activity/testing/EventPlayContext';
import { PlayerManager } from '#data/PlayerManager';
import { Entry } from '#framework/Entry';

/** Bot: claims all rewards, makes wishes and joins the next race. */
export const play: EventPlay = async () => {
  const [rules, notebook] = [Entry.getController('SkyController'), Entry.getController('SkyTaskController')];
  if (rules?.hasRankReward()) await rules.requestGetRankReward();
  rules?.claimRainbowReward();
  if (rules?.isPlayable) await rules.gotoNextStage();
  await notebook?.refresh();
  for (const task of notebook?.dueTasks ?? []) await notebook?.commit(task);
  const { wishTask } = notebook ?? {};
  if (wishTask && notebook?.canReward(wishTask) && (await notebook.commit(wishTask))) {
    rules?.wish.choose(0);
    // The wish ends only after a successful upload, so the save with the chosen star goes out
    // first.
    if (await PlayerManager.upload()) rules?.wish.end();
  }
  const { biStage = 1, currentScore = 0 } = rules?.record ?? {};
  return { stage: biStage, points: currentScore };
};
