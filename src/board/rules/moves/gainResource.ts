import { GetType } from '#data/enums/GetType';
import { PlayerManager } from '#data/PlayerManager';
import { type Earning, resourceEarned } from '#data/saveMoments';
import type { Point } from '#engine/math';
import { EventName } from '#framework/constants/GameEnum';
import { EventManager } from '#framework/hooks/EventManager';
import { giveResourceToEvent } from '../../boardMoments';
import type { ResourceInfo } from '../BornResult';

/** Grants a resource, such as that of a used item. `from` is where its animation starts, in world coordinates. */
export function gainResource(info: ResourceInfo, by: Earning, from: Point): void {
  if (giveResourceToEvent.ask(info, from)) return;
  PlayerManager.instance?.userData.resData.addResource(info.type, info.count, {
    getType: GetType.UseProp,
    price: -1,
    startWorldPoint: from,
  });
  resourceEarned.emit(info.type, info.count, by, from);
  EventManager.instance?.dispatchEvent(EventName.NEWYEAR_BANGER_BOOM);
}
