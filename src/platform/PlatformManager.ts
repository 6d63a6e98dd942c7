import { AssetBundleInfoChecker } from '#framework/assets/AssetBundleInfoChecker';
import { Logger } from '#framework/Logger';
import { PrefUtils } from '#framework/PrefUtils';
import { ports } from '#framework/ports';
import { classByName, createInstance } from '#framework/registry';
import type { PlatformBase } from './PlatformBase';
import { WebPlatform } from './WebPlatform';

const VIBRATE_KEY = 'vibrate_is_enabled';

/** The class of each runtime, by the name that the host reports; each registers itself under that class name. */
const PLATFORM_CLASSES: Readonly<Record<string, string>> = {
  ANDROID: 'AndroidPlatform',
  IOS: 'iOSPlatform',
  WECHAT_GAME: 'WXPlatform',
  BYTEDANCE_MINI_GAME: 'DYPlatform',
  HUAWEI_QUICK_GAME: 'HuaweiMiniPlatform',
  VIVO_MINI_GAME: 'VivoPlatform',
  OPPO_MINI_GAME: 'OppoPlatform',
};

/** It runs games of WeChat's kind; a build for it brings this class in place of WeChat's. */
const QQ = 'QQPlatform';

/** Chooses the platform of this run and holds it. */
export class PlatformManager {
  private static shared: PlatformManager | undefined;
  /** None before `setup`. */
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

  /** Once, before anything else asks for the platform. */
  setup(): void {
    const named = PLATFORM_CLASSES[ports.runtime.platform];
    const name = named === 'WXPlatform' && classByName(QQ) ? QQ : named;
    this.platform = name ? createInstance<PlatformBase>(name) : new WebPlatform();
    if (!this.platform) {
      Logger.error(`This build has no class "${name}" for the runtime ${ports.runtime.platform}.`);
      return;
    }
    this.platform.isVibrateEnabled = PlatformManager.vibrateIsEnabled;
    this.platform.init();
  }

  setUserId(_uid: string): void {}

  /** That of the build, or of the platform's code without a build record. */
  version(): string {
    return AssetBundleInfoChecker.currentBundleBuildInfo?.version || (this.platform?.version() ?? '');
  }
}
