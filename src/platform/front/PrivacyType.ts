export enum PrivacyType {
  PRIVACY = 1,
  /** The user agreement. */
  USER = 2,
}
