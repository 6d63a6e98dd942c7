import type { Play } from '#activity/testing/EventRun';
import { eventResourceGained } from '#board/boardMoments';
import { PlayerManager } from '#data/PlayerManager';
import { TaskType } from '#data/TaskType';
import { engine } from '#engine/Engine';
import { ZERO } from '#engine/math';
import { Entry } from '#framework/Entry';
import { ResourceType } from '#framework/ResourceDefine';
import { orderHandedIn } from '#tasks/orderMoments';

/** Seconds from one tap on a van to the next. */
const TAP = 0.25;
const seen = { fish: 0, orders: 0, vans: 0 };
let isFollowing = false;

/** Feeds the cat all fish, and taps on every van that comes. */
export const play: Play = () => {
  const rules = Entry.getController('PetPassCardController');
  const grids = PlayerManager.instance?.userData.boardData?.gameBoard.boardGrids ?? [];
  if (!rules) throw new Error('There is no hungry cat.');
  if (!isFollowing) follow();
  for (const grid of grids) {
    const count = rules.pointsOf(grid.item?.itemId ?? '');
    if (!count || grid.item?.isFrozen) continue;
    grid.clearItem();
    eventResourceGained.ask({ type: ResourceType.PetPassValue, count }, ZERO);
    seen.fish++;
  }
  return { pool: rules.pool.points, ...seen };
};

function follow(): void {
  isFollowing = true;
  orderHandedIn.attach('playHungryCat', ({ taskType }) => {
    if (taskType === TaskType.PetLimitTask) seen.orders++;
  });
  let [passed, wasThere] = [0, false];
  engine.onStep((dt) => {
    const van = Entry.getController('PetEventViewController')?.getView();
    const isThere = van?.isActive() ?? false;
    if (isThere && !wasThere) seen.vans++;
    wasThere = isThere;
    passed += dt;
    if (passed < TAP) return;
    passed = 0;
    van?.tap();
  });
}
