/*
 * Checks the rules of the event through its controller: earning shells, drawing and closing
 * fields, spinning, exchanging treasures, and paying out leftovers. Each test gets a newly opened
 * event, then sets shells or record fields directly and moves the clock with `event.at`, whose
 * argument is in hours. Expected numbers come partly from the real tables, such as spin prices of
 * 5, 15 and 37 shells for the outer, middle and inner ring.
 */
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { recordBought } from '#activity/boughtTools';
import { type OpenEvent, openEvent } from '#activity/testing/openEvent';
import { newItem } from '#board/items/newItem';
import { BoardFuncHelper } from '#board/registry/BoardFuncHelper';
import { BornResult } from '#board/rules/BornResult';
import { createReward } from '#common/rewards/bundles';
import { GoddessDayBigRewardsModel, GoddessDayModel, PropsModel } from '#config/generated/models';
import { ZERO } from '#engine/math';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { PrefUtils } from '#framework/host/PrefUtils';
import { TipsManager } from '#framework/views/TipsManager';
import { EnRewardType } from '#schema/pb';
import { JackpotType, SpecialType } from './GoddessDayArg';
import { GoddessDayController } from './GoddessDayController';
import { RINGS } from './Rings';

const BASKET = '10111';

let event: OpenEvent<GoddessDayController>;
let wheel: GoddessDayController;
/**
 * Fails the test at once if there is no record, so the tests can use its fields without checks.
 */
const data = () => wheel.record ?? expect.fail();
const amount = (type: ResourceType) => event.save.resData.getResourceByType(type);
const hold = (shells: number) => event.save.resData.setResourceByType(ResourceType.Shell, shells);
const row = (id: string) => GoddessDayModel.getModelById(id) ?? expect.fail();
const on = (ring: JackpotType, special: SpecialType) =>
  GoddessDayModel.modelsArray.find((each) => each.jackpotType === ring && each.special === special) ?? expect.fail();

beforeEach(() => {
  event = openEvent(GoddessDayController, { startsRules: true });
  wheel = event.rules;
});

afterEach(() => {
  // Spies on prototypes and shared objects would otherwise stay active in the next test.
  vi.restoreAllMocks();
});

describe('shells', () => {
  const produce = (times = 1) => {
    const result = BornResult.success.setBornItem(newItem('10001'));
    result.producerId = BASKET;
    for (let time = 0; time < times; time++) wheel.earnShell(result, ZERO);
  };

  it('are given for spent energy, and the first one immediately if the player does not know the wheel', () => {
    produce();
    // The run starts with 25 shells. The first call adds one, and the score stays at 0.
    expect([wheel.shells, data().shellScore]).toEqual([26, 0]);
    // With 5 of 8 points, two calls reach 7, which is one short of a shell.
    Object.assign(data(), { shellTragetScore: 8, shellScore: 5 });
    produce(2);
    expect([wheel.shells, data().shellScore]).toEqual([26, 7]);
    // With this preference set, a call counts 2 points: 7 + 2 = 9 passes the target of 8, gives
    // one shell and carries 1 point over. Then a new target from 8 to 12 applies.
    PrefUtils.setBool(BoardFuncHelper.doubleBetPrefKeyFrom(), true);
    produce();
    expect([wheel.shells, data().shellScore]).toEqual([27, 1]);
    expect(data().shellTragetScore).toBeGreaterThanOrEqual(8);
    expect(data().shellTragetScore).toBeLessThanOrEqual(12);
  });

  it('are not given above the limit, and the player is told so five times', () => {
    const told = vi.spyOn(TipsManager.prototype, 'show');
    hold(200);
    produce(7);
    expect([wheel.shells, data().shellScore, told.mock.calls.length]).toEqual([200, 0, 5]);
    // The gift of 20 ignores the limit of 200. The second `takeGift` below returns an empty list,
    // because the gift can be taken once.
    wheel.takeGift();
    expect([wheel.shells, wheel.hasGift, wheel.takeGift()]).toEqual([220, false, []]);
  });
});

describe('the rings', () => {
  it('contain all required fields, and the way to the next ring at a fixed position', () => {
    // Fields are drawn at random, so one pass could succeed by luck.
    for (let time = 0; time < 20; time++) {
      for (const ring of RINGS) {
        const fields = wheel.rings.fieldsOf(ring);
        const must = GoddessDayModel.modelsArray.filter((each) => each.jackpotType === ring && each.mustShow);
        expect(fields).toEqual(expect.arrayContaining(must));
        // The set drops duplicates, so its size proves that the ring is full and has no field
        // twice. Ring numbers start at 1, hence the unused 0 in front.
        expect(new Set(fields).size).toBe([0, 20, 12, 4][ring]);
      }
      expect(data().outModelIds[8]).toBe('2310035');
      expect(row(data().middleModelIds[9] ?? '').special).toBe(SpecialType.NextCircle);
      // Empty lists count as too few fields, so `refresh` draws these two rings again and leaves
      // the inner ring as it is.
      data().outModelIds = [];
      data().middleModelIds = [];
      wheel.rings.refresh(JackpotType.Normal);
    }
  });

  it('close a field after it was won, and open it again later', async () => {
    const field = GoddessDayModel.modelsArray.find(({ CD }) => CD === 3600) ?? expect.fail();
    wheel.rings.startCooldown(field);
    expect(wheel.rings.cooldownOf(field.id)).toEqual({ seconds: 3600, share: 1, isUntilNewRings: false });
    // After half an hour, about 1800 of the 3600 seconds are left.
    await event.at(0.5);
    expect(wheel.rings.cooldownOf(field.id)?.share).toBeCloseTo(0.5, 2);
    // After a full hour the remaining time is 0, and only a time above 0 counts as closed.
    await event.at(1);
    expect(wheel.rings.cooldownOf(field.id)).toBeUndefined();
  });

  it('are drawn again when all fields of the inner ring were won', () => {
    const inner = wheel.rings.fieldsOf(JackpotType.In);
    const resting = GoddessDayModel.modelsArray.find(({ CD }) => CD > 0) ?? expect.fail();
    wheel.rings.startCooldown(resting);
    // Closes all inner fields but the first, so the inner ring is not yet won completely and
    // `refresh` must return false.
    for (const field of inner.slice(1)) wheel.rings.startCooldown(field);
    expect([wheel.rings.refresh(JackpotType.Normal), wheel.rings.openFieldsOn(JackpotType.In)]).toEqual([
      false,
      [inner[0]],
    ]);
    data().curTier = JackpotType.In;
    // This pays for exactly one spin on the inner ring. Only `inner[0]` is open there, so the
    // result is certain, and winning it completes the ring. The new draw also clears the cooldown
    // of `resting`.
    hold(37);
    expect(wheel.spin()).toMatchObject({ field: inner[0], ring: JackpotType.In, hasNewRings: true });
    expect([data().items, wheel.ring]).toEqual([[], JackpotType.Normal]);
  });

  it('are drawn again when the next ring has no open field', () => {
    for (const field of wheel.rings.fieldsOf(JackpotType.Middle)) {
      // -1 keeps a won field closed until the rings get new fields. `cooldownOf` reads this value
      // from the table row, so it must be set there.
      field.CD = -1;
      wheel.rings.startCooldown(field);
    }
    // The order matters: the outer ring still has open fields and changes nothing, then the middle
    // ring has none and causes the new draw.
    expect(RINGS.slice(0, 2).map((ring) => wheel.rings.refresh(ring))).toEqual([false, true]);
    expect(wheel.rings.openFieldsOn(JackpotType.Middle)).toHaveLength(12);
  });
});

describe('a spin', () => {
  it('gives energy, the way to the middle ring and a conch in the tutorial, for the first shells', () => {
    const before = amount(ResourceType.Power);
    // The argument selects the step of the tutorial. The three spins cost 5 + 5 + 15 = 25, which
    // uses up the starting shells.
    const [first, second, third] = [wheel.spin(1), wheel.spin(2), wheel.spin(3)];
    const [least] = first?.rewards ?? [];
    expect([first?.field.mustShow, amount(ResourceType.Power)]).toEqual([1, before + (least?.amount ?? 0)]);
    expect([second?.field.id, third?.field.special, third?.ring]).toEqual(['2310035', SpecialType.Conch, 2]);
    expect([wheel.shells, data().conch, wheel.ring]).toEqual([0, 1, JackpotType.Normal]);
    // The results are stored with the latest spin first.
    expect(data().results.map(({ id }) => id)).toEqual([third, second, first].map((spin) => spin?.field.id));
  });

  it('costs nothing if it is not possible', async () => {
    // One shell less than the price of the outer ring.
    hold(4);
    const before = data().serialization();
    expect([wheel.spin(), wheel.shells]).toEqual([undefined, 4]);
    // Now there are enough shells, so only the time can prevent the spin. The serialized record
    // shows that nothing else changed either.
    hold(30);
    await event.at(49);
    expect([wheel.spin(), wheel.shells, data().serialization()]).toEqual([undefined, 30, before]);
  });

  it('is followed by a spin on the outer ring, except after a way to the next ring', () => {
    hold(1000);
    const spinTo = (ring: JackpotType, field: GoddessDayModel) => {
      data().curTier = ring;
      // With a single open field the draw has one possible result. `refresh` asks the same method,
      // so the list must not be empty, or the rings would be drawn again.
      vi.spyOn(wheel.rings, 'openFieldsOn').mockReturnValue([field]);
      wheel.spin();
      return wheel.ring;
    };
    const [inward, coral] = [on(JackpotType.Middle, SpecialType.NextCircle), on(JackpotType.Middle, SpecialType.Coral)];
    // The way inward leads from ring 1 to 2 and from 2 to 3, and stays on 3. A coral leads back to
    // 1.
    expect([spinTo(1, inward), spinTo(2, inward), spinTo(3, inward), spinTo(2, coral)]).toEqual([2, 3, 3, 1]);
    expect([wheel.shells, data().coral]).toEqual([1000 - 5 - 15 - 37 - 15, 1]);
  });

  it('grants all rewards of a field, even if one of them is shells', () => {
    // Assigning to a new model leaves the row of the table unchanged.
    const field = Object.assign(new GoddessDayModel(), row('2310001'), { id: '7', reward: 'mixed' });
    const goods = { itemtype1: 1, item1: '40', itemnum1: 3, itemtype2: 1, item2: '3', itemnum2: 50 };
    PropsModel.modelsMap.set('mixed', Object.assign(new PropsModel(), PropsModel.modelsArray[0], goods));
    vi.spyOn(wheel.rings, 'openFieldsOn').mockReturnValue([field]);
    const coins = amount(ResourceType.Coin);
    wheel.spin();
    // 25 shells minus the price of 5 plus 3 from the reward leaves 23.
    expect([wheel.shells, amount(ResourceType.Coin)]).toEqual([25 - 5 + 3, coins + 50]);
  });
});

describe('treasures', () => {
  it('are exchanged for large prizes once, corals first', () => {
    Object.assign(data(), { coral: 7, conch: 3 });
    const energy = amount(ResourceType.Power);
    // A prize costs 3 treasures. Corals go from 7 to 4 to 1, then the conches go from 3 to 0, and
    // the fourth call finds too few of both.
    const prizes = Array.from({ length: 4 }, () => wheel.exchange()?.[0]?.amount ?? 0);
    expect(prizes.map((prize) => prize > 0)).toEqual([true, true, true, false]);
    expect([prizes[0], data().coral, data().conch]).toEqual([prizes[1], 1, 0]);
    expect(amount(ResourceType.Power)).toBe(energy + prizes.reduce((sum, each) => sum + each));
  });

  it('are kept if their large prize is missing in the table', () => {
    Object.assign(data(), { coral: 3, conch: 3 });
    // Leaves only the prize for conches. `exchange` then skips the corals and continues with the
    // conches instead of stopping.
    GoddessDayBigRewardsModel.modelsArray = GoddessDayBigRewardsModel.modelsArray.filter(
      ({ special }) => special === 2,
    );
    expect([wheel.exchange() !== undefined, wheel.exchange(), data().coral, data().conch]).toEqual([
      true,
      undefined,
      3,
      0,
    ]);
  });
});

describe('an event run', () => {
  it('starts with 25 shells, and keeps only that the player knows the wheel', () => {
    // These shells must not be added to the 25 of the next run.
    hold(99);
    Object.assign(data(), { coral: 2, curTier: 3, isCheckedFirstGuide: true, closedEndView: true, videoAdNumber: 1 });
    event.begin(2);
    expect(wheel.shells).toBe(25);
    expect(data()).toMatchObject({ activityId: '2', coral: 0, isCheckedFirstGuide: true, closedEndView: false });
    expect([wheel.ring, wheel.hasGift, data().outModelIds, data().results]).toEqual([1, true, [], []]);
  });

  it('exchanges the remaining shells for energy once', async () => {
    hold(37);
    Object.assign(data(), { isCheckedFirstGuide: true, conch: 3 });
    await event.at(49);
    const energy = amount(ResourceType.Power);
    expect(wheel.isButtonShow(() => wheel.isUnsettled)).toBe(true);
    const paid = wheel.settle();
    // The large prize for the 3 conches comes first in the list, and the energy for the shells
    // last, at one energy per shell.
    expect([paid.at(-1)?.amount, wheel.shells, data().conch]).toEqual([37, 0, 0]);
    expect(amount(ResourceType.Power)).toBe(energy + 37 + (paid[0]?.amount ?? 0));
    expect([wheel.settle(), wheel.isButtonShow(() => wheel.isUnsettled)]).toEqual([[], false]);
    // The automatic payment at this hour must not pay again what `settle` already paid.
    await event.at(73);
    expect(amount(ResourceType.Power)).toBe(energy + 37 + (paid[0]?.amount ?? 0));
  });

  it('gives more energy for bought shells', async () => {
    Object.assign(data(), { isCheckedFirstGuide: true });
    hold(37);
    // Only marks 20 of the 37 held shells as bought. These give 10 energy each and the others 1:
    // 20 * 10 + 17 = 217.
    recordBought([createReward(EnRewardType.REWARD_TYPE_SHELL, '', 20)]);
    await event.at(49);
    const energy = amount(ResourceType.Power);
    expect([wheel.energyForShells, wheel.settle().at(-1)?.amount]).toEqual([217, 217]);
    await event.at(73);
    expect(amount(ResourceType.Power)).toBe(energy + 217);
  });

  it('exchanges bought shells that are reported after the last page', async () => {
    Object.assign(data(), { isCheckedFirstGuide: true });
    hold(20);
    await event.at(49);
    wheel.settle();
    await event.at(73);
    // Read after both payments, so the 200 energy come from the late report alone.
    const energy = amount(ResourceType.Power);
    recordBought([createReward(EnRewardType.REWARD_TYPE_SHELL, '', 20)]);
    expect(amount(ResourceType.Power) - energy).toBe(200);
  });

  it('exchanges bought shells that arrive late, or keeps them for the next event run', async () => {
    Object.assign(data(), { isCheckedFirstGuide: true });
    await event.at(49);
    wheel.settle();
    const energy = amount(ResourceType.Power);
    // Arrives after `settle` and is not recorded as bought, so hour 73 pays one energy per shell.
    hold(20);
    await event.at(73);
    expect([wheel.shells, amount(ResourceType.Power) - energy]).toEqual([0, 20]);
    // Arrives after the last payment, so it is added to the 25 shells of the next run and gives no
    // energy.
    hold(30);
    event.begin(2);
    expect([wheel.shells, amount(ResourceType.Power) - energy]).toEqual([30 + 25, 20]);
  });

  // A player who does not know the wheel gets nothing for exactly the 25 starting shells. With 45,
  // all of them are paid, not only the 20 above the start.
  it.each([
    ['exchanges shells of players who do not return after the event', true, 20, 20],
    ['removes the first free shells of players who never used the wheel', false, 25, 0],
    ['exchanges bought shells that were never used', false, 45, 45],
  ])('%s', async (_, isCheckedFirstGuide, shells, gained) => {
    hold(shells);
    Object.assign(data(), { isCheckedFirstGuide });
    const energy = amount(ResourceType.Power);
    await event.at(49);
    // The end of play alone takes no shells. Without a call of `settle`, they are exchanged by
    // hour 73.
    expect(wheel.shells).toBe(shells);
    await event.at(73);
    expect([wheel.shells, amount(ResourceType.Power)]).toEqual([0, energy + gained]);
  });
});
