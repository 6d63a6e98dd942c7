import { expect, it } from 'vitest';
import { SceneModel } from '#config/generated/models';
import { make } from '#schema/codec';
import { UserSceneDataSchema } from '#schema/pb';
import { fillTable } from '../testTables';
import { UserSceneDataModel } from './UserSceneDataModel';

it('knows the steps before those that an older save has built', () => {
  fillTable(SceneModel, [{ id: '11' }, { id: '1', unlockType: '11' }, { id: '21', unlockType: '1' }, { id: '31' }]);
  const save = make(UserSceneDataSchema, { unlockObjects: ['1'] });
  expect(new UserSceneDataModel().deserialization(save).allBuiltObjectIds.sort()).toEqual(['1', '11']);
});
