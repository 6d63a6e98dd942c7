import { postponeCounters } from '#common/rewards/postponeCounters';
import { waitAtMost } from '#framework/async/waitAtMost';
import { EventName, type GameModule } from '#framework/constants/GameEnum';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { Entry } from '#framework/Entry';
import { EventManager } from '#framework/hooks/EventManager';
import { Logger } from '#framework/host/Logger';
import type { BaseRoomViewController } from '../BaseRoomViewController';
import type { RoomObjectModel } from '../config/RoomDefines';
import { mainButtons } from '../otherControllers';

/**
 * Maximum duration of animations. There is no limit for talks and the level-up window, because the player closes them.
 */
const TIMEOUT_SECONDS = { sideEffect: 8, animation: 20 } as const;

interface Build {
  readonly row: RoomObjectModel;
  /** Animations that the caller has started, for example of the stars that the player pays. */
  readonly sideEffect: Promise<unknown> | undefined;
  /** Shows the build, usually with `playBuildAnimation`. */
  readonly playAnimation: () => Promise<unknown>;
}

/**
 * Shows a build that is already saved. Returns true if the player has reached a new level. If one step fails, the
 * others still follow.
 */
export async function showBuild(
  roomPage: BaseRoomViewController,
  { row, sideEffect, playAnimation }: Build,
): Promise<boolean> {
  const failures: unknown[] = [];
  const step = async (run: () => unknown) => {
    try {
      await run();
    } catch (error) {
      failures.push(error);
    }
  };
  const countExperience = postponeCounters([ResourceType.Exp]);
  await waitAtMost(TIMEOUT_SECONDS.sideEffect, 'The animation of the price and the rewards', sideEffect).catch(
    (error: unknown) => Logger.info('副作用函数执行失败.', error),
  );
  await step(() => Entry.getManager(EventManager)?.dispatchEvent(EventName.UNLOCK_NEW_ROOM_OBJECT, row.id));
  await step(() => roomPage.trackUserBuildRoomInfo(row.id));
  await step(() => roomPage.cleanGameUI());
  await step(playAnimation);
  await step(() => mainButtons()?.refreshProgressBar());
  await step(() => roomPage.playGetExpAnimation(row.xpreward, row.id));
  countExperience();
  let levelUp = false;
  await step(async () => {
    levelUp = await roomPage.tryShowLevelUpView();
  });
  if (failures.length) throw failures[0];
  return levelUp;
}

/** Plays the build animation of the furniture. */
export const playBuildAnimation = (
  roomPage: BaseRoomViewController,
  module: GameModule,
  { id }: RoomObjectModel,
): Promise<unknown> =>
  waitAtMost(TIMEOUT_SECONDS.animation, `The build of ${id}`, roomPage.playBuildObjectAnimationWithId(module, id));

declare module '#framework/hooks/EventPayloads' {
  interface EventPayloads {
    [EventName.UNLOCK_NEW_ROOM_OBJECT]: string;
  }
}
