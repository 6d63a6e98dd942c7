/** Keys under which a login stores its results in a `Context`. */
export const LoginContextKey = {
  UserState: 'UserState',
  VersionConfig: 'VersionConfig',
  /** True if the account differs from the one that was stored on this device. */
  IsNewUserId: 'IsNewUserId',
  Login: 'Login',
  UserType: 'UserType',
  UseRechargeAmount: 'UseRechargeAmountKey',
  UserWatchStory: 'UserWatchStory',
} as const;
