/*
 * Starts the game's services around an `AppDouble`, so that tests can play through logins,
 * payments and ads. `openApp` empties the module cache, imports the services, connects ports,
 * bridge and settings, and only then accepts the privacy policy and starts the SDKs. It returns
 * the services of this run with helpers for time and clean-up, and includes what `loginButtons`
 * returns.
 */
import { vi } from 'vitest';
import type { SavedPlayer } from '#launcher/LoginButtons';
import { acceptPrivacyPolicy } from '#platform/testing/acceptPrivacyPolicy';
import type { DnBridge } from '../DnBridge';
import type { AppDouble } from './AppDouble';

/** Creates the login buttons of the start scene, without the scene. */
export async function loginButtons() {
  // Imported here and not at the top, because a static import would keep the modules from before
  // `vi.resetModules()`, with their own state.
  const { Node } = await import('#engine/Node');
  const { QXButton } = await import('#framework/widgets/QXButton');
  const { offerLogin } = await import('#launcher/LoginButtons');
  const button = () => new Node('button').addComponent(QXButton);
  const buttons = { quick: button(), guest: button(), wechat: button(), apple: button() };
  return {
    buttons,
    /** Shows the login buttons. Resolves with the data for the login at the game server. */
    offerLogin: (player: SavedPlayer = { isLogined: false }) =>
      offerLogin({ ...buttons, container: undefined, mustAgree: () => false }, player),
  };
}

/**
 * Sets up the game's services for the native app `app`. Loads all modules again each time, so that tests don't share
 * state.
 */
export async function openApp({ app, dn }: { readonly app: AppDouble; readonly dn?: DnBridge | undefined }) {
  vi.resetModules();
  const { engine } = await import('#engine/Engine');
  const { Stage } = await import('#hosts/headless/Stage');
  const { connectPorts } = await import('#framework/host/ports');
  const { trackEvent } = await import('#framework/hooks/trackEvent');
  const { PlatformManager } = await import('#platform/PlatformManager');
  const { SDKManager } = await import('#platform/SDKManager');
  const { ServerConfigManager } = await import('#net/ServerConfigManager');
  const { AntiAddictionFlow } = await import('#platform/AntiAddictionFlow');
  const { showLegalPage } = await import('#platform/front/showLegalPage');
  const { PrivacyType } = await import('#platform/front/PrivacyType');
  const { channelSettings } = await import('#platform/channelSettings');
  const { device } = await import('#platform/page');
  const { WorkManager } = await import('#platform/WorkManager');
  const { nativeHost } = await import('../NativeBridge');
  // Loaded for its side effects only, before `initSDK` runs.
  await import('../everything');
  const { DnNative } = await import('../bridges/DnNative');
  const stage = new Stage();
  const platform = app.os === 'iOS' ? 'IOS' : 'ANDROID';
  const log = vi.fn();
  connectPorts({ runtime: { platform, isNative: true, isMiniGame: false }, log });
  // `Object.assign` also copies an undefined `dn`, so the field is set in either case.
  Object.assign(nativeHost, { bridge: app, dn });
  const page = { os: '', address: '', query: {}, copy: async (_text: string) => {}, open: vi.fn(), reload: vi.fn() };
  device.page = page;
  Object.assign(channelSettings, {
    appId: 'id',
    appKey: 'key',
    universalLink: 'https://link',
    contactNumber: '123',
    adAppId: 'ads',
    adUnitId: 'place',
    gravityKey: 'gravity',
  });
  await acceptPrivacyPolicy();
  new WorkManager().initSDK();

  return {
    ...(await loginButtons()),
    stage,
    page,
    log,
    AntiAddictionFlow,
    DnNative,
    PrivacyType,
    SDKManager,
    trackEvent,
    ServerConfigManager,
    showLegalPage,
    platform: PlatformManager.instance.platform,
    /** Waits until the app's events have arrived, then runs frames for this many seconds. */
    wait: async (seconds = 0.1) => {
      // These are real milliseconds. `AppDouble` delivers events through `setTimeout` by default,
      // so they arrive before the first frame.
      await new Promise((resolve) => setTimeout(resolve, 5));
      // Each frame lasts 0.1 seconds and the count is rounded up: 0.25 seconds become 3 frames.
      await stage.frames(Math.ceil(seconds * 10), 0.1);
      // Lets events arrive that the frames themselves have caused.
      await new Promise((resolve) => setTimeout(resolve, 5));
    },
    end: () => engine.reset(),
  };
}
