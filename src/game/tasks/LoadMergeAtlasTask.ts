import { ItemAltasDirectory, ItemAltasName } from '#board/items/ItemDefine';
import { loadItemPicture } from '#common/rewards/itemPicture';
import { MainboardModel } from '#config/generated/models';
import { AssetsManager } from '#framework/assets/AssetsManager';
import { PromiseError } from '#framework/async/PromiseError';
import { Task } from '#framework/async/Task';
import { registerClass } from '#framework/classes/registry';
import { Entry } from '#framework/Entry';
import { Logger } from '#framework/host/Logger';

const ATLAS = ItemAltasDirectory + ItemAltasName;

const logDelay = (error: unknown): void =>
  Logger.info('The pictures of the merge items could not be loaded early.', error);

/** Loads the atlas with the main board's items before the board is visible for the first time. */
@registerClass('LoadMergeAtlasTask')
export class LoadMergeAtlasTask extends Task {
  private static earlyLoad: Promise<void> | undefined;

  /** Starts to load the atlas during the login. */
  static loadAhead(): void {
    const assets = Entry.getManager(AssetsManager);
    if (!assets || LoadMergeAtlasTask.earlyLoad) return;
    LoadMergeAtlasTask.earlyLoad = assets.loadAtlasAsync(ATLAS).then(
      () => undefined,
      (error: unknown) => {
        LoadMergeAtlasTask.earlyLoad = undefined;
        logDelay(error);
      },
    );
  }

  protected async onExecute(): Promise<void> {
    const row = MainboardModel.getModelByIndex(0);
    if (!row) throw new PromiseError('The table "mainboards" is empty.');
    // If this fails, views that show the picture load it again.
    await loadItemPicture.ask(String(row.item))?.catch(logDelay);
    await LoadMergeAtlasTask.earlyLoad;
    if (LoadMergeAtlasTask.earlyLoad) Entry.getManager(AssetsManager)?.releaseAsset(ATLAS, 'spriteAtlas');
    LoadMergeAtlasTask.earlyLoad = undefined;
    this.onExecuteComplete(true);
  }
}
