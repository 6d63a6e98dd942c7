import { expect, test, vi } from 'vitest';
import { Stage } from '#hosts/headless/Stage';
import { PayFailCode } from '#platform/pay/PayOrderInfo';
import { SDKManager } from '#platform/SDKManager';
import { EnPayPointType } from '#schema/pb';
import { CommonViewController } from '#shell/prompt/CommonViewController';
import { buy } from './buy';

test.each([
  { player: 'closes the question', tries: false, isFound: true, isPaid: false, payments: 1 },
  {
    player: 'tries again, but the first payment has gone through',
    tries: true,
    isFound: true,
    isPaid: true,
    payments: 1,
  },
  { player: 'tries again, and nothing was paid yet', tries: true, isFound: false, isPaid: true, payments: 2 },
])('after a payment without an answer the player $player', async ({ tries, isFound, isPaid, payments }) => {
  const prompt = new Stage().controller(CommonViewController);
  vi.spyOn(prompt, 'showTip').mockImplementation((_text, again, close) => (tries ? again : close)?.());
  const answers = [PayFailCode.NetworkError, PayFailCode.None];
  const pay = vi.fn((_order: unknown, told: (code?: PayFailCode) => void) => told(answers.shift()));
  const queryOrder = async (_poll: boolean, _id: undefined, told: (found: boolean) => void) => told(isFound);
  Object.assign(SDKManager, { Pay: { pay, queryOrder } });
  expect(await buy({ point: EnPayPointType.POINT_GIFT, id: '180030', price: 12, name: 'Cards' })).toBe(isPaid);
  expect(pay).toHaveBeenCalledTimes(payments);
});
