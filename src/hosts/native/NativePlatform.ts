import { PlatformBase } from '#platform/PlatformBase';
import { SDKManager } from '#platform/SDKManager';
import { onAppEvent } from './app';
import { nativeHost } from './NativeBridge';

/** Base class of the Android and iOS platforms. */
export abstract class NativePlatform extends PlatformBase {
  /**
   * Requests the paid purchases when the native app reports that the player has come back, because the player may have
   * paid outside of the game.
   */
  init(): void {
    onAppEvent('NativeQueryOrder', () => {
      const { Pay } = SDKManager;
      const hasPaid = Pay.agent?.isNativeH5Pay() === true && !Pay.isInAdCall;
      Pay.isInAdCall = false;
      void (hasPaid ? Pay.orders.awaitOrder() : Pay.orders.check());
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

  override enableBtnSpine(): boolean {
    return false;
  }
}
