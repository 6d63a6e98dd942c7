import { expect, test } from 'vitest';
import { ResourceType } from '#framework/ResourceDefine';
import type { AppDouble } from '#hosts/native/testing/AppDouble';
import { loginButtons } from '#hosts/native/testing/openApp';
import { storeDouble } from '#hosts/native/testing/stores';
import { freshServer } from '../freshServer';
import { nativeApp } from './machines';

const world = freshServer(undefined, { trustChannels: true });

/** An app whose player taps the one button that leads in. */
const appOf = (app: AppDouble, button: 'quick' | 'apple') =>
  nativeApp(app, async () => {
    await import('#hosts/native/everything');
    const { services } = await import('#net/ports');
    const { buttons, offerLogin } = await loginButtons();
    services.startScene = {
      showLoginButtons(player) {
        const login = offerLogin(player);
        buttons[button].onTouchEnd?.();
        return login;
      },
      hideLoginButtons: () => {},
      setUID: () => {},
    };
  });

test.each([
  ['taptap', 'quick'],
  ['apple', 'apple'],
] as const)(
  '%s: a player comes in, goes away and comes back, and finds everything after a restart',
  async (store, button) => {
    const { app } = storeDouble(store);
    const page = await world.openPage(undefined, appOf(app, button));
    page.hide();
    page.show();
    page.save.userResData.addResource(ResourceType.Coin, 25);
    page.game.PlayerManager.forceSync();
    const found = [page.uid, page.amount(ResourceType.Coin)];
    page.game.PlatformManager.instance.platform?.restartGame();
    expect(app.restarts).toBe(1);
    page.close();
    const after = await world.openPage(undefined, appOf(storeDouble(store).app, button));
    expect([after.uid, after.amount(ResourceType.Coin)]).toEqual(found);
    expect(app.calls('sdk/MqawSdkUtil.setGameRoleInfo').map(([role]) => JSON.parse(String(role)))).toEqual(
      store === 'taptap' ? [{ roleID: page.uid, nickName: expect.any(String), level: '1', key: 'createrole' }] : [],
    );
  },
);
