/*
 * Tests how the save model handles resources: energy that comes back with time, payments, gains,
 * deliveries and decorations. Before each test the stored preferences are cleared, the clock is
 * set to `NOW` and a new `UserDataModel` is made, so each test begins as a new player with 100
 * energy and 10 diamonds. The tests move the clock by hand and then compare amounts, timestamps,
 * logged operations and the number of requested saves.
 */
import { fromBinary } from '@bufbuild/protobuf';
import { beforeEach, describe, expect, it } from 'vitest';
import { OrderType, ResourceType } from '#framework/constants/ResourceDefine';
import { eventTracked } from '#framework/hooks/trackEvent';
import { PrefUtils } from '#framework/host/PrefUtils';
import { connectPorts, resetPorts } from '#framework/host/ports';
import { TickManager } from '#framework/time/TickManager';
import * as pb from '#schema/pb';
import { GetType } from './enums/GetType';
import type { PowerRecoverData } from './parts/PowerRecoverData';
import { isWeeklyPassValid, resourceSpent } from './saveMoments';
import { fillSaveTables } from './testing/testTables';
import { UserDataModel } from './UserDataModel';

const { Power, ChefPower, Diamond, Coin, Star } = ResourceType;
const NOW = 1_700_000_000;

let save: UserDataModel;
let asked: number;

beforeEach(() => {
  resetPorts();
  connectPorts({ log: () => {} });
  PrefUtils.clearAll();
  fillSaveTables();
  // The question is shared by all tests in the file, so an answer attached by an earlier case must
  // be removed.
  isWeeklyPassValid.detach('pass');
  TickManager.syncTimestamp(NOW);
  save = new UserDataModel();
  asked = 0;
  // Only counts the requests. A test that needs the save written must call `synchronize()` itself.
  save.requestSave = () => {
    asked += 1;
  };
});

/**
 * The operation log is stored as encoded bytes inside its part. Missing bytes are read as an empty
 * array, which decodes to a log without operations.
 */
const logged = (): pb.Operation[] =>
  fromBinary(pb.UserOperationSchema, save.operationData.serialization().data ?? new Uint8Array()).oprs;

describe('energy', () => {
  interface Case {
    name: string;
    amount: number;
    since: number;
    pass?: boolean;
    type?: ResourceType;
    left: number;
    /** Expected `refreshTimestamp` after `countPower()`, as Unix time in seconds. */
    start: number;
  }

  // The expected values use a period of 120 seconds and a limit of 100, or 60 seconds and 120 with
  // the pass. In the first case 250 seconds hold two periods of 120, so 50 becomes 52 and the 10
  // seconds left over move the start to `NOW - 10`. With the pass, 100 seconds hold one period of
  // 60 and leave 40. A start of 0 is expected when the energy reaches the limit.
  it.each<Case>([
    {
      name: 'adds two points after two periods and continues the third',
      amount: 50,
      since: 250,
      left: 52,
      start: NOW - 10,
    },
    { name: 'adds nothing before the end of a period', amount: 50, since: 119, left: 50, start: NOW - 119 },
    { name: 'stops at the limit', amount: 99, since: 1200, left: 100, start: 0 },
    { name: 'adds nothing above the limit', amount: 130, since: 1200, left: 130, start: NOW },
    { name: 'has shorter periods with a weekly pass', amount: 50, since: 100, pass: true, left: 51, start: NOW - 40 },
    { name: 'has a higher limit with a weekly pass', amount: 100, since: 6000, pass: true, left: 120, start: 0 },
    {
      name: 'ignores the weekly pass for chef energy',
      amount: 50,
      since: 100,
      pass: true,
      type: ChefPower,
      left: 50,
      start: NOW - 100,
    },
    { name: 'adds nothing if no period has started', amount: 50, since: NOW, left: 50, start: NOW },
    { name: 'adds nothing if the clock was set back', amount: 50, since: -500, left: 50, start: NOW + 500 },
  ])('$name', ({ amount, since, pass = false, type = Power, left, start }) => {
    if (pass) isWeeklyPassValid.attach('pass', () => true);
    const record = save.resData.getPowerRecoverData(type);
    save.resData.setResourceByType(type, amount);
    // `since: NOW` gives 0, which means that no period is running. A negative `since` puts the
    // start in the future, as after the clock was set back.
    record.refreshTimestamp = NOW - since;
    record.countPower();
    expect(save.resData.getResourceByType(type)).toBe(left);
    expect(record.refreshTimestamp).toBe(start);
  });

  it('starts a period when it is spent, and continues after loading', () => {
    save.resData.getPowerRecoverData(Power).countPower();
    TickManager.syncTimestamp(NOW + 1);
    expect(save.resData.minusResource(Power, 100)).toBe(true);
    // Writes the save, so that the second model below can load it.
    save.synchronize();
    TickManager.syncTimestamp(NOW + 240);
    const { resData } = new UserDataModel();
    expect(resData.getResourceByType(Power)).toBe(0);
    const record: PowerRecoverData = resData.getPowerRecoverData(Power);
    expect(record.getFullPowerTime()).toBe(NOW + 240 + 99 * 120);
    record.countPower();
    expect(resData.getResourceByType(Power)).toBe(2);
  });

  it('costs nothing while it is unlimited', () => {
    save.resData.triggerInfinitePower(60);
    expect(save.resData.minusResource(Power, 500)).toBe(true);
    expect(save.resData.getResourceByType(Power)).toBe(100);
    // The clock stands still between the two calls, so the second 60 is added to the whole first
    // 60.
    save.resData.triggerInfinitePower(60);
    expect(save.resData.infiniteTime).toBe(120);
  });

  it('increases the counters for gift packs when it runs out', () => {
    save.resData.minusResource(Power, 40);
    // The first payment leaves 60 and must not count. Only this one reaches 0, so each counter is
    // 1 and not 2.
    save.resData.minusResource(Power, 60);
    expect(['AllPowerEmptyNumber', 'DayPowerEmpty'].map((key) => PrefUtils.getInt(key))).toEqual([1, 1]);
  });
});

describe('resources', () => {
  it('gives a new player starting amounts and reports them to the server', () => {
    expect([Power, Diamond, Coin].map((type) => save.resData.getResourceByType(type))).toEqual([100, 10, 0]);
    // Coins start at 0, so no operation is expected for them.
    expect(logged().map(({ id, source, change }) => [id, source, change])).toEqual([
      ['1', GetType.RookieSend, 100],
      ['2', GetType.RookieSend, 10],
    ]);
  });

  it('changes nothing if the player has too little', () => {
    expect(save.resData.minusResource(Diamond, 11)).toBe(false);
    expect(save.resData.getResourceByType(Diamond)).toBe(10);
    expect(asked).toBe(0);
  });

  it('keeps what a listener adds during a payment', () => {
    // The listener runs during the payment of 10 from 20 coins and adds 5, so 15 must remain. If
    // the payment wrote back an amount worked out before the listener ran, the 5 would be lost and
    // 10 would remain.
    resourceSpent.attach('refund', (type) => {
      if (type === Coin) save.resData.addResource(Coin, 5);
    });
    save.resData.addResource(Coin, 20, GetType.Task);
    save.resData.minusResource(Coin, 10);
    // Detached before the check, so that a failed expectation does not leave the listener active
    // for later tests.
    resourceSpent.detach('refund');
    expect(save.resData.getResourceByType(Coin)).toBe(15);
  });

  it('counts all stars ever received, and saves when diamonds change', () => {
    save.resData.addResource(Star, 4, { getType: GetType.Task });
    save.resData.minusResource(Star, 3);
    // With `isNotSaveData` the gain of a diamond must not request a save. The star total stays 4
    // although 3 were spent, because it counts gains only.
    save.resData.addResource(Diamond, 1, { isNotSaveData: true });
    expect([save.playerData.totalBornStar, asked]).toEqual([4, 0]);
    save.resData.addResource(Diamond, 1);
    expect(asked).toBe(1);
  });

  it('reports a payment with diamonds even if the player has too few', () => {
    const events: string[] = [];
    eventTracked.attach('test', (name) => events.push(name));
    save.resData.minusResource(Diamond, 500);
    eventTracked.detach('test');
    expect(events).toEqual(['UseGem']);
  });

  it('remembers deliveries separately by type', () => {
    save.resData.addOrderId(OrderType.Mail, 'a');
    save.resData.addOrderId(OrderType.Mail, 'b');
    save.resData.cleanOrderIds(OrderType.Mail, (id) => id === 'a');
    // 'a' was removed. 'b' is still known, but under `Mail`, so asking for it under `Store` gives
    // false.
    expect([save.resData.getHasOrderId(OrderType.Mail, 'a'), save.resData.getHasOrderId(OrderType.Store, 'b')]).toEqual(
      [false, false],
    );
    expect(save.resData.getOrderIdsByType(OrderType.Mail)).toEqual(['b']);
  });

  it('extends the time of a decoration that the player already has', () => {
    const frame = { type: pb.EnRewardType.REWARD_TYPE_AVATAR_BOX, itemId: 'frame', amount: 3600 };
    save.resData.addDecorate(frame);
    // The first call lets the frame end at `NOW + 3600`. The second must add its 3600 seconds to
    // that end and not start again from now, which gives `NOW + 7200`.
    save.resData.addDecorate(frame);
    const [owned] = save.resData.getDecorateDatas(pb.EnDecorateType.DECORATE_TYPE_AVATAR_BOX);
    expect(owned?.endTime).toBe(NOW + 7200);
  });
});
