/*
 * Drives the two payment windows on a headless stage by emitting clicks on their buttons, then
 * checks whether each window stays open and what its caller or the player is told. Time passes
 * only through `stage.seconds`, so the waits decide which tap counts as early.
 */
import { expect, test, vi } from 'vitest';
import { CLICK } from '#engine/components/Button';
import { engine } from '#engine/Engine';
import '#framework/views/ViewAnimators';
import { TipsManager } from '#framework/views/TipsManager';
import { Stage } from '#hosts/headless/Stage';
import { PLATFORM_TYPE } from '#platform/AppEnum';
import { PlatformManager } from '#platform/PlatformManager';
import { WebPlatform } from '#platform/WebPlatform';
import './IosPurchaseView';
import { IosPurchaseViewController } from './IosPurchaseViewController';
import './PayView';
import { PayViewController } from './PayViewController';

test('ignores the second half of a double tap on the goods, and accepts a later tap', async () => {
  const stage = new Stage();
  const till = stage.controller(PayViewController);
  const answer = till.payWithPlayMoney('a pack', 6);
  const pay = async () => {
    engine.root.find('ok_btn')?.emit(CLICK);
    await stage.seconds(0.4);
    return till.isViewVisible;
  };
  await stage.seconds(0.2);
  // The taps run one after the other. The first, at about 0.2 seconds, is ignored and the window
  // stays visible. The second, at about 0.6 seconds, confirms and closes it.
  expect([await pay(), await pay()]).toEqual([true, false]);
  await stage.seconds(0.5);
  expect(await answer).toBe(true);
});

test.each([
  [true, 'pay_link_copied', false],
  [false, 'not_copied', true],
])('if the address of a payment was copied: %s, says %s', async (isCopied, message, staysOpen) => {
  const stage = new Stage();
  PlatformManager.instance.platform = Object.assign(new WebPlatform(), { copyToClipboard: async () => isCopied });
  const show = vi.fn();
  vi.spyOn(TipsManager, 'instance', 'get').mockReturnValue({ show } as never);
  const purchase = stage.controller(IosPurchaseViewController);
  const onCopy = vi.fn();
  purchase.showView({ platformType: PLATFORM_TYPE.QQ, payUrl: 'https://pay', amount: 6, onCopy });
  await stage.seconds(1);
  engine.root.find('to_buy_btn')?.emit(CLICK);
  await stage.seconds(1);
  // `mock.calls` holds one argument list per call, so `[[message]]` demands exactly one tip with
  // exactly one argument.
  expect([show.mock.calls, purchase.isViewVisible]).toEqual([[[message]], staysOpen]);
  expect(onCopy).toHaveBeenCalledTimes(isCopied ? 1 : 0);
});
