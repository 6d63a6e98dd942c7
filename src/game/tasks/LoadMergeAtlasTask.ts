import { loadItemPicture } from '#common/rewards/itemPicture';
import { MainboardModel } from '#config/generated/models';
import { PromiseError } from '#framework/PromiseError';
import { registerClass } from '#framework/registry';
import { Task } from '#framework/Task';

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
