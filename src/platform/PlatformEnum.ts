/** Kinds of data about the player in WeChat's game club. */
export enum WxGameClubType {
  NONE = 0,
  JoinTime = 1,
  Prohibition = 3,
  DailyLike = 4,
  DailyComment = 5,
  DailySend = 6,
  DailySendVideo = 7,
  DailyLikeOfficial = 8,
  DailyCommentOfficial = 9,
  DailySendTalks = 10,
}
