/** What a login leaves in the context of its pipeline. */
export const LoginContextKey = {
  UserState: 'UserState',
  VersionConfig: 'VersionConfig',
  /** Another account than the one that was stored here. */
  IsNewUserId: 'IsNewUserId',
  Login: 'Login',
  UserType: 'UserType',
  UseRechargeAmount: 'UseRechargeAmountKey',
  UserWatchStory: 'UserWatchStory',
} as const;
