import { engine } from '#engine/Engine';
import { connectHost, type RuntimeInfo } from '#framework/ports';
import { FrameLoop } from '#hosts/web/FrameLoop';
import { openRooms } from '#hosts/web/rooms';
import { launch } from '#launcher/launch';
import { services } from '#net/ports';
import { fetchBytes } from './fetchBytes';
import type { Machine } from './Machine';
import { packaged } from './MiniAssets';
import { MiniHost } from './MiniHost';

export interface Places {
  /** Of the publisher's files and game server: "https://..." without a "/" at its end. */
  readonly server: string;
  /** Of the first moment; it lies beside the script. */
  readonly picture: string;
}

/** Starts the game in a runtime whose platform and agents are loaded. */
export async function startGame(
  machine: Machine,
  platform: RuntimeInfo['platform'],
  { server, picture }: Places,
): Promise<void> {
  const host = await MiniHost.open(machine, { server, background: 0xc3ecdd });
  engine.boot(host);
  /** The build's record names places on its own server by their path alone. */
  const whole = (url: string) => (url.startsWith('/') ? server + url : url);
  connectHost(host, {
    http: { post: (url, form) => fetchBytes(machine, { url: whole(url), method: 'POST', form }) },
    runtime: { platform, isNative: false, isMiniGame: true },
    downloads: host.assets.kept,
  });
  services.createRoomClient = (url, ticket) => openRooms(whole(url), ticket);
  new FrameLoop().start();
  launch(host, packaged(picture));
}
