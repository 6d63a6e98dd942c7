import { ActivityBtnData, ClientActivityBtnData } from './ActivityBtnData';
import type { BaseEntranceBtnData } from './BaseEntranceBtnData';
import type { EntranceButtonRow } from './ButtonDefine';
import { ClientBtnData } from './ClientBtnData';

/** Makes what the views ask of the rows in columns.ts. */
export class EntranceButtonFactory {
  static getEntranceBtnData(row: EntranceButtonRow | undefined): BaseEntranceBtnData | undefined {
    if (!row) return undefined;
    const { activityType, clientActivityType } = row;
    if (activityType === undefined) return new ClientBtnData(row.clientButtonType, row);
    if (clientActivityType === undefined) return new ActivityBtnData(activityType, row);
    return new ClientActivityBtnData(activityType, clientActivityType, row);
  }
}
