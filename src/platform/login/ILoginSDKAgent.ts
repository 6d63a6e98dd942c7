import type { NetworkRequest } from '#net/NetworkRequest';
import type { JoinRecord } from '#net/ports';

export enum PlatformLoginFailResult {
  NONE = 0,
  /** The player has to choose again. */
  RETRY = 1,
}

export enum LoginKey {
  CreateRole = 'createrole',
  Levelup = 'levelup',
  EnterServer = 'enterServer',
}

/** What a channel's login gave; credentials stay in memory. */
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
  /** Signed by the runtime when the player has agreed to tell who he is. */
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
  /** Seconds. */
  readonly time: number;
  readonly key: LoginKey;
}

/** Logs in with one channel and turns what it gave into the login at the game server. */
export interface ILoginSDKAgent {
  /** False in a runtime too old to know its players: they are guests. */
  canLogIn?(): boolean;
  /** True if a login needs nothing of the player. Others may open a window of the channel. */
  readonly isSilent?: boolean;
  /** Calls back once. */
  login(callback: (success: boolean, result: LoginResult) => void): void;
  /** The two requests are not sent yet. */
  serverLoginRequest(result: LoginResult): NetworkRequest;
  autoLoginRequest(): NetworkRequest;
  socketLoginParameters(result: LoginResult): JoinRecord;
  socketAutoLoginParameters(): JoinRecord;
  /** Empty when the channel gives none. */
  appId(): string;
  appKey?(): string;
  logout?(): void;
  setGameRoleInfo?(isNew: boolean, role: RoleReport): void;
  needSetRoleInfoWhenLevelUp?(): boolean;
  setUserId(uid: string): void;
}
