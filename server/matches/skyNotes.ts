/*
 * Reports and grants the tasks of the balloon race. Both requests derive progress from the places
 * in the player's seats and recognize finished claims by the key from `claimOf`, so no separate
 * counter has to be kept. Count and rank tasks give rewards, while a wish takes meteor pieces.
 * `claimTask` makes its checks before `grant`, so a refused request changes nothing.
 */
import { countTaskRaces, type SkyTaskRow, SkyTaskType, skyTaskAt } from '#config/skyTaskAt';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { EnErrorCode } from '#schema/apiMsg';
import { make } from '#schema/codec';
import {
  type NcCommitTaskSky,
  NcCommitTaskSkySchema,
  type NcGetReceivedTasksSky,
  NcGetReceivedTasksSkySchema,
  NsCommitTaskSkySchema,
  NsGetReceivedTasksSkySchema,
  SkyTaskCountSchema,
} from '#schema/pb';
import type { Account } from '../accounts/Account';
import { isGranted } from '../accounts/isGranted';
import { Refusal } from '../Refusal';
import { type HandlerResult, type HandlerRow, handle, type Request } from '../requests/Request';
import { grant } from '../save/grant';
import { readPart } from '../save/readPart';
import { SaveChange } from '../save/SaveChange';
import { runOf } from './MatchRun';

/**
 * Requests for the tasks of the balloon race, such as finishing a number of races. The server counts the finished
 * races.
 */
export const skyNotes: readonly HandlerRow[] = [
  handle(NcGetReceivedTasksSkySchema, showTasks),
  handle(NcCommitTaskSkySchema, claimTask),
];

const PLACES = [1, 2, 3, 4, 5];

/**
 * Key under which a claim is recorded, such as `4601:note:1:3` for type 1 and task 3. With another
 * format, tasks claimed earlier would look unclaimed.
 */
export const claimOf = (run: string, type: number, id: number): string => `${run}:note:${type}:${id}`;

function placesOf(account: Account, run: string): readonly number[] {
  // A seat without a place is a race that is not finished. It is dropped, so places 2, none and 1
  // become [2, 1]. Without a run, the list is empty.
  return runOf(account, run)?.seats.flatMap(({ place }) => place ?? []) ?? [];
}

function showTasks({ account, body: { activityId }, tables }: Request<NcGetReceivedTasksSky>): HandlerResult {
  const places = placesOf(account, activityId);
  const rows = tables.rows('skyTasks');
  // Rank counts are cumulative, since a better place also meets a weaker target: places 1, 3 and 3
  // give [1, 1, 3, 3, 3]. Wishes have no count and appear only through their claimed IDs.
  const counts = {
    [SkyTaskType.WISH]: [],
    [SkyTaskType.COUNT]: [places.length],
    [SkyTaskType.RANK]: PLACES.map((target) => places.filter((place) => place <= target).length),
  };
  const taskCount = [SkyTaskType.WISH, SkyTaskType.COUNT, SkyTaskType.RANK].flatMap((taskType) => {
    const taskIds: number[] = [];
    // Some tasks repeat without end. So after `rows.length`, the loop ends at the first task that is not claimed.
    for (let id = 1; skyTaskAt(rows, taskType, id) || id <= rows.length; id++) {
      // Up to `rows.length`, an unclaimed task does not end the loop, because later ones may have
      // been claimed before it.
      if (isGranted(account, claimOf(activityId, taskType, id))) taskIds.push(id);
      else if (id > rows.length) break;
    }
    // Leaves out the types of tasks in which the player has counted and claimed nothing.
    const countList = counts[taskType];
    return countList.some(Boolean) || taskIds.length
      ? [make(SkyTaskCountSchema, { taskType, countList, taskIds })]
      : [];
  });
  return { parts: [make(NsGetReceivedTasksSkySchema, { taskCount })] };
}

function claimTask({ account, body, tables }: Request<NcCommitTaskSky>): HandlerResult {
  const { activityId, taskId, taskType } = body;
  const task = skyTaskAt(tables.rows('skyTasks'), taskType, taskId);
  const claim = claimOf(activityId, taskType, taskId);
  if (!task || !runOf(account, activityId))
    throw new Refusal(EnErrorCode.CODE_INVALID_PARAM, `${account.uid} has no task ${taskType}:${taskId}`);
  if (isGranted(account, claim)) throw new Refusal(EnErrorCode.CODE_GOT_REWARD, `${claim} was claimed before`);
  const change = new SaveChange(account.save.parts);
  // A wish is only paid for here and adds no reward. For other tasks, the first condition is the
  // number of races needed, or 1 if it is missing.
  if (taskType === SkyTaskType.WISH) payForWish(account, change, task);
  else if (countTaskRaces(task, placesOf(account, activityId)) < (task.condition[0] ?? 1))
    throw new Refusal(EnErrorCode.CODE_INVALID_REWARD, `${claim} is not completed`);
  else for (const reward of tables.bundle(task.rewardId) ?? []) change.addReward(reward);
  // The claim is passed along with the change, so that `isGranted` refuses the same task next
  // time.
  const granted = grant(account, change, claim);
  return { parts: [make(NsCommitTaskSkySchema, { change: granted.change })], account: granted.account };
}

/** Takes the meteor pieces for a wish. The game remembers the wish. See `withWishStar` for its reward. */
function payForWish({ uid, save }: Account, change: SaveChange, task: SkyTaskRow): void {
  if (readPart(save.parts, 'activityData').skyData?.wishPropId)
    throw new Refusal(EnErrorCode.CODE_INVALID_PARAM, `${uid} has an open wish`);
  // Subtracts first and then reads the new balance from the last item, so no other change may come
  // between. With a price of 30, 29 pieces give -1 and are refused, and 70 leave 40.
  change.addResource(ResourceType.MeteorPiece, -(task.condition[0] ?? 0));
  if ((change.items.at(-1)?.amount ?? 0) < 0)
    throw new Refusal(EnErrorCode.CODE_INVALID_REWARD, `${uid} has too few meteor pieces`);
}
