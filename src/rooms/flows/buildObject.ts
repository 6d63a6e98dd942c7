import { startGuide } from '#common/guides';
import { VipsceneModel } from '#config/generated/models';
import { PlayerManager } from '#data/PlayerManager';
import { Entry } from '#framework/Entry';
import { GameModule } from '#framework/GameEnum';
import { Logger } from '#framework/Logger';
import { ResourceType } from '#framework/ResourceDefine';
import { TimerManager } from '#framework/TimerManager';
import { trackEvent } from '#framework/trackEvent';
import { blockInput } from '#framework/views/blockInput';
import { loverEvent } from '../config/loverEvent';
import { RoomConfigController } from '../config/RoomConfigController';
import { BuildType, buildTypeOf, type RoomObjectModel } from '../config/RoomDefines';
import { SceneHelper } from '../config/SceneHelper';
import type { RoomViewController } from '../RoomViewController';
import { celebrateLastRoom, prefetchCompletion } from './completeRoom';
import { saveBuild } from './saveBuild';
import { showBuild, showWork } from './showBuild';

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
      const { sideEffect } = order;
      levelUp = await blockInput(() => showBuild(rooms, { row, sideEffect, work: () => show(rooms, row) }));
    });
  } finally {
    finishBuild(rooms, levelUp);
  }
}

/** The only step that changes the save: nothing in it waits. */
export function commitBuild(rooms: RoomViewController, row: RoomObjectModel, rewardId: string | undefined): boolean {
  return saveBuild(row, rewardId, () => {
    if (!rooms.unlockRoomObject(row.id)) return false;
    SceneHelper.setRoomUnlock(rooms.roomId);
    return true;
  });
}

/** What the player held before the build tells whether the event's prices are right. */
function trackEventBuild(row: RoomObjectModel): void {
  if (!(row instanceof VipsceneModel) || !loverEvent()?.isActivityOpenRoom(String(row.belongArea))) return;
  const left = PlayerManager.instance?.userData.resData.getResourceByType(ResourceType.Lover_star) ?? 0;
  trackEvent('valentine_page_build', { valentine_build_id: row.id, owned_resources: left + row.unlockspecialnum });
}

async function show(rooms: RoomViewController, row: RoomObjectModel): Promise<void> {
  trackEventBuild(row);
  const type = buildTypeOf(row);
  const talk = row instanceof VipsceneModel ? row.buildtalk : '';
  if (type === BuildType.DIALOG && talk) {
    await rooms.showDialog(talk);
    return;
  }
  const isCloseUp = type === BuildType.PUZZLE;
  if (isCloseUp) await rooms.focusWithObjectId(row.id);
  try {
    await showWork(rooms, GameModule.Main, row);
  } finally {
    if (isCloseUp) await rooms.defocus(0.4);
  }
  await rooms.playSingleBuildObjectCompelteAnimation(row.id);
  await rooms.showDialog(talk);
}

/** A finished room leads to the next one; otherwise the game's buttons come back. Then guides and offers have their turn. */
function finishBuild(rooms: RoomViewController, levelUp: boolean): void {
  if (rooms.isRoomObjectAllBuilt) {
    const goOn = rooms.hasNextRoom() ? rooms.tryGotoNextRoom() : celebrateLastRoom(rooms);
    goOn
      .catch((error: unknown) => {
        Logger.info('The room stays as it is.', error);
        rooms.resetGameUI();
      })
      .then(() => levelUp && openLevelUpWindows());
    return;
  }
  void prefetchCompletion(rooms);
  rooms.resetGameUI();
  Entry.getManager(TimerManager)?.delayCall(0.5, () => {
    const guided = startGuide('checkMainBuildRoomGuide');
    if (!guided && levelUp) openLevelUpWindows();
  });
}

/** Nobody could hear of it while the room was busy. */
const openLevelUpWindows = (): void => Entry.getStatic('ViewAutoPopupFlow')?.executeLevelUpProcess();
