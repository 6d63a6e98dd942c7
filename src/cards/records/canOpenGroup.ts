import type { MainCardGroupModel } from '#config/generated/models';
import { ActCardGroupLevel, CardMatchType } from '../CardDefine';

/** The player's progress, which decides which groups of the permanent albums can be opened. */
export interface Progress {
  /** Id of the room that the player has reached. */
  readonly roomId: string;
  /** True if the player has accepted or finished the commission. */
  hasCommission(id: string): boolean;
}

type Row = Pick<MainCardGroupModel, 'groupType' | 'groupLevel' | 'unlockId'>;

export function canOpenGroup({ groupType, groupLevel, unlockId }: Row, progress: Progress): boolean {
  if (groupType !== CardMatchType.MAIN) return false;
  if (!unlockId) return true;
  if (groupLevel === ActCardGroupLevel.ENTRUST) return progress.hasCommission(unlockId);
  return Number.parseInt(progress.roomId, 10) >= Number.parseInt(unlockId, 10);
}
