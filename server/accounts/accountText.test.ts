/*
 * Checks that an account text from before the newer record lists existed can be read and used for
 * a purchase right away.
 */
import { expect, test } from 'vitest';
import { EnPayPointType } from '#schema/pb';
import { GameTables } from '../GameTables';
import { payWithCredit } from '../orders/payment';
import type { Order } from './Account';
import { readAccount } from './accountText';

test('sells on WeChat to an account that was stored before the server kept offers', () => {
  const stored = { uid: 'u', token: 't', credit: { fen: 500 }, save: { parts: {} } };
  const order: Order = {
    ...{ orderId: 'o', pointType: EnPayPointType.POINT_GIFT, pid: '180018' },
    ...{ amount: 600, rewards: [], state: 'open', time: 0 },
  };
  const account = payWithCredit(readAccount('u', JSON.stringify(stored)), order, { tables: new GameTables(), now: 0 });
  // The credit of 500 is less than the amount of 600 and stays untouched; the order lands in
  // `offers`.
  expect(account).toMatchObject({ credit: { fen: 500 }, offers: [order], orders: [] });
});
