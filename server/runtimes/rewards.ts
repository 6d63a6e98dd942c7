import { dayNumber } from '#framework/time/GameDate';
import { WxGameClubType } from '#platform/PlatformEnum';
import { EnErrorCode } from '#schema/apiMsg';
import { make } from '#schema/codec';
import {
  type NcPlatformReward,
  NcPlatformRewardSchema,
  NsPlatformRewardSchema,
  OnceCircleTaskSchema,
  UserCircleTasksDataSchema,
  type UserPlayerData,
  UserPlayerDataSchema,
  UserSubscribeDataSchema,
} from '#schema/pb';
import { clubReward, PLATFORM_REWARDS, type PlatformReward } from '#social/platformRewards';
import { DOUYIN_REMINDERS, REMINDERS, type ReminderKind, WECHAT_REMINDERS } from '#social/reminders/kinds';
import { Refusal } from '../Refusal';
import { type HandlerResult, handle, type Request } from '../requests/Request';
import { isGranted } from '../save/applyUpload';
import { grant } from '../save/grant';
import { readPart } from '../save/readPart';
import { Part, SaveChange } from '../save/SaveChange';

export const platformRewards = [handle(NcPlatformRewardSchema, claimReward)];

interface Claim {
  readonly bundle: string;
  /** Key of the claim. A reward is granted only once for each key. */
  readonly name: string;
  readonly isDue: boolean;
  readonly wasGranted: boolean;
}

type RewardCheck = (request: Request<NcPlatformReward>, change: SaveChange) => Claim;

/** Functions that check if the player can claim a reward. Tasks of the game club use `checkClubTask` instead. */
const rewardChecks: Readonly<Record<PlatformReward, RewardCheck>> = {
  wechatReminders: (_request, change) => checkReminders('wechatReminders', WECHAT_REMINDERS, change),
  douyinReminders: (_request, change) => checkReminders('douyinReminders', DOUYIN_REMINDERS, change),
  douyinSidebar: (request) => checkOutsideAction(request, 'douyinSidebar', ({ getSidebarReward }) => getSidebarReward),
  coupons: (request) => checkOutsideAction(request, 'coupons', ({ newYearGift }) => newYearGift),
  qqDesktop: (request) => checkOutsideAction(request, 'qqDesktop', ({ getAddReward }) => getAddReward),
  qqSign: (request) => checkOutsideAction(request, 'qqSign', ({ addToSigns }) => addToSigns),
  qqMessages: (request) => checkOutsideAction(request, 'qqMessages', ({ addToSubscribtion }) => addToSubscribtion),
  qqShare(request) {
    const today = dayNumber(request.world.clock.now());
    const claim = checkOutsideAction(
      request,
      'qqShare',
      ({ dailyShareTime = 0 }) => dayNumber(dailyShareTime) === today,
    );
    return { ...claim, name: `qqShare:${today}` };
  },
};

function claimReward(request: Request<NcPlatformReward>): HandlerResult {
  const { account, body, tables } = request;
  const check = Object.hasOwn(rewardChecks, body.id) ? rewardChecks[body.id as PlatformReward] : checkClubTask;
  const change = new SaveChange(account.save.parts);
  const { name, bundle, isDue, wasGranted } = check(request, change);
  if (wasGranted || isGranted(account, name))
    throw new Refusal(EnErrorCode.CODE_GOT_REWARD, `${name} was claimed before`);
  const rewards = tables.bundle(bundle);
  if (!isDue || !rewards?.length) throw new Refusal(EnErrorCode.CODE_INVALID_REWARD, `${name} cannot be claimed yet`);
  for (const reward of rewards) change.addReward(reward);
  const granted = grant(account, change, name);
  return { parts: [make(NsPlatformRewardSchema, { change: granted.change })], account: granted.account };
}

/**
 * Checks if the player has agreed to each of these reminders or refused it permanently.
 * Each player gets the reward only once, even on several runtimes.
 */
function checkReminders(reward: PlatformReward, kinds: readonly ReminderKind[], change: SaveChange): Claim {
  const subscriptions = change.open(Part.Subscriptions, UserSubscribeDataSchema);
  const decided = [
    ...subscriptions.subscribeIds,
    ...subscriptions.longTimeSubscribeIds,
    ...subscriptions.alwaysCancelSubscribeIds,
  ];
  const wasGranted = subscriptions.gotSubscribeReward ?? false;
  subscriptions.gotSubscribeReward = true;
  const isDue = kinds.every((kind) => decided.includes(REMINDERS[kind]));
  return { name: 'reminders', bundle: PLATFORM_REWARDS[reward], isDue, wasGranted };
}

/**
 * Checks a reward for an action outside the game, such as adding the game to the desktop. The server cannot check the
 * action. It only checks if the reward was granted before.
 */
function checkOutsideAction(
  { account }: Request<NcPlatformReward>,
  reward: PlatformReward,
  wasGranted: (player: UserPlayerData) => boolean | undefined,
): Claim {
  const player = readPart(account.save.parts, Part.Player, UserPlayerDataSchema);
  return { name: reward, bundle: PLATFORM_REWARDS[reward], isDue: true, wasGranted: wasGranted(player) ?? false };
}

/** Checks a task of the game club with the actions that the runtime reported today. */
function checkClubTask({ account, body, tables, world }: Request<NcPlatformReward>, change: SaveChange): Claim {
  const row = tables.rows('gamecircleTaskss').find(({ id }) => clubReward(id) === body.id);
  if (!row) throw new Refusal(EnErrorCode.CODE_INVALID_PARAM, `unknown reward "${body.id}"`);
  const today = dayNumber(world.clock.now());
  const { day, values } = account.runtime.club;
  const value = (day === today && values[row.TaskType]) || 0;
  const progress = row.TaskType === WxGameClubType.JoinTime ? Math.min(1, value) : value;
  const tasks = change.open(Part.Club, UserCircleTasksDataSchema);
  const wasGranted = tasks.completeTasks.some(({ taskId }) => taskId === row.id);
  tasks.completeTasks.push(make(OnceCircleTaskSchema, { taskId: row.id }));
  const name = row.RefreshType === DAILY ? `${body.id}:${today}` : body.id;
  return { name, bundle: row.Reward, isDue: progress >= row.OrderNum, wasGranted };
}

const DAILY = 1;
