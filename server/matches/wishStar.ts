import { SkyTaskType, skyTaskAt } from '#config/skyTaskAt';
import type { Account } from '../accounts/Account';
import { isGranted } from '../accounts/isGranted';
import { takeRewards } from '../cards/takeRewards';
import type { GameTables } from '../GameTables';
import { wishNames } from '../orders/sellers';
import { withGrant } from '../save/grant';
import { readPart } from '../save/readPart';
import { SaveChange } from '../save/SaveChange';
import { claimOf } from './skyNotes';

/**
 * Grants the star that the player has chosen for the last wish in the balloon race. The save contains the chosen star
 * until the wish ends. `season` is the current season of cards.
 */
export function withWishStar(account: Account, tables: GameTables, season: string | undefined): Account {
  const { skyData } = readPart(account.save.parts, 'activityData');
  const { activityId = '', wishPropId = '', rewards: [star] = [] } = skyData ?? {};
  if (!star || !wishPropId) return account;
  let wish = 0;
  while (isGranted(account, claimOf(activityId, SkyTaskType.WISH, wish + 1))) wish++;
  const task = skyTaskAt(tables.rows('skyTasks'), SkyTaskType.WISH, wish);
  const claim = `${claimOf(activityId, SkyTaskType.WISH, wish)}:star`;
  if (![task?.rewardId, task?.rewardId2].includes(wishPropId) || isGranted(account, claim)) return account;
  const nameOf = wishNames(account, tables, season);
  if (!tables.bundle(wishPropId)?.some((reward) => nameOf(reward) === nameOf(star))) return account;
  const change = new SaveChange(account.save.parts);
  takeRewards(change, [star], tables);
  return withGrant(account, change.changedParts(), claim);
}
