import { startGuide } from '#common/guides';
import { VipsceneModel } from '#config/generated/models';
import { PlayerManager } from '#data/PlayerManager';
import { GameModule } from '#framework/constants/GameEnum';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { Entry } from '#framework/Entry';
import { trackEvent } from '#framework/hooks/trackEvent';
import { Logger } from '#framework/host/Logger';
import { TimerManager } from '#framework/time/TimerManager';
import { blockInput } from '#framework/views/blockInput';
import { loverEvent } from '../config/loverEvent';
import { RoomConfigController } from '../config/RoomConfigController';
import { BuildType, buildTypeOf, type RoomObjectModel } from '../config/RoomDefines';
import { SceneHelper } from '../config/SceneHelper';
import type { RoomViewController } from '../RoomViewController';
import { celebrateLastRoom, prefetchCompletion } from './completeRoom';
import { saveBuild } from './saveBuild';
import { playBuildAnimation, showBuild } from './showBuild';

export interface BuildRequest {
  readonly objectId: string;
  /** Id of the progress reward that the room gives with this build. */
  readonly rewardId: string | undefined;
  /** Animations that the caller has started, for example of the stars that the player pays. */
  readonly sideEffect: Promise<unknown> | undefined;
}

/**
 * Builds a piece of furniture: saves it in one synchronous step, then shows it. If an animation fails, the furniture
 * stays built.
 */
export async function buildObject(roomPage: RoomViewController, request: BuildRequest): Promise<void> {
  const row = RoomConfigController.roomObjectModelWithObjectId(GameModule.Main, request.objectId);
  if (!row) return;
  let levelUp = false;
  try {
    await roomPage.markBusyDuring(async () => {
      if (!(await roomPage.checkTakeRaffleTicket(row.id, request.rewardId))) return;
      if (!commitBuild(roomPage, row, request.rewardId)) return;
      const { sideEffect } = request;
      levelUp = await blockInput(() =>
        showBuild(roomPage, { row, sideEffect, playAnimation: () => show(roomPage, row) }),
      );
    });
  } finally {
    finishBuild(roomPage, levelUp);
  }
}

/** Saves the build. This is synchronous, so that no save contains only a part of it. */
export function commitBuild(roomPage: RoomViewController, row: RoomObjectModel, rewardId: string | undefined): boolean {
  return saveBuild(row, rewardId, () => {
    if (!roomPage.unlockRoomObject(row.id)) return false;
    SceneHelper.setRoomUnlock(roomPage.roomId);
    return true;
  });
}

/** Reports a build that is paid with hearts, and how many hearts the player had before. */
function trackEventBuild(row: RoomObjectModel): void {
  if (!(row instanceof VipsceneModel) || !loverEvent()?.isActivityOpenRoom(String(row.belongArea))) return;
  const left = PlayerManager.instance?.userData.resData.getResourceByType(ResourceType.Lover_star) ?? 0;
  trackEvent('valentine_page_build', { valentine_build_id: row.id, owned_resources: left + row.unlockspecialnum });
}

async function show(roomPage: RoomViewController, row: RoomObjectModel): Promise<void> {
  trackEventBuild(row);
  const type = buildTypeOf(row);
  const talk = row instanceof VipsceneModel ? row.buildtalk : '';
  if (type === BuildType.DIALOG && talk) {
    await roomPage.showDialog(talk);
    return;
  }
  const isCloseUp = type === BuildType.PUZZLE;
  if (isCloseUp) await roomPage.getView()?.focusWithObjectId(row.id);
  try {
    await playBuildAnimation(roomPage, GameModule.Main, row);
  } finally {
    if (isCloseUp) await roomPage.defocus(0.4);
  }
  await roomPage.playSingleBuildObjectCompelteAnimation(row.id);
  await roomPage.showDialog(talk);
}

/**
 * If the room is finished, goes to the next room, or celebrates if this was the last one. Otherwise shows the game's
 * buttons again, and starts a tutorial if one is due. After a new level, opens the automatic windows, unless a tutorial
 * has started.
 */
function finishBuild(roomPage: RoomViewController, levelUp: boolean): void {
  if (roomPage.isRoomObjectAllBuilt) {
    const nextStep = roomPage.hasNextRoom() ? roomPage.tryGotoNextRoom() : celebrateLastRoom(roomPage);
    nextStep
      .catch((error: unknown) => {
        Logger.info('The change to the next room failed. The player stays in the current room.', error);
        roomPage.resetGameUI();
      })
      .then(() => levelUp && openLevelUpWindows());
    return;
  }
  void prefetchCompletion(roomPage);
  roomPage.resetGameUI();
  Entry.getManager(TimerManager)?.delayCall(0.5, () => {
    const guided = startGuide('checkMainBuildRoomGuide');
    if (!guided && levelUp) openLevelUpWindows();
  });
}

/** Opens the automatic windows that follow a new level. They could not open during the build. */
const openLevelUpWindows = (): void => Entry.getStatic('ViewAutoPopupFlow')?.executeLevelUpProcess();
