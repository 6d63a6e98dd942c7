/** Runtimes that the game distinguishes. */
export enum PLATFORM_TYPE {
  AUTO = 0,
  WEB = 1,
  MiniWechat = 2,
  BYTEDANCE = 3,
  QQ = 4,
  OPPO = 5,
  VIVO = 6,
  ANDROID = 7,
  IOS = 8,
  HUAWEI_MINI = 9,
  MiniVivo = 10,
  OPPO_MINI = 11,
}

/** Systems of the native apps. */
export enum CHANNEL {
  NONE = 0,
  Android = 1,
  iOS = 2,
}
