/** Events of a view's root node, sent by `LifeCycleListener`. */
export const LifeCycleType = {
  Load: 'com.duvivuruzud.lifecycle.load',
  Start: 'com.duvivuruzud.lifecycle.start',
  Active: 'com.duvivuruzud.lifecycle.active',
  Inactive: 'com.duvivuruzud.lifecycle.inactive',
} as const;

/** Sent when a view has opened or closed. The data is the name of the view. */
export const FrameworkEvent = {
  OpenView: 'com.duvivuruzud.eventname.openview',
  HideView: 'com.duvivuruzud.eventname.hideview',
} as const;

declare module '#framework/hooks/EventPayloads' {
  interface EventPayloads {
    [FrameworkEvent.OpenView]: string;
    [FrameworkEvent.HideView]: string;
  }
}

export const SettingMusicPrefKey = 'com.duvivuruzud.setting.music.pref';
export const SettingAudioPrefKey = 'com.duvivuruzud.setting.audio.pref';
export const SettingVibratePrefKey = 'com.duvivuruzud.setting.vibrate.pref';

/** How a view opens and closes. The class for `Scale` is `ViewScaleAnimator`, and so on. */
export enum ViewAnimation {
  Default = 0,
  LeftSlide = 1,
  Scale = 2,
  MinScale = 3,
  ReleaseLeftSlide = 4,
  DownUpSlide = 5,
  DelayDefault = 6,
  Pop = 7,
}

/** The layers of the screen, from the lowest to the highest. */
export enum ViewLayer {
  Root = 5,
  Content = 10,
  Popup = 30,
  Animation = 35,
  Guide = 40,
  Top = 50,
  Supreme = 60,
}

/** The edge of the screen where a node moves out. */
export enum MoveOut {
  None = 0,
  Top = 1,
  Bottom = 2,
  Left = 3,
  Right = 4,
}

/** What moves a node out of the screen: the code that owns the node, or `MoveOutManager` for a group of nodes. */
export enum MoveOutAgentType {
  Self = 0,
  Manager = 1,
}

/** The runtimes, by the names that the host reports. */
export enum SysPlatform {
  UNKNOWN = 0,
  EDITOR_PAGE = 1,
  EDITOR_CORE = 2,
  MOBILE_BROWSER = 3,
  DESKTOP_BROWSER = 4,
  WIN32 = 5,
  ANDROID = 6,
  IOS = 7,
  MACOS = 8,
  OHOS = 9,
  WECHAT_GAME = 10,
  BAIDU_MINI_GAME = 11,
  XIAOMI_QUICK_GAME = 12,
  ALIPAY_MINI_GAME = 13,
  TAOBAO_CREATIVE_APP = 14,
  BYTEDANCE_MINI_GAME = 15,
  OPPO_MINI_GAME = 16,
  VIVO_MINI_GAME = 17,
  HUAWEI_QUICK_GAME = 18,
  CLOUD_PLAY = 19,
  LINKSURE_MINI_GAME = 20,
  QTT_MINI_GAME = 21,
}
