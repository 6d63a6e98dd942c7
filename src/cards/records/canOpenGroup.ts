import type { MainCardGroupModel } from '#config/generated/models';
import { ActCardGroupLevel, CardMatchType } from '../CardDefine';

/** How far a player is, as groups of the main line ask for it. */
export interface Progress {
  /** The room that the main line has reached. */
  readonly roomId: string;
  /** The commission was accepted, or is done. */
  hasCommission(id: string): boolean;
}

type Row = Pick<MainCardGroupModel, 'groupType' | 'groupLevel' | 'unlockId'>;

export function canOpenGroup({ groupType, groupLevel, unlockId }: Row, progress: Progress): boolean {
  if (groupType !== CardMatchType.MAIN) return false;
  if (!unlockId) return true;
  if (groupLevel === ActCardGroupLevel.ENTRUST) return progress.hasCommission(unlockId);
  return Number.parseInt(progress.roomId, 10) >= Number.parseInt(unlockId, 10);
}
