import type { RuntimeInfo } from '#framework/host/ports';
import type { PublisherModule } from '../PublisherModule';
import { nativeHost } from './NativeBridge';

/** Connects the game with the native app that shows it, and loads the app's platforms and agents. */
export async function enterApp({ app, dn }: PublisherModule): Promise<RuntimeInfo> {
  if (!app) throw new Error("The publisher's module exports no app.");
  Object.assign(nativeHost, { bridge: app, ...(dn && { dn }) });
  await import('./everything');
  return { platform: app.os === 'iOS' ? 'IOS' : 'ANDROID', isNative: true, isMiniGame: false };
}
