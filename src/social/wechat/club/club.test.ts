/*
 * Tests how the club's tasks are read, rewarded, hidden and reset, and when the popup changes to
 * once a week. The platform's data call, the login and the server are mocks, so the encrypted text
 * has no meaning and mockResponses alone decides what comes out of it. Before each test, a new
 * stage is built with two tasks and a player in an admitted group. The popup test needs only
 * ClubPopupFrequency and moves the clock from day to day.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { GamecircleTasksModel, PropsModel } from '#config/generated/models';
import { PlayerManager } from '#data/PlayerManager';
import { fillSaveTables, fillTable } from '#data/testing/testTables';
import { CLICK } from '#engine/components/Button';
import { instantiate } from '#engine/prefab/instantiate';
import { AssetsManager } from '#framework/assets/AssetsManager';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { Entry } from '#framework/Entry';
import { PrefUtils } from '#framework/host/PrefUtils';
import { TickManager } from '#framework/time/TickManager';
import type { BaseView } from '#framework/views/BaseView';
import { Stage } from '#hosts/headless/Stage';
import { WXPlatform } from '#hosts/mini/wechat/WXPlatform';
import { NetworkManager } from '#net/NetworkManager';
import { PlatformManager } from '#platform/PlatformManager';
import { EnErrorCode } from '#schema/apiMsg';
import { CircleTaskController } from './CircleTaskController';
import { CircleTaskItem } from './CircleTaskItem';
import { ClubPopupFrequency } from './ClubPopupFrequency';

const FOLDER = 'remote/-views/invite/prefab';
const DAY = 86_400;
/**
 * Date.UTC counts months from 0 and returns milliseconds. The division gives seconds, the unit of
 * DAY.
 */
const NOON = Date.UTC(2027, 1, 27, 4) / 1000;
const getGameClubData = vi.fn(async () => ({ encryptedData: 'sealed' }));
const login = vi.fn(async () => undefined);
let stage: Stage;
let club: CircleTaskController;

beforeEach(() => {
  stage = new Stage();
  fillSaveTables();
  fillTable(GamecircleTasksModel, [
    { id: 'join', TaskType: 1, OrderNum: 1, RefreshType: 0 },
    { id: 'like', TaskType: 4, OrderNum: 3, RefreshType: 1, Reward: 'bundle' },
  ]);
  TickManager.syncTimestamp(NOON);
  stage.entry.addManager(PlayerManager);
  // The preferences are cached outside the stage, so entries from an earlier test would otherwise
  // remain.
  PrefUtils.prefCache.clear();
  const platform = new WXPlatform({ getGameClubData: () => undefined });
  platform.getGameClubData = getGameClubData;
  PlatformManager.instance.platform = platform;
  vi.spyOn(Entry, 'getController').mockImplementation(
    (name: unknown) => (name === 'AuthorizeViewController' ? { login } : undefined) as never,
  );
  // Both mocks live as long as the module, so their call counts would add up across tests.
  getGameClubData.mockClear();
  login.mockClear();
  club = stage.controller(CircleTaskController);
  // One of the default admitted groups; without it canShowView could return false and no data
  // would be requested.
  if (club.cricleTaskData) club.cricleTaskData.groupId = '1';
});

/** Sets the responses of the server: a number is an error code, a string is the decrypted data. */
function mockResponses(...answers: readonly (string | number)[]): void {
  let turn = 0;
  vi.spyOn(NetworkManager.session, 'POST').mockImplementation(() => {
    // The last answer repeats once the list is used up, so a single error code is enough to make
    // all five attempts fail.
    const told = answers[Math.min(turn++, answers.length - 1)] ?? 0;
    const response = {
      errorCode: typeof told === 'number' ? told : 0,
      takeResponsePart: () => ({ isSuccess: true, content: { data: told } }),
    };
    const sendAsync = () =>
      typeof told === 'number' ? Promise.reject(new Error('refused')) : Promise.resolve({ response });
    return { response, sendAsync } as never;
  });
}

/**
 * One of the errors after which decrypt returns undefined, so that the controller logs in again
 * and retries.
 */
const OLD = EnErrorCode.CODE_INVALID_WX_SESSION_KEY;
/**
 * The first value is truncated from 5.7 to 5. The second entry has no type and therefore counts as
 * JoinTime; its text "9" becomes 9, which getDataValue limits to 1.
 */
const DATA = JSON.stringify({ dataList: [{ dataType: { type: 4 }, value: 5.7 }, { value: '9' }] });

// The numbers are the expected reads from the platform. Text that isn't JSON leads to a new login
// just like an outdated one, hence three reads in the second case. An error outside the list of
// outdated logins is thrown at once, hence one read in the last.
test.each([
  ['at the first attempt', [DATA], 1, true],
  ['after new logins', [OLD, 'no JSON', DATA], 3, true],
  ['never, even though each login succeeds', [OLD], 5, false],
  ["never, because the server can't decrypt it", [EnErrorCode.CODE_INVALID_PARAM], 1, false],
])('reads the data of the game club %s', async (_when, answers, reads, isRead) => {
  mockResponses(...answers);
  const values = await club.getGameClubData().catch(() => undefined);
  expect([getGameClubData.mock.calls.length, values !== undefined]).toEqual([reads, isRead]);
  // After a failure the controller still has no values, so each type reads as 0.
  expect(club.getDataValue(club.getCircleDataByType(4))).toBe(isRead ? 5 : 0);
  expect(club.getDataValue(club.getCircleDataByType(1))).toBe(isRead ? 1 : 0);
});

test('grants the reward of a completed task once', async () => {
  fillTable(PropsModel, [{ id: 'bundle', itemtype1: 1, item1: '2', itemnum1: 10 }]);
  const prefab = await stage.entry.getManager(AssetsManager)?.loadPrefabAsync(`${FOLDER}/circle_task_item`);
  const row = GamecircleTasksModel.getModelById('like');
  if (!prefab || !row) return expect.fail('No task');
  const windows: boolean[] = [];
  const page = { addChildView: () => undefined } as unknown as BaseView;
  const item = new CircleTaskItem(page, club, row, (isOpen) => windows.push(isOpen), instantiate(prefab));
  const diamonds = () => PlayerManager.instance?.userResData.getResourceByType(ResourceType.Diamond) ?? 0;
  const before = diamonds();
  const tap = () => item.getNodeWithName('reward_btn')?.emit(CLICK);
  // No data has been read yet, so the progress is 0 of 3 and the tap grants nothing.
  tap();
  expect([diamonds() - before, club.isRewarded('like')]).toEqual([0, false]);
  mockResponses(DATA);
  await club.getGameClubData();
  // The second tap finds the task already rewarded, so there are 10 diamonds rather than 20, and
  // the window opens and closes once.
  for (let i = 0; i < 2; i++) tap();
  expect([diamonds() - before, club.isRewarded('like'), windows]).toEqual([10, true, [true, false]]);
});

test('hides the tasks from players of other groups, and requests no data from the platform', async () => {
  if (club.cricleTaskData) club.cricleTaskData.groupId = '5';
  expect([club.canShowView(), club.getHasUnFinishTask(), await club.getGameClubData()]).toEqual([false, false, []]);
  expect(getGameClubData).not.toHaveBeenCalled();
});

test('resets daily tasks the next day, and hides completed tasks that can be done only once', () => {
  club.finishTask('join');
  club.finishTask('like');
  expect(club.getHasUnFinishTask()).toBe(false);
  club.clearTasksOneDay();
  expect(club.getShowModels().map(({ id }) => id)).toEqual(['like']);
  // The completed one-time task stays in the save with notShowAgain, so it is hidden but still
  // counts as rewarded. The daily task is removed from the list and can be done again.
  expect([club.isRewarded('join'), club.isRewarded('like')]).toEqual([true, false]);
});

test('changes to once a week on the fourth day if the player has ignored two days in a row, and counts again after a missed day', () => {
  const weekly = (...logins: readonly (readonly [day: number, hasTask: boolean])[]) => {
    PrefUtils.prefCache.clear();
    PrefUtils.clearData('com.game.club.cache');
    for (const [day, hasTask] of logins) {
      TickManager.syncTimestamp(NOON + day * DAY);
      // A new instance for each login reads the cache back from the preferences, as after a
      // restart of the game.
      new ClubPopupFrequency().countLogin(hasTask);
    }
    return new ClubPopupFrequency().cache.weeklyShow;
  };
  // The first login only sets the date, because the last login was at 0. Days 1 and 2 raise the
  // count to 1 and 2, and day 3 finds 2 and switches to weekly, although a task was completed.
  expect(weekly([0, false], [1, false], [2, false], [3, true])).toBe(true);
  // The gap of two days resets the count to 0 on day 3, so day 4 only reaches 1.
  expect(weekly([0, false], [1, false], [3, false], [4, false])).toBe(false);
  // The completed task on day 2 resets the count, so day 3 only reaches 1.
  expect(weekly([0, false], [1, false], [2, true], [3, false])).toBe(false);
});
