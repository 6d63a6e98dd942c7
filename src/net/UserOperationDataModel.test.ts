/*
 * Tests the upload cycle of the gain log: `beginUpdate` sets gains aside, then `rollback` returns
 * them or `endUpdate` drops them. The checks decode the serialized bytes, which contain only
 * pending gains.
 */
import { expect, test } from 'vitest';
import { GetType } from '#data/enums/GetType';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { decode } from '#schema/codec';
import { UserOperationSchema } from '#schema/pb';
import { UserOperationDataModel } from './UserOperationDataModel';

const logOf = (model: UserOperationDataModel): string[] =>
  decode(UserOperationSchema, model.serialization().data ?? new Uint8Array()).oprs.map(
    ({ type, id, source, change }) => `${type}:${id} from ${source} +${change}`,
  );

test('sends each gain once, and again in the same order if the upload fails', () => {
  const log = new UserOperationDataModel();
  const gain = (change: number, source = GetType.Mail) =>
    log.appendResourceChange(ResourceType.Diamond, source, change);
  // This gain and the next are dropped: an entry needs a source above 0 and a change other than 0.
  gain(5, GetType.None);
  gain(0);
  gain(3);
  gain(3);
  expect(logOf(log)).toEqual(['1:2 from 8 +3', '1:2 from 8 +3']);

  const first = log.serialization();
  // Each sent gain removes one equal pending entry, so both gains of 3 leave the log.
  log.beginUpdate(first.data ?? new Uint8Array());
  expect(log.serialization().data).toHaveLength(0);
  gain(4);
  log.rollback();
  expect(logOf(log)).toEqual(['1:2 from 8 +3', '1:2 from 8 +3', '1:2 from 8 +4']);

  log.beginUpdate(log.serialization().data ?? new Uint8Array());
  // Arrives during the upload, so `endUpdate` must keep it.
  log.appendUnclaimChange('10001', GetType.Task, 1);
  log.endUpdate();
  log.rollback();
  expect(logOf(log)).toEqual(['2:10001 from 6 +1']);
  expect(logOf(new UserOperationDataModel().deserialization(log.serialization()))).toEqual(['2:10001 from 6 +1']);
});
