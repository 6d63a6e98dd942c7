/*
 * Defines what a button of the test panel is and supplies the general ones: resources, rooms,
 * clock, items, account and connection. The panel calls `run` with a world position and the
 * entered text, and small helpers change the player's data or call a manager. Buttons of events
 * carry no code of their own, since `ofEvent` sends the press to `runTestAction` under the same
 * key. The other lists of buttons build on this type and on `ofEvent`.
 */
import { itemConfigForId } from '#board/items/itemRows';
import { BoardFuncHelper } from '#board/registry/BoardFuncHelper';
import { createReward } from '#common/rewards/bundles';
import { playAddItemAnimation } from '#common/rewards/itemTargets';
import { GetType } from '#data/enums/GetType';
import { PlayerManager } from '#data/PlayerManager';
import { Statistics } from '#engine/components/Statistics';
import type { Point } from '#engine/math';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { Entry } from '#framework/Entry';
import { Logger } from '#framework/host/Logger';
import { PrefUtils } from '#framework/host/PrefUtils';
import { ports } from '#framework/host/ports';
import { TickManager } from '#framework/time/TickManager';
import { GameUtils } from '#framework/utils/GameUtils';
import { Socket } from '#net/Socket';
import { RoomInfoProvider } from '#rooms/config/RoomInfoProvider';
import { EnRewardType } from '#schema/pb';
import { runTestAction } from './testActions';

/** One button of the test panel. `key` is also its name in analytics. */
export interface TestFunction {
  readonly key: string;
  readonly name: string;
  /** Text in the empty input field. If it is set, the tester must enter a text before `run` is called. */
  readonly placeholder?: string;
  /**
   * The panel leaves out hidden functions, though they stay in their list.
   */
  readonly isHidden?: true;
  /** `from` is the world position where reward animations start. */
  run(from: Point, text: string): void;
}

/** Returns a button for an event. The event sets what the button does, with `registerTestAction`. */
export const ofEvent = (key: string, name: string): TestFunction => ({
  key,
  name,
  // The action is looked up at each press, so an event may register it after the panel has been
  // built.
  run: (from) => runTestAction(key, from),
});

const resources = () => PlayerManager.instance?.userData.resData;

/**
 * Books the amount as a gift of the test tools, with a price of 0. Does nothing while there is no
 * player data.
 */
export const add = (type: ResourceType, amount: number, startWorldPoint: Point): void =>
  resources()?.addResource(type, amount, { getType: GetType.GM, price: 0, startWorldPoint });

/**
 * Without an id, the controller gets undefined and picks the room itself. A failure is logged here
 * because `run` returns nothing that a caller could wait for.
 */
function goToRoom(id?: string): void {
  Entry.getController('RoomViewController')
    ?.gm_GotoNextRoom(id)
    .catch((error: unknown) => Logger.error('The room could not be changed.', error));
}

function reset(): void {
  PrefUtils.clearAll();
  PlayerManager.instance?.resetData();
  Logger.info('重置数据成功');
}

/**
 * Sets the game's clock. The text contains year, month, day, hour and minute in the device's time zone, such as
 * "2022.9.13.16.53".
 */
function setTime(text: string): void {
  const parts = text.split('.').map(Number);
  const [year = 0, month = 0, day = 0, hour = 0, minute = 0] = parts;
  // Fewer than five parts, or a part that is not a number, leave the clock unchanged. Further
  // parts after the minute are ignored.
  if (parts.length < 5 || parts.some(Number.isNaN)) return;
  // Months count from 0 in `Date`, so the 9 of "2022.9.13.16.53" becomes 8. The milliseconds are
  // divided by 1000 because the clock takes whole seconds.
  TickManager.syncLocalTime(Math.floor(new Date(year, month - 1, day, hour, minute).getTime() / 1000));
}

function giveItem(itemId: string, from: Point): void {
  // An id without a configuration is dropped here, before it can get into the save.
  if (!itemConfigForId(itemId)) return;
  // Stores the 100 items among the unclaimed ones. The animation afterwards shows the same id and
  // amount.
  PlayerManager.instance?.userData.unclaimedData.addItem(itemId, GetType.None, 100);
  playAddItemAnimation(createReward(EnRewardType.REWARD_TYPE_MERGE_ITEM, itemId, 100), from);
}

/** Deletes the account on the test server and the data on this device. */
function deleteAccount(): void {
  if (!ports.testServer) {
    Logger.warn('Accounts can only be deleted in builds with a test server.');
    return;
  }
  const uid = PlayerManager.instance?.userData.playerData.userId ?? '';
  // The local data is cleared in the callback, when the request has ended. The user id is read
  // before that and encoded for the address.
  GameUtils.httpRequest(`${ports.testServer}/ormel/delAccount?uid=${encodeURIComponent(uid)}`, '', (ok, text) => {
    Logger.info('httpRequest', ok, text);
    PrefUtils.clearAll();
  });
}

/**
 * The panel shows the buttons in this order, ahead of those from the other lists.
 */
export const TEST_FUNCTIONS: readonly TestFunction[] = [
  { key: 'AddCoin', name: '过关', run: () => goToRoom() },
  { key: 'AddDiamond', name: '1000钻石', run: (from) => add(ResourceType.Diamond, 10000, from) },
  { key: 'AddPower', name: '200体力', run: (from) => add(BoardFuncHelper.powerType, 200, from) },
  {
    key: 'AddStar',
    name: '1000星星',
    // The type of star depends on the current game module, so it is determined at each press.
    run: (from) => add(RoomInfoProvider.getBuildStar(RoomInfoProvider.currentGameModule), 10000, from),
  },
  { key: 'AddCupStar', name: '1000挑战星', isHidden: true, run: (from) => add(ResourceType.CupStar, 10000, from) },
  { key: 'AddExp', name: '50经验', run: (from) => add(ResourceType.Exp, 50, from) },
  {
    key: 'MinusPower',
    name: '扣除体力',
    run: () => {
      const held = resources()?.getResourceByType(BoardFuncHelper.powerType) ?? 0;
      // Leaves exactly 1: with 57 held, 56 are taken away. With 1 or less, nothing happens, so the
      // amount removed is at least positive.
      if (held > 1) resources()?.minusResource(BoardFuncHelper.powerType, held - 1);
    },
  },
  { key: 'ResetData', name: '重置数据', run: reset },
  { key: 'GetProp', name: '获得物品', placeholder: '请输入道具id', run: (from, itemId) => giveItem(itemId, from) },
  { key: 'SetTime', name: '设置时间', placeholder: '2022.9.13.16.53', run: (_from, text) => setTime(text) },
  { key: 'AddNiudan', name: '跳关', placeholder: '请输入房间 id', run: (_from, roomId) => goToRoom(roomId) },
  {
    key: 'ShowFPS',
    name: 'FPS',
    run: () => {
      Statistics.isVisible = !Statistics.isVisible;
    },
  },
  { key: 'DeleteDevAccount', name: '删除 Dev 账号', run: deleteAccount },
  { key: 'QuitRoom', name: '退出长连接房间', run: () => void Socket.session?.close(true) },
];
