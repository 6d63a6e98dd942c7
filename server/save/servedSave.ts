import { make } from '#schema/codec';
import { type NsUserData, NsUserDataSchema, type UserData, UserDataSchema } from '#schema/pb';
import type { Account } from '../accounts/Account';
import { lastGrantVersion, lastUploadVersion } from './applyUpload';
import { joinSave } from './saveParts';

const PLAYER = 1;

/** Returns the save as it is sent to the player. With `only`, it contains only `playerData` and the given parts. */
export function servedSave(account: Account, only?: readonly number[]): NsUserData {
  const { save } = account;
  const wanted = only && [PLAYER, ...only];
  const parts = wanted ? new Map([...save.parts].filter(([number]) => wanted.includes(number))) : save.parts;
  const data = joinSave(parts);
  namePlayer(data, account);
  // A complete save contains the orders and the cards, even if they are empty.
  if (!only) completeOwned(data);
  const { version, sign, device } = save;
  return make(NsUserDataSchema, { version, data, sign, device, playedVersion: lastUploadVersion(account) });
}

function namePlayer(data: UserData, { uid, save }: Account): void {
  const player = data.playerData ?? make(UserDataSchema, { playerData: {} }).playerData;
  if (!player) return;
  data.playerData = player;
  player.userId = uid;
  // The client already has the token, because it has signed the request with it.
  player.userToken = '';
  player.version = save.version;
  player.isNew = false;
  // A game that loads this save has all grants up to this version.
  player.grantVersion = lastGrantVersion(save);
}

function completeOwned(data: UserData): void {
  const empty = make(UserDataSchema, { taskData: {}, cardData: {} });
  data.taskData ??= empty.taskData;
  data.cardData ??= empty.cardData;
}
