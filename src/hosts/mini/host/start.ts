import { engine } from '#engine/Engine';
import { connectHost, type HttpTransport, type RuntimeInfo } from '#framework/host/ports';
import { FrameLoop } from '#hosts/web/FrameLoop';
import { createRoomOpener } from '#hosts/web/rooms';
import { launch } from '#launcher/launch';
import { services } from '#net/ports';
import { fetchBytes } from './fetchBytes';
import { logUncaughtErrors } from './logUncaughtErrors';
import type { Machine } from './Machine';
import { packageUrl } from './MiniAssets';
import { MiniHost } from './MiniHost';
import { restartWithoutGraphics } from './restartWithoutGraphics';

export interface StartOptions {
  /** Address of the publisher's server, without a "/" at its end. */
  readonly server: string;
  /** Path of the picture that the first scene shows. The picture is in the game's package. */
  readonly picture: string;
  /** Text files of the build that the package contains, by name. */
  readonly texts: Readonly<Record<string, string>>;
}

/** Starts the game. The runtime's platform and agents must be loaded already. */
export async function startGame(
  machine: Machine,
  platform: RuntimeInfo['platform'],
  { server, picture, texts }: StartOptions,
): Promise<void> {
  const host = await MiniHost.open(machine, { server, background: 0xc3ecdd });
  engine.boot(host);
  const absoluteUrl = (url: string) => (url.startsWith('/') ? server + url : url);
  const http: HttpTransport = {
    post: (url, body, headers) => fetchBytes(machine, { url: absoluteUrl(url), method: 'POST', body, headers }),
  };
  const openRooms = createRoomOpener(http);
  connectHost(host, {
    http,
    runtime: { platform, isNative: false, isMiniGame: true },
    downloads: host.assets.storedFiles,
    deliveredTexts: texts,
  });
  logUncaughtErrors(machine);
  restartWithoutGraphics(host);
  services.createRoomClient = (url, ticket) => openRooms(absoluteUrl(url), ticket);
  new FrameLoop().start();
  launch(host, packageUrl(picture));
}
