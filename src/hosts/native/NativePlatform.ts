import { PlatformBase } from '#platform/PlatformBase';
import { SDKManager } from '#platform/SDKManager';
import { hearApp } from './app';
import { nativeHost } from './NativeBridge';

/** What the apps of both systems have in common. */
export abstract class NativePlatform extends PlatformBase {
  /** The app comes back from a payment, or from somewhere else where the player may have paid. */
  init(): void {
    hearApp('NativeQueryOrder', () => {
      const { Pay } = SDKManager;
      const hasPaid = Pay.agent?.isNativeH5Pay() === true && !Pay.isInAdCall;
      Pay.isInAdCall = false;
      void Pay.queryOrder(hasPaid);
    });
  }

  version(): string {
    return '2.8.8';
  }

  enableShare(): boolean {
    return false;
  }

  override os(): string {
    return nativeHost.bridge?.os ?? '';
  }

  override openPage(url: string): void {
    nativeHost.bridge?.open?.(url);
  }

  override restartGame(): void {
    nativeHost.bridge?.restart?.();
  }

  override enableBtnSpine(): boolean {
    return false;
  }
}
