import { expect } from 'vitest';
import { loginButtons } from '#hosts/native/testing/openApp';
import { type StoreBehaviour, type StoreDouble, type StoreName, storeDouble } from '#hosts/native/testing/stores';
import { eventually } from '#server/testing/eventually';
import type { FreshServer } from '../freshServer';
import { preparePurchases } from '../preparePurchases';
import { nativeApp } from './machines';

/** Settings of an app that Apple is not reviewing. */
const RELEASED = { enableIosReview: false } as never;
/** Settings of an app that Apple is reviewing. */
const IN_REVIEW = { enableIosReview: true } as never;

/**
 * A runtime for `openPage`: an app whose player taps the first visible login button. On iOS, this is the button of
 * WeChat if `hasWechat` is true.
 */
export const appOf = ({ app, dn }: StoreDouble, hasWechat = false) =>
  nativeApp(app, async () => {
    const { ServerConfigManager } = await import('#net/ServerConfigManager');
    ServerConfigManager.configData = hasWechat ? RELEASED : IN_REVIEW;
    if (hasWechat) (await import('#platform/channelSettings')).channelSettings.appId = 'id';
    const { nativeHost } = await import('#hosts/native/NativeBridge');
    if (dn) nativeHost.dn = dn;
    await import('#hosts/native/everything');
    const { services } = await import('#net/ports');
    const { buttons, offerLogin } = await loginButtons();
    services.startScene = {
      async showLoginButtons(player) {
        const login = offerLogin(player);
        await eventually(() => {
          const { quick, apple, wechat } = buttons;
          const button = [quick, apple, wechat].find(({ node }) => node.active);
          expect(button).toBeDefined();
          button?.onTouchEnd?.();
        });
        return login;
      },
      hideLoginButtons: () => {},
      setUID: () => {},
    };
  });

/** Opens the game in the app of a store. The real-name check is passed, and purchases are turned on. */
export async function openNativeShop(world: FreshServer, name: StoreName, behaviour: StoreBehaviour) {
  const { app, dn } = storeDouble(name, behaviour);
  const page = await world.openPage(undefined, appOf({ app, dn }, behaviour.player !== undefined));
  const { AntiAddictionFlow } = await import('#platform/AntiAddictionFlow');
  await AntiAddictionFlow.start(page.uid, true);
  page.game.ServerConfigManager.configData = RELEASED;
  await preparePurchases(page);
  behaviour.onPaid = (orderId) => world.server.controls.pay(page.uid, orderId);
  return { app, page };
}
