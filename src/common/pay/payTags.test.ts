/*
 * Checks which pay tag a player gets from the server's value and the day, and which recharge sum
 * decides whether the player becomes a VIP. Each test starts on a new stage with the clock at
 * `START`, while the tables are read just once.
 */
import { beforeEach, expect, test } from 'vitest';
import { ClientConfigManager } from '#config/ClientConfigManager';
import { PlayerManager } from '#data/PlayerManager';
import { TickManager } from '#framework/time/TickManager';
import { Stage } from '#hosts/headless/Stage';
import { readConfig } from '#tools/schema/packConfig';
import { PlayerPayTagManager, UserPayType, UserPayTypeID } from './PlayerPayTagManager';

const START = 1_800_000_000;
const tables = readConfig(['content/tables']);
/**
 * A function, because `beforeEach` adds a new `PlayerManager` for each test. It fails the test if
 * there is no instance.
 */
const save = () => PlayerManager.instance?.userData.playerData ?? expect.fail();
let tags: PlayerPayTagManager;

beforeEach(() => {
  const stage = new Stage();
  TickManager.syncTimestamp(START);
  stage.entry.addManager(PlayerManager);
  tags = stage.entry.addManager(PlayerPayTagManager);
  ClientConfigManager.override(tables);
  PlayerPayTagManager.userPayTag = '';
});

test('uses the pay tag of the server, or one for the first or a later day if it is invalid', () => {
  expect([PlayerPayTagManager.userPayTag, tags.getPayType()]).toEqual(['1290007', UserPayType.UnPayUser]);
  // Moves the clock by one day in seconds. The tag changes with the clock alone, without a new
  // assignment.
  TickManager.syncTimestamp(START + 86_400);
  expect([PlayerPayTagManager.userPayTag, tags.getPayType()]).toEqual(['1290006', UserPayType.PayUser]);
  PlayerPayTagManager.userPayTag = 'nobody';
  expect(PlayerPayTagManager.userPayTag).toBe('1290006');
  PlayerPayTagManager.userPayTag = UserPayTypeID.BigPayUser;
  expect(tags.getPayTagModel()?.id).toBe('1290003');
});

test('uses the larger sum of save and server, and makes the player a VIP above the limit', () => {
  tags.addRechargeAmount(1200);
  // The server's sum is divided by 100: 100,000 becomes 1000, which is less than the 1200 in the
  // save. Later, 199,900 becomes 1999 and replaces the 1200.
  PlayerPayTagManager.initUserRechargeAmount(100_000);
  expect(tags.rechargeAmount).toBe(1200);
  PlayerPayTagManager.initUserRechargeAmount(199_900);
  PlayerPayTagManager.markVipUserTag();
  expect([tags.rechargeAmount, save().vipUserData.isVip ?? false]).toEqual([1999, false]);
  // 1999 did not make the player a VIP, but 1999 + 1 = 2000 does.
  tags.addRechargeAmount(1);
  PlayerPayTagManager.markVipUserTag();
  expect(save().vipUserData.isVip).toBe(true);
});
