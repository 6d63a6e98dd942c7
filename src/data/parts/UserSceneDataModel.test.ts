/*
 * Checks that loading a save also restores the building steps that came before the saved ones.
 */
import { expect, it } from 'vitest';
import { SceneModel } from '#config/generated/models';
import { make } from '#schema/codec';
import { UserSceneDataSchema } from '#schema/pb';
import { fillTable } from '../testing/testTables';
import { UserSceneDataModel } from './UserSceneDataModel';

it('adds earlier building steps that an old save does not contain', () => {
  // Only `11` comes before `1`. Step `21` comes after it and `31` is unrelated, so neither may
  // appear.
  fillTable(SceneModel, [{ id: '11' }, { id: '1', unlockType: '11' }, { id: '21', unlockType: '1' }, { id: '31' }]);
  const save = make(UserSceneDataSchema, { unlockObjects: ['1'] });
  expect(new UserSceneDataModel().deserialization(save).allBuiltObjectIds.sort()).toEqual(['1', '11']);
});
