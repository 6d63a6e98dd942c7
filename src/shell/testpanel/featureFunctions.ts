/*
 * Supplies the test panel's buttons for cards, shop, gift packs, piggy bank, event rooms and
 * single events. Some entries change the save or a controller's data directly through the helpers
 * above the list. Entries made with `ofEvent` merely pass the press on to the action registered
 * under their key. Controllers are looked up at each press, and a missing one makes the press do
 * nothing.
 */
import { MaincardModel, SeasoncardModel, VipareaModel } from '#config/generated/models';
import { GetType } from '#data/enums/GetType';
import { PlayerManager } from '#data/PlayerManager';
import { BuiltObjects } from '#data/parts/BuiltObjects';
import type { Point } from '#engine/math';
import { Entry } from '#framework/Entry';
import { make } from '#schema/codec';
import { BankDataSchema } from '#schema/pb';
import { ofEvent, type TestFunction } from './testFunctions';

/**
 * The tester enters a position in this list, counted from 1, so the order matters.
 */
const PAY_TAGS = ['1290003', '1290004', '1290005', '1290006', '1290007', '1290008'];

const shop = () => Entry.getController('LittleShopViewController')?.shopData;
/**
 * Packs without a record are left out, and without the controller the list is empty.
 */
const packs = () => (Entry.getController('ThreeGiftController')?.packs ?? []).flatMap(({ record }) => record ?? []);

/** Gives the player a card, or all cards of a group. */
function giveCards(id: string): void {
  const group = [...MaincardModel.modelsArray, ...SeasoncardModel.modelsArray].filter(({ groupId }) => groupId === id);
  // An id that matches no group is taken as the id of a single card. If three cards share the
  // group id, all three are added.
  for (const cardId of group.length ? group.map((card) => card.id) : [id]) {
    Entry.getController('CardController')?.addCard(cardId, GetType.GM);
  }
}

/** Removes the last built stage from each room of an event, so that it can be built again. */
function reopenEventRooms(): void {
  for (const { id } of VipareaModel.modelsArray) {
    const room = PlayerManager.instance?.userData.activitySceneData.getSceneData(id);
    if (!room) continue;
    room.isComplete = false;
    // Keeps all built objects but the last: from [a, b, c] remain [a, b]. `isComplete` must be
    // reset as well, since the room is no longer finished.
    room.objects = new BuiltObjects(room.allBuiltObjectIds.slice(0, -1));
  }
}

/** Resets the piggy bank, then adds the diamonds for an order with one star. */
function fillBank(from: Point): void {
  const save = PlayerManager.instance?.userData.activityData;
  // Puts an empty record in place first. The refresh and the new score then work on it and not on
  // the old amount.
  if (save) save.bankData = make(BankDataSchema);
  const bank = Entry.getController('BankController');
  bank?.checkRefresh();
  bank?.tryAddScore(1, from);
}

function setPayTag(text: string): void {
  // The text "2" gives index 1 and so '1290004'. Texts such as "0", "7" or "abc" find no entry,
  // and nothing changes.
  const payTagId = PAY_TAGS[Number(text) - 1];
  if (payTagId) for (const record of [shop(), ...packs()]) if (record) record.payTagId = payTagId;
}

/**
 * Puts the shop and all gift packs into the same group. The text is stored as entered, without a
 * check.
 */
function setGroup(groupId: string): void {
  for (const record of [shop(), ...packs()]) if (record) record.groupId = groupId;
}

/** Buttons for single features and events. */
export const FEATURE_FUNCTIONS: readonly TestFunction[] = [
  { key: 'AddQuanYi', name: '添加卡牌', placeholder: '请输入权限id', run: (_from, id) => giveCards(id) },
  { key: 'ShowStory', name: '加储存罐', run: fillBank },
  ofEvent('AddFlower', '100花朵'),
  ofEvent('AddPluzz', '添加碎片'),
  ofEvent('AddFansCount', '自己粉丝数'),
  ofEvent('AddAIFansCount', 'AI粉丝数'),
  ofEvent('LogSyncCount', '金豆'),
  ofEvent('AddFireflyMatchScore', '增加萤火虫竞赛积分'),
  ofEvent('PayTest', '隐藏支付'),
  ofEvent('MiniBoardMerge', '必合成小棋盘'),
  { key: 'Vip', name: 'Vip测试', run: () => Entry.getController('VipServiceViewController')?.showView() },
  ofEvent('AddScratchCoin', '添加100瓜瓜币'),
  { key: 'giftPayLayer', name: '付给分层', placeholder: '请输入用户标签类型', run: (_from, text) => setPayTag(text) },
  ofEvent('AddBanger', '添加爆竹'),
  {
    key: 'Dialog',
    name: '显示对话',
    placeholder: '请输入对话id',
    run: (_from, id) => Entry.getController('EntrustDialogViewController')?.showDialog(id),
  },
  { key: 'ClearActRoom', name: '清理活动房间数据', run: reopenEventRooms },
  {
    key: 'unlimitedGiftPoints',
    name: '无尽礼包积分',
    placeholder: '请输入积分',
    run: (_from, points) => {
      // Reads the leading digits: "120" and "120x" both give 120. A text without a number gives 0.
      const data = shop();
      if (data) data.points = Number.parseInt(points, 10) || 0;
    },
  },
  { key: 'LittleShopGroupId', name: '小卖部分组', placeholder: '请输入分组Id', run: (_from, id) => setGroup(id) },
];
