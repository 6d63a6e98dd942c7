import type { NetworkRequest } from '#net/NetworkRequest';
import type { JoinRecord } from '#net/ports';

export enum PlatformLoginFailResult {
  NONE = 0,
  /** The player must start the login again. */
  RETRY = 1,
}

export enum LoginKey {
  CreateRole = 'createrole',
  Levelup = 'levelup',
  EnterServer = 'enterServer',
}

/** Result of a login at a channel. It may contain secrets, so it must not be stored. */
export interface LoginResult {
  readonly isSuccess: boolean;
  readonly code?: string;
  readonly error?: unknown;
  readonly data?: unknown;
  readonly userToken?: string;
  readonly nickName?: string;
  readonly avatarUrl?: string;
  readonly userId?: string;
  readonly userName?: string;
  readonly token?: string;
  /** This field and the next three are only set after a tap on the login button of the runtime. */
  readonly signature?: string;
  readonly rawData?: string;
  readonly encryptedData?: string;
  readonly iv?: string;
}

export interface RoleReport {
  readonly roleID: string;
  readonly nickName: string;
  readonly level: number;
  readonly isCreateRole: boolean;
  /** Unix time in seconds. */
  readonly time: number;
  readonly key: LoginKey;
}

/** Logs the player in, and converts the result into a login at the game server. */
export interface ILoginSDKAgent {
  /** False if the runtime cannot say who the player is, for example because it has no function for the login. */
  canLogIn?(): boolean;
  /** True if the channel logs the player in without a window. */
  readonly isSilent?: boolean;
  /** Logs the player in, then calls `callback` once. */
  login(callback: (success: boolean, result: LoginResult) => void): void;
  /** Returns the request for the login at the game server. The caller must send it. */
  serverLoginRequest(result: LoginResult): NetworkRequest;
  autoLoginRequest(): NetworkRequest;
  socketLoginParameters(result: LoginResult): JoinRecord;
  socketAutoLoginParameters(): JoinRecord;
  /** Id of the game at the channel. Empty if there is none. */
  appId(): string;
  appKey?(): string;
  logout?(): void;
  setGameRoleInfo?(isNew: boolean, role: RoleReport): void;
  needSetRoleInfoWhenLevelUp?(): boolean;
  setUserId(uid: string): void;
}
