import { PackArrayModel, PayTagModel } from '#config/generated/models';

/*
 * Some offers put the player into one of 15 groups at random in each event run. A table says which of these groups form
 * "group A".
 * Players in group A see offers that match their earlier payments. All other players see the same offers.
 */
const GROUP_COUNT = 15;
const TAG_FOR_ALL = 'nodifference';

export interface Membership {
  /** Id of the row in the table "packArrays" that lists the groups that belong to group A. */
  readonly list: string;
  readonly groupId: string;
  readonly payTagId: string;
}

export const drawGroup = (): string => String(1 + Math.floor(Math.random() * GROUP_COUNT));

export const isInGroupA = ({ list, groupId }: Omit<Membership, 'payTagId'>): boolean =>
  PackArrayModel.getModelById(list)?.unlockprice.some((each) => Number.parseInt(each, 10) === Number(groupId)) ?? false;

/**
 * Returns the first row for the player's pay tag. Players outside of group A get the row with the pay tag
 * "nodifference".
 */
export function rowFor<Row extends { readonly payTag: string }>(
  rows: readonly Row[],
  member: Membership,
): Row | undefined {
  const tag = isInGroupA(member) ? PayTagModel.getModelById(member.payTagId)?.id : TAG_FOR_ALL;
  return rows.find(({ payTag }) => payTag === tag);
}
