/*
 * Passes one room state on after a login: first to the save, then to the listeners of
 * `serverRoomEntered`, then to the login context. `takeAccount` compares the account with the
 * stored one, updates the stored data, and from there feeds the persisted account, the session
 * parameters and the login agents. Optional parts that the state lacks are skipped.
 */
import type { UserPlayerDataModel } from '#data/parts/UserPlayerDataModel';
import type { Context } from '#framework/async/Context';
import { TickManager } from '#framework/time/TickManager';
import { LoginKey } from '#platform/login/ILoginSDKAgent';
import { SDKManager } from '#platform/SDKManager';
import { balanceByKey } from './BalanceData';
import { LoginContextKey } from './LoginContextKey';
import { services } from './ports';
import type { AccountRecord, SingleRoomState } from './SingleRoomState';
import { Socket } from './Socket';
import { storedAccount } from './StoredAccount';
import { serverRoomEntered } from './serverRoomEntered';

/**
 * Distributes the state of the server room after a login: to the login context, the player data and the features.
 * Returns true if the login has created the account.
 */
export function readRoomState(state: SingleRoomState, context: Context, stored: UserPlayerDataModel): boolean {
  services.save?.updateUserDataState(state);
  serverRoomEntered.emit(state);
  const { gameVersionConfig, player } = state;
  if (gameVersionConfig) context.putDataIntoEnvironment(LoginContextKey.VersionConfig, gameVersionConfig);
  // Without `userInfo`, the stored account stays as it is and the login does not count as a new
  // account.
  const isNew = player?.userInfo ? takeAccount(player.userInfo, context, stored) : false;
  if (player?.payTagData) context.putDataIntoEnvironment(LoginContextKey.UseRechargeAmount, player.payTagData);
  for (const [key, records] of balanceByKey(player?.rankSettleRecordList ?? [])) {
    context.putDataIntoEnvironment(key, records);
  }
  services.startScene?.hideLoginButtons();
  return isNew;
}

function takeAccount(account: AccountRecord, context: Context, stored: UserPlayerDataModel): boolean {
  // Must be compared before `updatePlayerData` puts the new account into `stored`. With 'a'
  // stored, account 'b' with `isNew` gives true in the end, but 'a' with `isNew` gives false.
  const isNewUserId = account.uid !== stored.userId;
  context.putDataIntoEnvironment(LoginContextKey.IsNewUserId, isNewUserId, true);
  stored.updatePlayerData(account);
  const { userId: uid, userToken: token, userType } = stored;
  storedAccount.write({ uid, token, userType });
  // `makeHead` needs both `uid` and `token` to sign a request.
  Socket.session?.config.setParameter('uid', uid).setParameter('token', token);
  context.putDataIntoEnvironment(LoginContextKey.Login, account);
  // `account.isNew` can still be true when the player returns to the session of an earlier start.
  const isNew = isNewUserId && account.isNew === true;
  const role = {
    roleID: uid,
    nickName: stored.nickName,
    level: stored.level,
    isCreateRole: isNew,
    time: TickManager.timestamp,
    key: isNew ? LoginKey.CreateRole : LoginKey.EnterServer,
  };
  // Agents without `setGameRoleInfo` are passed over.
  for (const agent of SDKManager.Login.agents.values()) agent.setGameRoleInfo?.(isNew, role);
  return isNew;
}
