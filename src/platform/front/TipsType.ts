/** Why the player cannot come in. */
export enum TipsType {
  None = 0,
  Platform = 1,
  AccountDiabled = 2,
  InternetError = 3,
  pbVersionLow = 4,
  /** The box beside the privacy terms is not ticked. */
  Privacy = 5,
  Socket = 6,
}
