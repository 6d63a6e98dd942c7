/** Keys of the data that a login stores in the context of the start tasks. */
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
