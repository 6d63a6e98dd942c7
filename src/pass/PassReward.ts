import type { PassCardData } from '#schema/pb';

/** The tracks of a pass, and what can be done with several at once. Reports send these numbers. */
export enum PassReward {
  None = 0,
  Normal = 1,
  High = 2,
  Middle = 3,
  /** Everything that can be claimed. */
  GetAll = 4,
  /** Both paid tracks in one purchase. */
  Double = 5,
}

export type Track = PassReward.Normal | PassReward.Middle | PassReward.High;

/** As they stand beside each other. */
export const TRACKS: readonly Track[] = [PassReward.Normal, PassReward.Middle, PassReward.High];

/** The tracks that a purchase opens. */
export function tracksOf(bought: PassReward): readonly Track[] {
  if (bought === PassReward.Double) return [PassReward.Middle, PassReward.High];
  return bought === PassReward.Middle || bought === PassReward.High ? [bought] : [];
}

/** The free track belongs to everybody. */
export function isOwned({ middlePaied = false, heightPaied = false }: PassCardData, track: PassReward): boolean {
  if (track === PassReward.Middle) return middlePaied;
  return track === PassReward.High ? heightPaied : track === PassReward.Normal;
}

/** The live list of what was claimed on a track. */
export function claimedOn(record: PassCardData, track: PassReward): string[] {
  if (track === PassReward.Middle) return record.middleClaimedIds;
  if (track === PassReward.High) return record.highClaimedIds;
  return track === PassReward.Normal ? record.normalClaimedIds : [];
}

/** How reports number what is sold: the middle track, the high one, both. */
export const saleNumber = (bought: PassReward): number =>
  [PassReward.None, PassReward.Middle, PassReward.High, PassReward.Double].indexOf(bought);

/** How a pass was opened, for the reports. */
export enum PassCardViewTriggerType {
  NONE = 0,
  CLICK = 1,
  /** By itself, after a new level. */
  POP = 2,
  OTHER = 3,
}

/** What passes report. */
export enum TrackName {
  BpOpen = 'bp_open',
  BpBuy = 'bp_buy',
  BpEffect = 'bp_effect',
  BpBtnInadvance = 'bp_btn_inadvance',
  BpPointFinish = 'bp_point_finish',
}
