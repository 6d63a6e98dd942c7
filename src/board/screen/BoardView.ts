import { PlayerManager } from '#data/PlayerManager';
import { registerClass } from '#framework/registry';
import type { BaseBoardData } from '../data/BaseBoardData';
import { BaseBoardView } from './BaseBoardView';

/** The screen of the main board. */
@registerClass('BoardView')
export class BoardView extends BaseBoardView {
  viewPrefabDirectory(): string {
    return 'gameassets/-views/board-2';
  }

  get boardData(): BaseBoardData {
    const data = PlayerManager.instance?.userData.boardData?.boardData;
    if (!data) throw new Error('The main board cannot be shown: the save has not been loaded.');
    return data;
  }

  override onFocusEnd(): void {
    this.gameBoardView?.onFocusEnd();
  }
}
