import { beforeEach, expect, test } from 'vitest';
import { ClientConfigManager } from '#config/ClientConfigManager';
import { PlayerManager } from '#data/PlayerManager';
import { TickManager } from '#framework/TickManager';
import { Stage } from '#hosts/headless/Stage';
import { readConfig } from '#tools/schema/packConfig';
import { PlayerPayTagManager, UserPayType, UserPayTypeID } from './PlayerPayTagManager';

const START = 1_800_000_000;
const tables = readConfig(['content/tables']);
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

test("the server's tag counts; without a valid one it is a newcomer's, and a small payer's from the second day on", () => {
  expect([PlayerPayTagManager.userPayTag, tags.getPayType()]).toEqual(['1290007', UserPayType.UnPayUser]);
  TickManager.syncTimestamp(START + 86_400);
  expect([PlayerPayTagManager.userPayTag, tags.getPayType()]).toEqual(['1290006', UserPayType.PayUser]);
  PlayerPayTagManager.userPayTag = 'nobody';
  expect(PlayerPayTagManager.userPayTag).toBe('1290006');
  PlayerPayTagManager.userPayTag = UserPayTypeID.BigPayUser;
  expect(tags.getPayTagModel()?.id).toBe('1290003');
});

test('what was paid is the larger of both sums, and large sums make a VIP', () => {
  tags.addRechargeAmount(1200);
  PlayerPayTagManager.initUserRechargeAmount(100_000);
  expect(tags.rechargeAmount).toBe(1200);
  PlayerPayTagManager.initUserRechargeAmount(199_900);
  PlayerPayTagManager.markVipUserTag();
  expect([tags.rechargeAmount, save().vipUserData.isVip ?? false]).toEqual([1999, false]);
  tags.addRechargeAmount(1);
  PlayerPayTagManager.markVipUserTag();
  expect(save().vipUserData.isVip).toBe(true);
});
