/*
 * Checks how config rows get from an encrypted file into the static tables of the row classes, and
 * how they are found there. The tests share these tables, so the packaged rows are loaded again
 * before each test. The bytes come from memory through the `readBytes` argument.
 */
import { beforeEach, expect, test } from 'vitest';
import { buildSettings } from '#platform/buildSettings';
import { encode, make } from '#schema/codec';
import { ClientConfigSchema, NsGameConfigSchema } from '#schema/pb';
import { BytesCrypto } from './BytesCrypto';
import { ClientConfigManager } from './ClientConfigManager';
import { CardBoxModel, MergeItemModel, PackArrayModel, PackModel } from './generated/models';
import { ManagerConfig } from './ManagerConfig';

const packaged = make(ClientConfigSchema, {
  packs: [
    { id: 30016, unlockprice: 0 },
    { id: '30016', unlockprice: 5 },
  ],
  packArrays: [{ id: '9990005', unlockprice: '20,35' }, { id: '9990012' }],
  cardBoxs: [{ id: '1350001', dropProb: '50,30' }],
  mergeItems: [{ id: '10001' }],
});

beforeEach(async () => {
  const file = BytesCrypto.encrypt(encode(ClientConfigSchema, packaged), buildSettings.configKey);
  await ClientConfigManager.loadBytes(async () => file);
});

test('finds rows by id and by index', () => {
  // Both packs have the id 30016: the map keeps the later row, with 5, while the array keeps both.
  expect(PackModel.getModelById('30016')?.unlockprice).toBe(5);
  expect(PackModel.modelsArray.map((row) => row.unlockprice)).toEqual([0, 5]);
  expect(PackModel.getModelByIndex(2)).toBeNull();
  expect(PackArrayModel.modelsArray.map((row) => row.unlockprice)).toEqual([['20', '35'], []]);
  expect(CardBoxModel.getModelById('1350001')?.dropProb).toEqual([50, 30]);
});

test('replaces only the tables that are part of a server response', () => {
  // `clear` assigns a new array, so this one still has its two rows after the override.
  const before = PackModel.modelsArray;
  ClientConfigManager.override(make(NsGameConfigSchema, { packs: [{ id: '30071', unlockprice: 10 }] }));
  expect(PackModel.getModelById('30016')).toBeUndefined();
  expect(PackModel.getModelById('30071')?.unlockprice).toBe(10);
  expect(before).toHaveLength(2);
  // The response has no merge items, so `override` skips that table.
  expect(MergeItemModel.modelsArray).toHaveLength(1);
});

test('finds a row class by its name', () => {
  // The name is turned into a table key: "MergeItemModel" becomes "mergeItems".
  expect(ManagerConfig.modelNamed('MergeItemModel')).toBe(MergeItemModel);
  expect(ManagerConfig.modelNamed('GamecircleTasksModel')).toBeDefined();
  expect(ManagerConfig.modelNamed('toString')).toBeUndefined();
  // Adding or removing a table changes this number.
  expect(ManagerConfig.fields).toHaveLength(139);
});

test('rejects a damaged file', async () => {
  await expect(ClientConfigManager.loadBytes(async () => new Uint8Array([1, 2, 3, 4]))).rejects.toThrow();
});
