/*
 * Translates the runtime's network names into `NetworkStatus`, both for a single query and for
 * later changes. Both ways go through `statusOf`, so they agree on every name.
 */
import { registerClass } from '#framework/classes/registry';
import { Logger } from '#framework/host/Logger';
import type { NetworkWatcher as Watcher } from '#net/NetworkReachability';
import { NetworkStatus } from '#net/SocketDefines';
import { callRuntime, type NetworkReport } from './MiniGame';
import { runtime } from './runtime';

const STATUS: Readonly<Record<string, NetworkStatus>> = {
  wifi: NetworkStatus.Wifi,
  '2g': NetworkStatus.Cellular,
  '3g': NetworkStatus.Cellular,
  '4g': NetworkStatus.Cellular,
  '5g': NetworkStatus.Cellular,
  none: NetworkStatus.None,
};

/**
 * "5g" gives `Cellular`. A name without an entry gives `Unknown`.
 */
const statusOf = ({ networkType }: NetworkReport): NetworkStatus => STATUS[networkType] ?? NetworkStatus.Unknown;

/** Reports the phone's network status and its changes. */
@registerClass('NetworkWatcher')
export class NetworkWatcher implements Watcher {
  /**
   * The wrapper made in `on`. `off` must pass this same function to the runtime, which doesn't
   * know the caller's listener.
   */
  private reportListener: ((report: NetworkReport) => void) | undefined;

  async status(): Promise<NetworkStatus> {
    // `callRuntime` also rejects if the runtime lacks the call, so that case ends as `Unknown` too
    // and `status` doesn't reject.
    try {
      const report = await callRuntime(runtime.game.getNetworkType, {});
      Logger.info('Mini network: ', report);
      return statusOf(report);
    } catch (error) {
      Logger.error('Mini network error: ', error);
      return NetworkStatus.Unknown;
    }
  }

  on(listener: (status: NetworkStatus) => void): void {
    this.reportListener = (report) => listener(statusOf(report));
    runtime.game.onNetworkStatusChange?.(this.reportListener);
  }

  off(): void {
    if (this.reportListener) runtime.game.offNetworkStatusChange?.(this.reportListener);
    this.reportListener = undefined;
  }
}
