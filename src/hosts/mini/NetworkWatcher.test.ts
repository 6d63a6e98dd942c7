/*
 * Checks how network names of the runtime arrive as `NetworkStatus` values. A fake runtime keeps
 * the listener that it is given, and the test calls this listener itself. The fake must be in
 * place before the subscription.
 */
import { beforeEach, expect, it } from 'vitest';
import { connectPorts, resetPorts } from '#framework/host/ports';
import { NetworkReachability } from '#net/NetworkReachability';
import { NetworkStatus } from '#net/SocketDefines';
import type { NetworkReport } from './MiniGame';
import './NetworkWatcher';
import { runtime } from './runtime';

beforeEach(() => {
  resetPorts();
  connectPorts({ log: () => {} });
});

it('reports when the phone changes its network', () => {
  let tell: ((report: NetworkReport) => void) | undefined;
  runtime.game = {
    onNetworkStatusChange: (hear) => {
      tell = hear;
    },
  };
  const heard: NetworkStatus[] = [];
  NetworkReachability.on(({ currentStatus }) => heard.push(currentStatus));
  NetworkReachability.warmUp();
  // "satellite" stands for a name that the watcher's table lacks, so `Unknown` is expected.
  for (const networkType of ['wifi', '5g', 'none', 'satellite']) tell?.({ networkType });
  expect(heard).toEqual([NetworkStatus.Wifi, NetworkStatus.Cellular, NetworkStatus.None, NetworkStatus.Unknown]);
});
