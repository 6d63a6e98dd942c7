import type { PassCardData } from '#schema/pb';

/** Tracks of a pass, and groups of tracks. Reported as `bonus_type`. */
export enum PassReward {
  None = 0,
  Normal = 1,
  High = 2,
  Middle = 3,
  /** Only used in the statistics, for several rewards at once. */
  GetAll = 4,
  /** The middle and the high track together. */
  Double = 5,
}

export type Track = PassReward.Normal | PassReward.Middle | PassReward.High;

/** Possible tracks: free, middle and high. */
export const TRACKS: readonly Track[] = [PassReward.Normal, PassReward.Middle, PassReward.High];

/** Returns the tracks that a purchase unlocks. */
export function tracksOf(bought: PassReward): readonly Track[] {
  if (bought === PassReward.Double) return [PassReward.Middle, PassReward.High];
  return bought === PassReward.Middle || bought === PassReward.High ? [bought] : [];
}

/** True if the player owns the track. The free track is always owned. */
export function isOwned({ middlePaied = false, heightPaied = false }: PassCardData, track: PassReward): boolean {
  if (track === PassReward.Middle) return middlePaied;
  return track === PassReward.High ? heightPaied : track === PassReward.Normal;
}

/** Returns the ids of the claimed levels on a track. Adding an id to this array changes the save. */
export function getClaimedIds(record: PassCardData, track: PassReward): string[] {
  if (track === PassReward.Middle) return record.middleClaimedIds;
  if (track === PassReward.High) return record.highClaimedIds;
  return track === PassReward.Normal ? record.normalClaimedIds : [];
}

/** Returns the number of a purchase in the statistics: 1 for the middle track, 2 for the high track, 3 for both. */
export const trackingNumberOf = (bought: PassReward): number =>
  [PassReward.None, PassReward.Middle, PassReward.High, PassReward.Double].indexOf(bought);

/** What opened a pass, for the statistics. */
export enum PassCardViewTriggerType {
  NONE = 0,
  CLICK = 1,
  /**
   * Opened automatically after a new level. `ClimbingPassView` does the opposite: it reports `NONE` for this, and `POP`
   * for all other openings.
   */
  POP = 2,
  OTHER = 3,
}

/** Names of the events in the statistics. */
export enum TrackName {
  BpOpen = 'bp_open',
  BpBuy = 'bp_buy',
  BpEffect = 'bp_effect',
  BpBtnInadvance = 'bp_btn_inadvance',
  BpPointFinish = 'bp_point_finish',
}
