import { MainboardModel } from '#config/generated/models';
import { PromiseError } from '#framework/PromiseError';
import { Question } from '#framework/Question';
import { registerClass } from '#framework/registry';
import { Task } from '#framework/Task';

/** Brings an item's picture and with it the atlas of all items; the board answers. */
export const loadItemPicture = new Question<[itemId: string], Promise<unknown> | undefined>(undefined);

/** Loads the pictures of the merge items before the board is first seen. */
@registerClass('LoadMergeAtlasTask')
export class LoadMergeAtlasTask extends Task {
  protected async onExecute(): Promise<void> {
    const row = MainboardModel.getModelByIndex(0);
    if (!row) throw new PromiseError('The table "mainboards" is empty.');
    await loadItemPicture.ask(String(row.item));
    this.onExecuteComplete(true);
  }
}
