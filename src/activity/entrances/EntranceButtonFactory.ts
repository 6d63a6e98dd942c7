/*
 * Chooses the data class for a row by which of its types are set.
 */
import { ActivityBtnData, ClientActivityBtnData } from './ActivityBtnData';
import type { BaseEntranceBtnData } from './BaseEntranceBtnData';
import type { EntranceButtonRow } from './ButtonDefine';
import { ClientBtnData } from './ClientBtnData';

/** Creates the data objects for the rows of `columns.ts`. */
export class EntranceButtonFactory {
  static getEntranceBtnData(row: EntranceButtonRow | undefined): BaseEntranceBtnData | undefined {
    if (!row) return undefined;
    const { activityType, clientActivityType } = row;
    // Types are compared with undefined, so a type with the value 0 still counts as set. Once
    // `activityType` is set, `clientButtonType` has no influence on the choice.
    if (activityType === undefined) return new ClientBtnData(row.clientButtonType, row);
    if (clientActivityType === undefined) return new ActivityBtnData(activityType, row);
    return new ClientActivityBtnData(activityType, clientActivityType, row);
  }
}
