/** Reasons why the player cannot log in. */
export enum TipsType {
  None = 0,
  Platform = 1,
  AccountDiabled = 2,
  InternetError = 3,
  pbVersionLow = 4,
  /** The player has not ticked the box for the privacy policy. */
  Privacy = 5,
  Socket = 6,
}
