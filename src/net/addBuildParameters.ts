/*
 * Collects build and platform values and writes them to two places: the session configuration of
 * `NetworkManager` and the given `SocketConfig`. The values are read once per call, so a later
 * change to them needs another call.
 */
import { LoginChannel } from '#platform/login/LoginSDKInfo';
import { openedLinks } from '#platform/openedLinks';
import { PlatformManager } from '#platform/PlatformManager';
import { SDKManager } from '#platform/SDKManager';
import { pbVersion } from '#schema/apiMsg';
import { NetworkManager } from './NetworkManager';
import type { SocketConfig } from './SocketConfig';

/** Adds parameters such as the platform and the version to all later requests and to the login. */
export function addBuildParameters(socket: SocketConfig): void {
  const { platform } = PlatformManager.instance;
  if (!platform) return;
  const { Login, sdkInfo } = SDKManager;
  const agent = Login.anyAgent();
  // If a QuickGame agent is registered, only `appKey` counts: an agent without it does not fall
  // back to `appId()`.
  const appId = (Login.agents.has(LoginChannel.QuickGame) ? agent?.appKey?.() : agent?.appId()) ?? '';
  const values = {
    appId,
    vName: platform.version(),
    plat: platform.pbPlatformType(),
    os: platform.os(),
    inviteUid: openedLinks.query.inviteUid,
    vPb: pbVersion,
    channel: sdkInfo?.requestChannel ?? '',
  };
  for (const [name, value] of Object.entries(values)) {
    NetworkManager.session.configuration.addParamerter(name, value);
    socket.setParameter(name, value);
  }
  // Only the socket gets the id under this second spelling as well.
  socket.setParameter('appid', appId);
}
