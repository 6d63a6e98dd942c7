import { make } from '#schema/codec';
import { type NsUserData, NsUserDataSchema, type UserData, UserDataSchema } from '#schema/pb';
import type { Account } from '../accounts/Account';
import { lastGiven, playedVersion } from './applyUpload';
import { joinSave } from './saveParts';

const PLAYER = 1;

/** The stored save as its owner gets it; `only` leaves out all parts but the player's and the named ones. */
export function servedSave(account: Account, only?: readonly number[]): NsUserData {
  const { save } = account;
  const wanted = only && [PLAYER, ...only];
  const parts = wanted ? new Map([...save.parts].filter(([number]) => wanted.includes(number))) : save.parts;
  const data = joinSave(parts);
  namePlayer(data, account);
  // The client takes orders and cards even where it keeps its own save.
  if (!only) completeOwned(data);
  const { version, sign, device } = save;
  return make(NsUserDataSchema, { version, data, sign, device, playedVersion: playedVersion(account) });
}

function namePlayer(data: UserData, { uid, save }: Account): void {
  const player = data.playerData ?? make(UserDataSchema, { playerData: {} }).playerData;
  if (!player) return;
  data.playerData = player;
  player.userId = uid;
  // Whoever asks has signed with it.
  player.userToken = '';
  player.version = save.version;
  player.isNew = false;
  // What came before was known to whoever has sent this save.
  player.grantVersion = lastGiven(save);
}

function completeOwned(data: UserData): void {
  const empty = make(UserDataSchema, { taskData: {}, cardData: {} });
  data.taskData ??= empty.taskData;
  data.cardData ??= empty.cardData;
}
