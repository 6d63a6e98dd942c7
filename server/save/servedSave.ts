import { make } from '#schema/codec';
import { type NsUserData, NsUserDataSchema, type UserData, UserDataSchema } from '#schema/pb';
import type { Account } from '../accounts/Account';
import { lastGrantVersion, lastUploadVersion } from './applyUpload';
import { joinSave } from './saveParts';

const PLAYER = 1;

/** The save as it is sent to its owner. `only` limits it to the player's part and the given parts. */
export function servedSave(account: Account, only?: readonly number[]): NsUserData {
  const { save } = account;
  const wanted = only && [PLAYER, ...only];
  const parts = wanted ? new Map([...save.parts].filter(([number]) => wanted.includes(number))) : save.parts;
  const data = joinSave(parts);
  namePlayer(data, account);
  // The game always reads these two parts, even if it keeps its own save.
  if (!only) completeOwned(data);
  const { version, sign, device } = save;
  return make(NsUserDataSchema, { version, data, sign, device, playedVersion: lastUploadVersion(account) });
}

function namePlayer(data: UserData, { uid, save }: Account): void {
  const player = data.playerData ?? make(UserDataSchema, { playerData: {} }).playerData;
  if (!player) return;
  data.playerData = player;
  player.userId = uid;
  // The client has signed the request with it, so it is not sent.
  player.userToken = '';
  player.version = save.version;
  player.isNew = false;
  // The sender of this save knows all earlier grants.
  player.grantVersion = lastGrantVersion(save);
}

function completeOwned(data: UserData): void {
  const empty = make(UserDataSchema, { taskData: {}, cardData: {} });
  data.taskData ??= empty.taskData;
  data.cardData ??= empty.cardData;
}
