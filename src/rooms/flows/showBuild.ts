import { Entry } from '#framework/Entry';
import { EventManager } from '#framework/EventManager';
import { EventName, type GameModule } from '#framework/GameEnum';
import { Logger } from '#framework/Logger';
import { waitAtMost } from '#framework/waitAtMost';
import type { BaseRoomViewController } from '../BaseRoomViewController';
import type { RoomObjectModel } from '../config/RoomDefines';
import { mainButtons } from '../otherControllers';

/** Seconds for what only shows; talks and the level-up wait for the player. */
const TIMEOUT_SECONDS = { sideEffect: 8, animation: 20 } as const;

interface Build {
  readonly row: RoomObjectModel;
  /** What the caller still shows and closes. */
  readonly sideEffect: Promise<unknown> | undefined;
  /** How the thing comes up; by itself it rises from a cloud of work. */
  readonly work: () => Promise<unknown>;
}

/**
 * Shows a build that has been booked; true when it has brought a new level. A step that fails keeps no other from being
 * shown; the first failure is thrown at the end.
 */
export async function showBuild(rooms: BaseRoomViewController, { row, sideEffect, work }: Build): Promise<boolean> {
  const failures: unknown[] = [];
  const step = async (run: () => unknown) => {
    try {
      await run();
    } catch (error) {
      failures.push(error);
    }
  };
  await waitAtMost(TIMEOUT_SECONDS.sideEffect, 'What goes with a build', sideEffect).catch((error: unknown) =>
    Logger.info('副作用函数执行失败.', error),
  );
  await step(() => Entry.getManager(EventManager)?.dispatchEvent(EventName.UNLOCK_NEW_ROOM_OBJECT, row.id));
  await step(() => rooms.trackUserBuildRoomInfo(row.id));
  await step(() => rooms.cleanGameUI());
  await step(work);
  await step(() => mainButtons()?.refreshProgressBar());
  await step(() => rooms.playGetExpAnimation(row.xpreward, row.id));
  let levelUp = false;
  await step(async () => {
    levelUp = await rooms.tryShowLevelUpView();
  });
  if (failures.length) throw failures[0];
  return levelUp;
}

/** The thing rises from a cloud of work. */
export const showWork = (
  rooms: BaseRoomViewController,
  module: GameModule,
  { id }: RoomObjectModel,
): Promise<unknown> =>
  waitAtMost(TIMEOUT_SECONDS.animation, `The build of ${id}`, rooms.playBuildObjectAnimationWithId(module, id));

declare module '#framework/EventPayloads' {
  interface EventPayloads {
    [EventName.UNLOCK_NEW_ROOM_OBJECT]: string;
  }
}
