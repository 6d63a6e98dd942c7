import { PackArrayModel, PayTagModel } from '#config/generated/models';

/*
 * Each run of some offers draws the player into one of fifteen groups. Those of group A see what is made for how much
 * they pay, the others all the same.
 */
const GROUPS = 15;
const FOR_ALL = 'nodifference';

export interface Membership {
  /** The row of "packArrays" that lists the groups of A. */
  readonly list: string;
  readonly groupId: string;
  readonly payTagId: string;
}

export const drawGroup = (): string => String(1 + Math.floor(Math.random() * GROUPS));

export const isInGroupA = ({ list, groupId }: Omit<Membership, 'payTagId'>): boolean =>
  PackArrayModel.getModelById(list)?.unlockprice.some((each) => Number.parseInt(each, 10) === Number(groupId)) ?? false;

/** The first row that is meant for the player. */
export function rowFor<Row extends { readonly payTag: string }>(
  rows: readonly Row[],
  member: Membership,
): Row | undefined {
  const tag = isInGroupA(member) ? PayTagModel.getModelById(member.payTagId)?.id : FOR_ALL;
  return rows.find(({ payTag }) => payTag === tag);
}
