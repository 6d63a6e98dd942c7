/*
 * Keeps the last reported network status and passes changes on to listeners. `warmUp` connects the
 * host's watcher to `receive`, which stores each status and then informs the listeners through a
 * `MessageDistributor`. Without a watcher the status stays as it is and no listener is called.
 */
import { createInstance } from '#framework/classes/registry';
import { Logger } from '#framework/host/Logger';
import { ports } from '#framework/host/ports';
import { MessageDistributor } from './MessageDistributor';
import { NetworkStatus } from './SocketDefines';

export interface NetworkChange {
  readonly previousStatus: NetworkStatus;
  readonly currentStatus: NetworkStatus;
}

/**
 * Reports changes of the device's network. A host that supports this registers a class with the name "NetworkWatcher".
 */
export interface NetworkWatcher {
  status(): Promise<NetworkStatus>;
  on(listener: (status: NetworkStatus) => void): void;
  off(listener: (status: NetworkStatus) => void): void;
}

/**
 * The distributor needs a key, but there is only one kind of message here, so all listeners share
 * this one.
 */
const ANY_CHANGE = '*';

/** State of the device's network. Unknown on hosts that do not report it, such as web pages. */
export class NetworkReachability {
  static previousStatus = NetworkStatus.Unknown;
  static curNetwork: NetworkWatcher | undefined;
  private static distributor = new MessageDistributor<string, NetworkChange>();

  static get hasNetwork(): boolean {
    // `Unknown` counts as connected, so hosts without a watcher are not treated as offline.
    return NetworkReachability.previousStatus !== NetworkStatus.None;
  }

  static warmUp(): void {
    NetworkReachability.curNetwork = createInstance<object>('NetworkWatcher') as NetworkWatcher | undefined;
    if (!NetworkReachability.curNetwork) Logger.debug(`${ports.runtime.platform} reports no changes of the network.`);
    NetworkReachability.curNetwork?.on((status) => NetworkReachability.receive(status));
  }

  static on(listener: (change: NetworkChange) => void): void {
    NetworkReachability.distributor.on(ANY_CHANGE, listener);
  }

  static off(listener: (change: NetworkChange) => void): void {
    NetworkReachability.distributor.off(ANY_CHANGE, listener);
  }

  private static receive(currentStatus: NetworkStatus): void {
    const { previousStatus } = NetworkReachability;
    // Stored before the listeners run, so that `hasNetwork` already gives the new answer inside
    // them. The old value was read first, because the change reports both: a first report of
    // `None` arrives as `Unknown` to `None`.
    NetworkReachability.previousStatus = currentStatus;
    NetworkReachability.distributor.receive(ANY_CHANGE, { previousStatus, currentStatus });
  }
}
