import type { RuntimeInfo } from '#framework/ports';
import type { Brought } from '../Brought';
import { nativeHost } from './NativeBridge';

/** The page is shown by an app: from here on the game speaks with its stores and services. */
export async function enterApp({ app, dn }: Brought): Promise<RuntimeInfo> {
  if (!app) throw new Error('The publisher has brought no app.');
  Object.assign(nativeHost, { bridge: app, ...(dn && { dn }) });
  await import('./everything');
  return { platform: app.os === 'iOS' ? 'IOS' : 'ANDROID', isNative: true, isMiniGame: false };
}
