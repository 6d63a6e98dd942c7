/*
 * Feeds `DisplayCheck` a status bar whose level differs from the save, and passes the time by hand
 * to see when that difference becomes a fault.
 */
import { expect, it, vi } from 'vitest';
import { BoardController } from '#board/registry/BoardController';
import { PlayerManager } from '#data/PlayerManager';
import { UserDataModel } from '#data/UserDataModel';
import { Entry } from '#framework/Entry';
import { LoadingManager } from '#framework/views/LoadingManager';
import { DisplayCheck } from './DisplayCheck';

it('reports a wrong counter after several seconds, but does not count the time under a loading indicator', () => {
  const level = { text: '7', node: { activeInHierarchy: true } };
  // Labels of other counters are undefined, so `findWrongCounters` skips them and only the level
  // can differ.
  const bar = { getComponentWithName: (name: string) => (name === 'level_label' ? level : undefined) };
  vi.spyOn(Entry, 'getController').mockReturnValue({ getView: () => bar } as never);
  vi.spyOn(PlayerManager, 'instance', 'get').mockReturnValue({ userData: new UserDataModel() } as PlayerManager);
  vi.spyOn(BoardController, 'getCurBoard').mockReturnValue(undefined);
  const loading = { isLoading: true };
  vi.spyOn(LoadingManager, 'instance', 'get').mockReturnValue(loading as LoadingManager);
  const check = new DisplayCheck();
  const faultsAfter = (second: number) => {
    check.watch(second);
    return check.faults.size;
  };
  expect([0, 15, 30].map(faultsAfter)).toEqual([0, 0, 0]);
  loading.isLoading = false;
  // The step to 45 adds nothing, because the previous call still saw the loading indicator. At 50,
  // 5 active seconds are within the limit of 8. At 60, 15 exceed it.
  expect([45, 50, 60].map(faultsAfter)).toEqual([0, 0, 1]);
});
