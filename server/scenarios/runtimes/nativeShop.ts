import { expect } from 'vitest';
import { loginButtons } from '#hosts/native/testing/openApp';
import { type STORES, type StoreBehaviour, type StoreDouble, storeDouble } from '#hosts/native/testing/stores';
import { eventually } from '#server/testing/eventually';
import type { FreshServer } from '../freshServer';
import { preparePurchases } from '../preparePurchases';
import { nativeApp } from './machines';

/** A runtime for `openPage`: an app whose player taps the first visible login button. */
export const appOf = ({ app, dn }: StoreDouble) =>
  nativeApp(app, async () => {
    const { nativeHost } = await import('#hosts/native/NativeBridge');
    if (dn) nativeHost.dn = dn;
    await import('#hosts/native/everything');
    const { services } = await import('#net/ports');
    const { buttons, offerLogin } = await loginButtons();
    services.startScene = {
      async showLoginButtons(player) {
        const login = offerLogin(player);
        await eventually(() => {
          const { quick, apple } = buttons;
          expect([quick, apple].find(({ node }) => node.active)?.onTouchEnd?.()).toBeUndefined();
          expect(quick.node.active || apple.node.active).toBe(true);
        });
        return login;
      },
      hideLoginButtons: () => {},
      setUID: () => {},
    };
  });

/** Opens the game in the app of a store. The real-name check is passed, and purchases are turned on. */
export async function openNativeShop(world: FreshServer, name: keyof typeof STORES, behaviour: StoreBehaviour) {
  const { app, dn } = storeDouble(name, behaviour);
  const page = await world.openPage(undefined, appOf({ app, dn }));
  const { AntiAddictionFlow } = await import('#platform/AntiAddictionFlow');
  await AntiAddictionFlow.start(page.uid, true);
  page.game.ServerConfigManager.configData = { enableIosReview: false } as never;
  await preparePurchases(page);
  behaviour.settle = (orderId) => world.server.controls.pay(page.uid, orderId);
  return { app, page };
}
