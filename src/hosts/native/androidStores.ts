/*
 * Holds what differs between the Android stores. Each row says who handles consent, minors,
 * announcements and legal pages, and has functions for contact, exit and the SDKs to use. The
 * builders at the end create the SDK list, and all of them go through `createStoreInfo`, which
 * adds the platform and channel they share. Settings are read inside functions, so they must be
 * complete when a function is called, not when this module loads.
 */
import { Logger } from '#framework/host/Logger';
import { CHANNEL, PLATFORM_TYPE } from '#platform/AppEnum';
import { AdSDKInfo } from '#platform/ad/AdSDKInfo';
import { AnalyticsSDKInfo } from '#platform/analytics/AnalyticsSDKInfo';
import { buildSettings } from '#platform/buildSettings';
import { channelSettings } from '#platform/channelSettings';
import { LoginSDKInfo } from '#platform/login/LoginSDKInfo';
import type { AndroidStore } from '#platform/nativeApp';
import { PaySDKInfo } from '#platform/pay/PaySDKInfo';
import type { SDKInfo } from '#platform/SDKInfo';
import { createInfo, mainAnalyticsInfo } from '#platform/SDKInfoManager';
import { callApp } from './app';
import { DnNative } from './bridges/DnNative';
import { MqawNative } from './bridges/MqawNative';
import { NBNative } from './bridges/NBNative';
import { HYKB_CHECK, TAPTAP_CHECK, TapTapNative } from './bridges/TapTapNative';

const contactEmail = (): string => buildSettings.contactEmail;
const exitApp = (): void => void callApp({ Android: ['NativeUtils', 'exit'] });

/**
 * All decisions about single Android stores, by the name that the app returns from `Utils.isTapTap`. To add a store, add a
 * row, and decide each line of it. `AndroidStore` says what the lines mean.
 */
export const ANDROID_STORES = {
  taptap: {
    createInfo: () => createAndroidInfo('taptap'),
    consent: 'app',
    minors: TAPTAP_CHECK,
    announcements: 'store',
    hasPlayerGroup: true,
    legalPages: 'publisher',
    contact: () => TapTapNative.contactService(),
    // Leaves through `MqawNative`, unlike `hykb`, which has the same login and payment but closes
    // the app with `exitApp`.
    exit: () => MqawNative.exit(),
  },
  hykb: {
    createInfo: () => createAndroidInfo('hykb'),
    consent: 'app',
    minors: HYKB_CHECK,
    announcements: 'store',
    hasPlayerGroup: false,
    legalPages: 'publisher',
    contact: contactEmail,
    exit: exitApp,
  },
  nb: {
    createInfo: () => createAndroidNBInfo(),
    consent: 'app',
    minors: 'store',
    announcements: 'game',
    hasPlayerGroup: false,
    legalPages: NBNative,
    contact: contactEmail,
    exit: () => NBNative.exit(),
  },
  DN: {
    createInfo: () => createAndroidDNGameInfo(),
    consent: 'start screen',
    minors: 'store',
    announcements: 'game',
    hasPlayerGroup: false,
    legalPages: {
      showUserAgreement: () => DnNative.showUserAgreement(),
      showPrivacy: () => DnNative.shwoProivacy(),
    },
    contact: () => DnNative.getEmail(),
    // DN has an exit of its own, so `exitApp` is not used here.
    exit() {
      Logger.info('exitGame: DN');
      DnNative.exitGame();
    },
  },
  mpg233: {
    createInfo: () => createAndroid233Info(),
    consent: 'start screen',
    minors: 'store',
    announcements: 'game',
    hasPlayerGroup: false,
    legalPages: 'publisher',
    contact: contactEmail,
    exit: exitApp,
  },
} satisfies Record<string, AndroidStore>;

/** The service QuickGame, for apps that return another name or none. */
export const QUICK_GAME: AndroidStore = {
  // Like the rows above, this wraps its builder in an arrow function, so the SDK list is created
  // only when somebody asks for it.
  createInfo: () => createAndroidQuickGameInfo(),
  consent: 'start screen',
  minors: 'store',
  announcements: 'game',
  hasPlayerGroup: false,
  legalPages: 'publisher',
  contact: contactEmail,
  exit: exitApp,
};

/**
 * `services` is spread last, so a `channel` or `requestChannel` in it would replace the values
 * given here. Being a `const` below the tables, this function cannot be called until the module
 * has run past this line. The arrow functions in the tables keep to that, but calling a builder
 * directly while the tables are created would throw an error.
 */
const createStoreInfo = (requestChannel: string, services: Partial<SDKInfo>): SDKInfo =>
  createInfo(PLATFORM_TYPE.ANDROID, { channel: CHANNEL.Android, requestChannel, ...services });

/**
 * Serves both `taptap` and `hykb`. `store` goes only into `android_native_channel`, so the two get
 * the same analytics, login, ads and payment, and a change here affects both.
 */
function createAndroidInfo(store: string): SDKInfo {
  return createStoreInfo('MQASDK', {
    analyticsSDKParameters: [mainAnalyticsInfo('TAPTAP')],
    loginSDKParameters: [LoginSDKInfo.createMqawLoginInfo()],
    adSDKParameters: [AdSDKInfo.createToBidAdInfo({ appId: channelSettings.adAppId })],
    paySDKParameter: PaySDKInfo.createMqawPayInfo(),
    android_native_channel: store,
  });
}

/**
 * Starts from the QuickGame list and keeps its analytics, login, payment and request channel
 * 'QUICK'. `Object.assign` then replaces the ToBid ads with those of 233 and adds the channel
 * name. Changes to `createAndroidQuickGameInfo` therefore reach this store too, except for the
 * ads.
 */
function createAndroid233Info(): SDKInfo {
  return Object.assign(createAndroidQuickGameInfo(), {
    adSDKParameters: [AdSDKInfo.create233AdInfo()],
    android_native_channel: 'mpg233',
  });
}

/**
 * `appId` from the settings goes to the payment alone. The login info takes no argument, and the
 * infos for ads and analytics get empty objects.
 */
function createAndroidDNGameInfo(): SDKInfo {
  return createStoreInfo('ENERGY', {
    analyticsSDKParameters: [mainAnalyticsInfo('android'), AnalyticsSDKInfo.createDNInfo({})],
    loginSDKParameters: [LoginSDKInfo.createDnLogininInfo()],
    adSDKParameters: [AdSDKInfo.createDNAdInfo({})],
    paySDKParameter: PaySDKInfo.createDnPayInfo({ appid: channelSettings.appId }),
    android_native_channel: 'DN',
  });
}

/**
 * Two different ids are in use: `appId` belongs to the login and `adAppId` to the ToBid ads, so
 * they must not be exchanged.
 */
function createAndroidNBInfo(): SDKInfo {
  const { appId, adAppId } = channelSettings;
  return createStoreInfo('NBSDK', {
    analyticsSDKParameters: [mainAnalyticsInfo('nb'), AnalyticsSDKInfo.createNBInfo()],
    loginSDKParameters: [LoginSDKInfo.createNBLoginInfo({ appId })],
    adSDKParameters: [AdSDKInfo.createToBidAdInfo({ appId: adAppId })],
    paySDKParameter: PaySDKInfo.createNBPayInfo(),
    android_native_channel: 'nb',
  });
}

/**
 * Sets no `android_native_channel`, as this list also serves apps whose store name is unknown.
 * `createAndroid233Info` builds on the result and adds its own.
 */
function createAndroidQuickGameInfo(): SDKInfo {
  const { appId, appKey, adAppId } = channelSettings;
  return createStoreInfo('QUICK', {
    analyticsSDKParameters: [mainAnalyticsInfo('android')],
    loginSDKParameters: [LoginSDKInfo.createAndroidQuickLoginInfo({ appId, appKey })],
    adSDKParameters: [AdSDKInfo.createToBidAdInfo({ appId: adAppId })],
    paySDKParameter: PaySDKInfo.createAndroidQuickPayInfo({}),
  });
}
