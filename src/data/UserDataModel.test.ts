/*
 * Checks how the player's save gets from stored text into models and back. `load` puts a copy into
 * the preferences and then constructs a model, whose constructor reads the save from there, so
 * storing must come before constructing. Tests of the round trip change the first model, write it
 * with `synchronize` and construct a second one to see what survived. The storage, the ports and
 * the static `writesReadableSave` are shared between the cases, so the hooks below put them back.
 */
import { create, fromBinary, fromJson, type JsonObject, toBinary, toJson } from '@bufbuild/protobuf';
import { BinaryWriter, base64Decode, base64Encode, WireType } from '@bufbuild/protobuf/wire';
import { afterEach, beforeEach, describe, expect, it } from 'vitest';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { PrefUtils } from '#framework/host/PrefUtils';
import { connectPorts, resetPorts } from '#framework/host/ports';
import { TickManager } from '#framework/time/TickManager';
import * as pb from '#schema/pb';
import oldSaves from './fixtures/oldSaves.json';
import parts from './fixtures/parts.json';
import { joinParts } from './models/saveBytes';
import { UserModelOptions } from './models/UserModelOptions';
import { fillSaveTables } from './testing/testTables';
import { UserDataModel } from './UserDataModel';

/**
 * Must equal the model's `synchronizeKey`. Otherwise `load` would write a text that the model
 * never reads, and every save would look empty.
 */
const KEY = 'OrmelMerge-Beta-v8';
const NOW = 1_700_000_000;

/**
 * `fromJson` throws on fields that the schema lacks, so a misspelled field in a test save fails
 * here instead of being dropped.
 */
const stored = (json: object): pb.UserData => fromJson(pb.UserDataSchema, json as JsonObject);
const textOf = (save: pb.UserData): string => base64Encode(toBinary(pb.UserDataSchema, save));

/**
 * `copy` may be an encoded text or a readable object, because the model accepts both under
 * `userData`. An empty object gives a new player's save.
 */
function load(copy: unknown): UserDataModel {
  PrefUtils.setString(KEY, JSON.stringify({ userData: copy }));
  return new UserDataModel();
}

// The ports are reset before the storage is cleared, because one test connects a store that cannot
// write.
beforeEach(() => {
  resetPorts();
  connectPorts({ log: () => {} });
  PrefUtils.clearAll();
  fillSaveTables();
  TickManager.syncTimestamp(NOW);
});

// The flag is static, so a value set by one case would change the format that later cases write.
afterEach(() => {
  UserDataModel.writesReadableSave = true;
});

describe('the parts of the save', () => {
  const save = new Map(Object.entries(parts));
  // One case per part, so that a failure names the part. The expected side also passes through the
  // schema, which gives both sides the same JSON form.
  it.each([...save.keys()])('loads %s as it was stored', (field) => {
    const userData = load(textOf(stored(parts))).userDataModel;
    const json = toJson(pb.UserDataSchema, userData) as JsonObject;
    expect(json[field]).toEqual((toJson(pb.UserDataSchema, stored(parts)) as JsonObject)[field]);
  });

  // The compact local save is written from the joined parts, so joining them must give a valid
  // message of the whole save.
  it('has the same encoding by parts and as a whole', () => {
    const { parts: bytes, userData } = load(textOf(stored(parts))).getSyncData();
    expect(joinParts(bytes)).toEqual(toBinary(pb.UserDataSchema, userData));
  });
});

/**
 * These tests load local saves in old formats from fixtures/oldSaves.json. Never change these saves. Add new ones
 * instead.
 */
describe('loads old saves of players', () => {
  it('without counts of items', () => {
    const { playerData, resData, unclaimedData, taskData, sceneData } = load(oldSaves.beforeCounts.userData);
    expect([playerData.userId, playerData.level, playerData.version]).toEqual(['old', 4, 12]);
    expect(unclaimedData.unclaimedItemData.datas).toEqual([
      { itemId: '10001', count: 2 },
      { itemId: '10002', count: 1 },
    ]);
    expect([ResourceType.Power, ResourceType.Diamond].map((type) => resData.getResourceByType(type))).toEqual([
      100, 33,
    ]);
    // This time lies before `NOW`: loading must keep the start of the recovery and not move it to
    // the current time.
    expect(resData.getPowerRecoverData(ResourceType.Power).refreshTimestamp).toBe(1_650_000_100);
    expect(resData.serialization().resMap.map(({ type }) => type)).toEqual([1, 2]);
    expect([taskData.checkTaskComplete('2'), sceneData.hasObjectBuilt('1070101')]).toEqual([true, true]);
  });

  it('with all parts', () => {
    const old = fromBinary(pb.UserDataSchema, base64Decode(oldSaves.text.userData));
    const now = load(oldSaves.text.userData).userDataModel;
    // Loading may add parts that the old save lacks, so this only requires that nothing stored was
    // lost or altered.
    expect(toJson(pb.UserDataSchema, now)).toMatchObject(toJson(pb.UserDataSchema, old) as JsonObject);
  });
});

/** Returns an encoded board part with a field that only a newer version of the game knows. */
function createNewerBoardPart(): Uint8Array {
  const board = toBinary(
    pb.UserBoardDataSchema,
    create(pb.UserBoardDataSchema, { grids: [{ x: 1, y: 2, item: { id: '10001', customValue: 0 } }] }),
  );
  // An encoded message is a plain sequence of fields, so appended bytes count as one more field of
  // the board.
  return new Uint8Array([...board, ...unknownField()]);
}

const unknownField = () => new BinaryWriter().tag(99, WireType.LengthDelimited).string('later').finish();

/**
 * 3 is the field number of `boardData` in the save.
 */
const boardBytes = (save: UserDataModel): Uint8Array | undefined => save.getSyncData().parts.get(3);

describe('a part of a feature that is not loaded', () => {
  const bytes = createNewerBoardPart();
  const save = (): pb.UserData => create(pb.UserDataSchema, { boardData: fromBinary(pb.UserBoardDataSchema, bytes) });

  // The first load reads the encoded text. `synchronize` then writes the readable format, so the
  // second load covers the other path.
  it('stays unchanged in both formats of the local save', () => {
    const first = load(textOf(save()));
    expect(boardBytes(first)).toEqual(bytes);
    expect(first.stored('boardData')?.grids).toMatchObject([{ x: 1, y: 2 }]);
    first.synchronize();
    expect(boardBytes(new UserDataModel())).toEqual(bytes);
  });

  it('keeps unknown fields in parts that have a model', () => {
    const playerData = fromBinary(pb.UserPlayerDataSchema, unknownField());
    const first = load(textOf(create(pb.UserDataSchema, { playerData })));
    // The change forces the part to be encoded from its model, so passing the loaded bytes through
    // untouched would not be enough.
    first.playerData.level = 3;
    first.synchronize();
    expect(new UserDataModel().userDataModel.playerData).toMatchObject({ level: 3, $unknown: [{ no: 99 }] });
  });

  it('keeps records of unknown events', () => {
    const record = new BinaryWriter().tag(7, WireType.LengthDelimited).string('pet').finish();
    const petData = fromBinary(pb.PetActivityDataSchema, record);
    const loaded = load(textOf(create(pb.UserDataSchema, { activityData: { petData } })));
    const { userDataModel } = loaded;
    expect([loaded.activityData.stored('petData'), loaded.activityData.stored('skyData')]).toEqual([
      petData,
      undefined,
    ]);
    expect(toBinary(pb.PetActivityDataSchema, userDataModel.activityData?.petData ?? petData)).toEqual(record);
  });
});

describe('the local save', () => {
  it.each([true, false])('can be loaded in both formats (readable: %s)', (readable) => {
    const first = load(parts);
    UserDataModel.writesReadableSave = readable;
    // Zero is the amount most easily lost, since a missing resource and an empty one look alike to
    // a careless check.
    first.resData.setResourceByType(ResourceType.Diamond, 0);
    expect(first.synchronize()).toBe(true);
    const copy = JSON.parse(PrefUtils.getString(KEY)).userData;
    expect(typeof copy).toBe(readable ? 'object' : 'string');
    // Flipped before reading: the format must be recognised from the text itself, not from the
    // flag.
    UserDataModel.writesReadableSave = !readable;
    const second = new UserDataModel();
    expect(second.userDataModel).toEqual(first.userDataModel);
    expect(second.resData.getResourceByType(ResourceType.Diamond)).toBe(0);
  });

  // The damage sits at different depths: text that is not JSON, a copy that cannot be decoded, and
  // a field of the wrong type.
  it.each(['no json', '{"userData":"!!!"}', '{"userData":"AAAA"}', '{"userData":{"playerData":{"level":"x"}}}'])(
    'is kept under another key if it is damaged: %s',
    (text) => {
      PrefUtils.setString(KEY, text);
      const save = new UserDataModel();
      expect(save.wasLocalSaveUnreadable).toBe(true);
      expect(save.level).toBe(1);
      expect(PrefUtils.getString(`${KEY}-unreadable`)).toBe(text);
    },
  );

  it('returns false if the storage is full', () => {
    const save = load(parts);
    // Connected only after `load`, which itself needs a working store. The error must come back as
    // false instead of reaching the caller.
    connectPorts({
      store: {
        get: () => undefined,
        set: () => {
          throw new Error('full');
        },
        remove: () => {},
        clear: () => {},
      },
    });
    expect(save.synchronize()).toBe(false);
  });

  it('loads only the player data for the login', () => {
    PrefUtils.setString(KEY, JSON.stringify({ userData: parts }));
    const save = new UserDataModel(UserModelOptions.Player);
    expect(save.userId).toBe('u1');
    expect(['playerData', 'activitySceneData', 'resData', 'entrustData'].map((part) => save.has(part))).toEqual([
      true,
      true,
      false,
      false,
    ]);
    // A part that was not loaded throws with its name, so it cannot be mistaken for an empty one.
    expect(() => save.resData).toThrow('resData');
  });
});

describe('the server save at the login', () => {
  // The local save has version 41 and level 7, the server's has level 3, so the level shows which
  // one won. 42 is above 41 and replaces it, 41 is not above and is refused, and the forced 2 even
  // lowers the version.
  it.each([
    { name: 'replaces the local save if it is newer', version: 42, force: false, level: 3, kept: 42 },
    { name: 'changes nothing if the version is equal', version: 41, force: false, level: 7, kept: 41 },
    { name: 'replaces the local save if that is forced', version: 2, force: true, level: 3, kept: 2 },
  ])('$name', ({ version, force, level, kept }) => {
    const save = load(parts);
    const data = stored({ playerData: { userId: 'u1', level: 3, version } });
    expect(save.override({ version, data }, force)).toBe(level === 3);
    expect([save.level, save.version]).toEqual([level, kept]);
  });

  it('is merged with a save of the same player that was set aside', () => {
    const refused = load(parts);
    refused.setAside();
    expect(refused.userId).toBe('');
    // The player logs in again, but the game ends before it writes a save. Then another player logs in.
    refused.playerData.updatePlayerData({ uid: 'u1', token: 'secret' });
    // Nothing is stored under `KEY` now, so this call must move nothing. Moving would first clear
    // the save set aside before, and the level 7 expected below would be gone.
    refused.setAside();
    const save = new UserDataModel();
    expect(save.restoreSetAsideSave('other')).toBe(false);
    expect(save.restoreSetAsideSave('u1')).toBe(true);
    expect(save.level).toBe(7);
  });
});

describe('changes by the server', () => {
  it('replace only allowed parts that they contain', () => {
    const save = load(parts);
    // Coins are replaced, the scene is ignored though it is sent, and the received items stay
    // because `propertyData` is absent.
    save.overrideUserDataDelta(stored({ resourceData: { resMap: [{ type: 3, value: 5 }] }, sceneData: { id: '9' } }));
    expect(save.resData.getResourceByType(ResourceType.Coin)).toBe(5);
    expect(save.sceneData.currentRoomId).toBe('1060002');
    expect(save.unclaimedData.unclaimedItemData.count).toBe(4);
  });

  it('remove received items and stored items that they do not contain, but lock no slot', () => {
    const save = load(parts);
    // Here `propertyData` is present, so what it leaves out counts as removed: the received items
    // go, and the second slot is emptied but stays unlocked.
    save.overrideUserDataDelta(stored({ propertyData: { warehouseGrids: [{ id: '1', item: { id: '10001' } }] } }));
    expect(save.unclaimedData.unclaimedItemData.count).toBe(0);
    expect(save.unclaimedData.wareHouseDatas.map((slot) => [slot.unlocked, slot.isFilled])).toEqual([
      [true, true],
      [true, false],
    ]);
  });
});

it('keeps the account when the progress is reset', () => {
  const save = load(parts);
  // Account and version stay because the player data is carried over. The other parts start anew,
  // which puts the player back in room 1060001.
  save.clearData();
  const { userId, userToken, version, level, totalBornStar } = save.playerData;
  expect({ userId, userToken, version, level, totalBornStar }).toEqual({
    userId: 'u1',
    userToken: 't1',
    version: 41,
    level: 1,
    totalBornStar: 0,
  });
  expect(save.sceneData.currentRoomId).toBe('1060001');
});

it('raises the level only with enough experience, and uses the last row for levels beyond the table', () => {
  const save = load({});
  save.resData.setResourceByType(ResourceType.Exp, 18);
  // The first two upgrades spend 11 of the 18 experience. The remaining 7 do not cover the third,
  // which must fail without spending them.
  expect([save.upgrade(), save.upgrade(), save.upgrade()]).toEqual([true, true, false]);
  expect(save.level).toBe(3);
  expect(save.resData.getResourceByType(ResourceType.Exp)).toBe(7);
});
