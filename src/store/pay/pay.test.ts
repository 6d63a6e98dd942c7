import { expect, test } from 'vitest';
import { CLICK } from '#engine/components/Button';
import { engine } from '#engine/Engine';
import '#framework/views/ViewAnimators';
import { Stage } from '#hosts/headless/Stage';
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
  expect([await pay(), await pay()]).toEqual([true, false]);
  await stage.seconds(0.5);
  expect(await answer).toBe(true);
});
