import { ItemAltasDirectory, ItemAltasName } from '#board/items/ItemDefine';
import { loadItemPicture } from '#common/rewards/itemPicture';
import { MainboardModel } from '#config/generated/models';
import { AssetsManager } from '#framework/assets/AssetsManager';
import { Entry } from '#framework/Entry';
import { Logger } from '#framework/Logger';
import { PromiseError } from '#framework/PromiseError';
import { registerClass } from '#framework/registry';
import { Task } from '#framework/Task';

const ATLAS = ItemAltasDirectory + ItemAltasName;

const tellLate = (error: unknown): void => Logger.info('The pictures of the merge items come later.', error);

/** Loads the pictures of the merge items before the board is first seen. */
@registerClass('LoadMergeAtlasTask')
export class LoadMergeAtlasTask extends Task {
  private static early: Promise<void> | undefined;

  /** They are the largest pictures of all, and the login mostly waits: they may come meanwhile. */
  static loadAhead(): void {
    const assets = Entry.getManager(AssetsManager);
    if (!assets || LoadMergeAtlasTask.early) return;
    LoadMergeAtlasTask.early = assets.loadAtlasAsync(ATLAS).then(
      () => undefined,
      (error: unknown) => {
        LoadMergeAtlasTask.early = undefined;
        tellLate(error);
      },
    );
  }

  protected async onExecute(): Promise<void> {
    const row = MainboardModel.getModelByIndex(0);
    if (!row) throw new PromiseError('The table "mainboards" is empty.');
    // Whatever shows them asks for them until they come.
    await loadItemPicture.ask(String(row.item))?.catch(tellLate);
    await LoadMergeAtlasTask.early;
    if (LoadMergeAtlasTask.early) Entry.getManager(AssetsManager)?.releaseAsset(ATLAS, 'spriteAtlas');
    LoadMergeAtlasTask.early = undefined;
    this.onExecuteComplete(true);
  }
}
