import { AssetBundleInfoChecker } from '#framework/assets/AssetBundleInfoChecker';
import { classByName, createInstance } from '#framework/classes/registry';
import { Logger } from '#framework/host/Logger';
import { PrefUtils } from '#framework/host/PrefUtils';
import { ports } from '#framework/host/ports';
import type { PlatformBase } from './PlatformBase';
import { WebPlatform } from './WebPlatform';

const VIBRATE_KEY = 'vibrate_is_enabled';

/** Class of each platform, by the runtime name that the host reports. */
const PLATFORM_CLASSES: Readonly<Record<string, string>> = {
  ANDROID: 'AndroidPlatform',
  IOS: 'iOSPlatform',
  WECHAT_GAME: 'WXPlatform',
  BYTEDANCE_MINI_GAME: 'DYPlatform',
  HUAWEI_QUICK_GAME: 'HuaweiMiniPlatform',
  VIVO_MINI_GAME: 'VivoPlatform',
  OPPO_MINI_GAME: 'OppoPlatform',
};

/** Builds for QQ report the runtime name of WeChat, but contain this class instead of WeChat's. */
const QQ_CLASS = 'QQPlatform';

/** Creates and holds the platform of the current runtime. */
export class PlatformManager {
  private static shared: PlatformManager | undefined;
  /** undefined before `setup`, or if the build lacks the class of the platform. */
  platform: PlatformBase | undefined;

  static get instance(): PlatformManager {
    PlatformManager.shared ??= new PlatformManager();
    return PlatformManager.shared;
  }

  static get vibrateIsEnabled(): boolean {
    return PrefUtils.getBool(VIBRATE_KEY, PlatformManager.instance.platform?.os() === 'iOS');
  }

  static set vibrateIsEnabled(enabled: boolean) {
    const { platform } = PlatformManager.instance;
    if (platform) platform.isVibrateEnabled = enabled;
    PrefUtils.setBool(VIBRATE_KEY, enabled);
  }

  /** Creates the platform of the current runtime. Must be called before other code uses the platform. */
  setup(): void {
    const className = PLATFORM_CLASSES[ports.runtime.platform];
    const name = className === 'WXPlatform' && classByName(QQ_CLASS) ? QQ_CLASS : className;
    this.platform = name ? createInstance<PlatformBase>(name) : new WebPlatform();
    if (!this.platform) {
      Logger.error(`This build has no class "${name}" for the runtime ${ports.runtime.platform}.`);
      return;
    }
    this.platform.isVibrateEnabled = PlatformManager.vibrateIsEnabled;
    this.platform.init();
  }

  setUserId(_uid: string): void {}

  /** Returns the version of the build. If it is unknown, returns the version that the platform's class contains. */
  version(): string {
    return AssetBundleInfoChecker.currentBundleBuildInfo?.version || (this.platform?.version() ?? '');
  }
}
