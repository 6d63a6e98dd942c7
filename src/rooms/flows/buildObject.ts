import { startGuide } from '#common/guides';
import { FunctionsUtils } from '#common/rewards/FunctionsUtils';
import { announceUnclaimed } from '#common/rewards/unclaimedChanged';
import { PropsModel, VipsceneModel } from '#config/generated/models';
import { GetType } from '#data/GetType';
import { PlayerManager } from '#data/PlayerManager';
import { atMost } from '#framework/atMost';
import { Entry } from '#framework/Entry';
import { EventManager } from '#framework/EventManager';
import { EventName, GameModule } from '#framework/GameEnum';
import { Logger } from '#framework/Logger';
import { ResourceType } from '#framework/ResourceDefine';
import { TimerManager } from '#framework/TimerManager';
import { trackEvent } from '#framework/trackEvent';
import { blockInput } from '#framework/views/blockInput';
import { loverEvent } from '../config/loverEvent';
import { RoomConfigController } from '../config/RoomConfigController';
import { BuildType, buildTypeOf, type RoomObjectModel } from '../config/RoomDefines';
import { SceneHelper } from '../config/SceneHelper';
import { mainButtons } from '../neighbours';
import type { RoomViewController } from '../RoomViewController';
import { celebrateLastRoom, prepareToPass } from './passRoom';

/** Seconds for what only shows; talks and the level-up wait for the player. */
const PATIENCE = { sideEffect: 8, animation: 20 } as const;

export interface BuildOrder {
  readonly objectId: string;
  /** What the room pays for its progress with this build. */
  readonly rewardId: string | undefined;
  /** What the caller still shows and closes. */
  readonly sideEffect: Promise<unknown> | undefined;
}

/**
 * Builds an object: pays and records it in one step, then shows what has happened. However the showing ends, the object
 * stays the player's and the screen comes back; the first thing that went wrong is thrown at the end.
 */
export async function buildObject(rooms: RoomViewController, order: BuildOrder): Promise<void> {
  const row = RoomConfigController.roomObjectModelWithObjectId(GameModule.Main, order.objectId);
  if (!row) return;
  let levelUp = false;
  try {
    await rooms.busyWhile(async () => {
      if (!(await rooms.checkTakeRaffleTicket(row.id, order.rewardId))) return;
      if (!commitBuild(rooms, row, order.rewardId)) return;
      levelUp = await blockInput(() => show(rooms, row, order.sideEffect));
    });
  } finally {
    conclude(rooms, levelUp);
  }
}

/** The only step that changes the save: nothing in it waits. */
export function commitBuild(rooms: RoomViewController, row: RoomObjectModel, rewardId: string | undefined): boolean {
  const save = PlayerManager.instance?.userData;
  if (!save || !rooms.unlockRoomObject(row.id)) {
    Logger.info(`数据端解锁部件校验失败: ${row.id}`);
    return false;
  }
  try {
    save.resData.addResource(ResourceType.Exp, row.xpreward, {
      getType: GetType.None,
      price: 0,
      isNotShowAnimation: true,
    });
    takeBuildRoomObjectReward(rewardId);
  } catch (error) {
    Logger.error(`Somebody failed to hear of the build of ${row.id}.`, error);
  }
  SceneHelper.setRoomUnlock(rooms.roomId);
  PlayerManager.sync();
  return true;
}

/** A bundle goes to what it holds, an item waits for a place on the board. */
function takeBuildRoomObjectReward(rewardId: string | undefined): void {
  if (!rewardId) return;
  if (PropsModel.getModelById(rewardId)) {
    FunctionsUtils.takePbRewards(FunctionsUtils.convertConfigPropsToPbDatas(rewardId), GetType.BuildRoom);
    return;
  }
  PlayerManager.instance?.userData.unclaimedData.addItem(rewardId, GetType.BuildRoom);
  announceUnclaimed();
}

async function show(
  rooms: RoomViewController,
  row: RoomObjectModel,
  sideEffect: Promise<unknown> | undefined,
): Promise<boolean> {
  const failures: unknown[] = [];
  const step = async (run: () => unknown) => {
    try {
      await run();
    } catch (error) {
      failures.push(error);
    }
  };
  await atMost(PATIENCE.sideEffect, 'What goes with a build', sideEffect).catch((error: unknown) =>
    Logger.info('副作用函数执行失败.', error),
  );
  await step(() => Entry.getManager(EventManager)?.dispatchEvent(EventName.UNLOCK_NEW_ROOM_OBJECT, row.id));
  await step(() => rooms.trackUserBuildRoomInfo(row.id));
  await step(() => trackEventBuild(row));
  await step(() => rooms.cleanGameUI());
  await step(() => showWork(rooms, row));
  await step(() => mainButtons()?.refreshProgressBar());
  await step(() => rooms.playGetExpAnimation(row.xpreward, row.id));
  let levelUp = false;
  await step(async () => {
    levelUp = await rooms.tryShowLevelUpView();
  });
  if (failures.length) throw failures[0];
  return levelUp;
}

/** What the player held before the build tells whether the event's prices are right. */
function trackEventBuild(row: RoomObjectModel): void {
  if (!(row instanceof VipsceneModel) || !loverEvent()?.isActivityOpenRoom(String(row.belongArea))) return;
  const left = PlayerManager.instance?.userData.resData.getResourceByType(ResourceType.Lover_star) ?? 0;
  trackEvent('valentine_page_build', { valentine_build_id: row.id, owned_resources: left + row.unlockspecialnum });
}

async function showWork(rooms: RoomViewController, row: RoomObjectModel): Promise<void> {
  const type = buildTypeOf(row);
  const talk = row instanceof VipsceneModel ? row.buildtalk : '';
  if (type === BuildType.DIALOG && talk) {
    await rooms.showDialog(talk);
    return;
  }
  const closer = type === BuildType.PUZZLE;
  if (closer) await rooms.focusWithObjectId(row.id);
  try {
    const work = rooms.playBuildObjectAnimationWithId(GameModule.Main, row.id);
    await atMost(PATIENCE.animation, `The build of ${row.id}`, work);
  } finally {
    if (closer) await rooms.defocus(0.4);
  }
  await rooms.playSingleBuildObjectCompelteAnimation(row.id);
  await rooms.showDialog(talk);
}

/** A finished room leads to the next one; otherwise the game's buttons come back, then guides and offers. */
function conclude(rooms: RoomViewController, levelUp: boolean): void {
  if (rooms.isRoomObjectAllBuilt) {
    const goOn = rooms.hasNextRoom() ? rooms.tryGotoNextRoom() : celebrateLastRoom(rooms);
    goOn.catch((error: unknown) => {
      Logger.info('The room stays as it is.', error);
      rooms.resetGameUI();
    });
    return;
  }
  void prepareToPass(rooms);
  rooms.resetGameUI();
  Entry.getManager(TimerManager)?.delayCall(0.5, () => {
    const guided = startGuide('checkMainBuildRoomGuide');
    if (!guided && levelUp) Entry.getStatic('ViewAutoPopupFlow')?.executeLevelUpProcess();
  });
}
