/*
 * Opens three shop windows, taps the buy button in each and compares the title of the payment
 * order with the text on the window's ribbon. Each shop only knows how to prepare and open its
 * window, while the shared test body starts the events, records the payment and reads the label.
 * The runs must be announced and the time set before a window opens, and the payment must be
 * replaced before the tap.
 */
import { expect, test, vi } from 'vitest';
import { PlayerPayTagManager } from '#common/pay/PlayerPayTagManager';
import week from '#content/prefabs/remote/-views/-limitgift/prefab/limit_gift_view';
import { Label } from '#engine/components/Label';
import { FortunateCatController } from '#events/fortunatecat/FortunateCatController';
import { FortunateCatViewController } from '#events/fortunatecat/FortunateCatViewController';
import { AssetsManager } from '#framework/assets/AssetsManager';
import type { BaseViewController } from '#framework/views/BaseViewController';
import { blankFrame } from '#hosts/headless/Stage';
import { PayFailCode, type PayOrderInfo } from '#platform/pay/PayOrderInfo';
import { SDKManager } from '#platform/SDKManager';
import { EnActivityType as Event } from '#schema/pb';
import { BankController } from '#store/bank/BankController';
import { BankViewController } from '#store/bank/BankViewController';
import { DAY, MONDAY, OfferStage } from '#store/testing/OfferStage';
import { LimitGiftViewController } from '#store/weekly/LimitGiftViewController';
import '#framework/views/ViewAnimators';
import '#events/fortunatecat/FortunateCatView';
import '#store/bank/BankView';
import '#store/weekly/LimitGiftView';

/**
 * open may return before the window is visible, since the test waits for it afterwards.
 */
interface Shop {
  readonly name: string;
  open(game: OfferStage): BaseViewController;
}
const shops: readonly Shop[] = [
  {
    name: 'the cat',
    open({ stage }) {
      // Called only to create the controller before its window is shown.
      stage.controller(FortunateCatController);
      const window = stage.controller(FortunateCatViewController);
      window.showView();
      return window;
    },
  },
  {
    name: 'the gift of the week',
    open({ stage }) {
      for (const name of ['reward_item', 'limit_gift_view'] as const)
        stage.prefab(`remote/-views/-limitgift/prefab/${name}`, week[name]);
      const assets = stage.entry.getManager(AssetsManager) ?? expect.fail();
      // Any picture becomes a blank frame. The cast is needed because loadAssetAsync can return
      // many kinds of asset.
      vi.spyOn(assets, 'loadAssetAsync').mockImplementation(async (path) => blankFrame(path) as never);
      const window = stage.controller(LimitGiftViewController);
      window.gameStart();
      window.showLimintGiftView();
      return window;
    },
  },
  {
    name: 'the piggy bank',
    open({ stage }) {
      stage.controller(BankController).checkRefresh();
      const window = stage.controller(BankViewController);
      window.showView();
      return window;
    },
  },
];

test.each(shops)('the purchase of $name has the same title as its window', async ({ open }) => {
  const orders: PayOrderInfo[] = [];
  const game = new OfferStage();
  game.stage.entry.addManager(PlayerPayTagManager);
  // Records the order and answers at once with a failure, so no purchase is completed and nothing
  // is granted.
  vi.spyOn(SDKManager.Pay, 'pay').mockImplementation((order, answer) => {
    orders.push(order);
    answer(PayFailCode.Elsewhere);
  });
  const [from, days] = [MONDAY, 7];
  game.announce(
    { type: Event.ACTIVITY_TYPE_FORTUNATE_CAT, id: 47, from, days },
    { type: Event.ACTIVITY_TYPE_WEEK_LOOP_GIFT, id: 44, from, days },
  );
  game.goTo(DAY);
  const window = open(game);
  await game.stage.seconds(2);
  const page = window.getView()?.boundNode;
  // If the button is missing, nothing is clicked, the list of orders stays empty and the last
  // comparison fails.
  page?.find('buy_btn')?.emit('click');
  await game.stage.seconds(1);
  const ribbon = page?.find('title_label')?.getComponent(Label)?.text ?? expect.fail();
  // A list with one title also proves that one tap creates exactly one order.
  expect(orders.map(({ title }) => title)).toEqual([ribbon]);
});
