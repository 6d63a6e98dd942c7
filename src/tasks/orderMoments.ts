import type { BoardType } from '#framework/BoardType';
import { Moment } from '#framework/Moment';
import type { BaseTask } from './orders/BaseTask';

/** An order is done: its things are gone, its rewards paid. What the player sees of it follows. */
export const orderHandedIn = new Moment<[order: BaseTask, boardType: BoardType]>(['FortunateCatController']);
