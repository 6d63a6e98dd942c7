/*
 * Downloads files in two stages. First come the pictures on the current board and then the
 * animation for new furniture; afterwards board items, postponed pictures and whole folders load
 * side by side. Between the stages, other features add their folders through `prefetchRequested`.
 * The downloads of both stages go through `retryUntilLoaded()`, and the task completes after the
 * second stage.
 */
import { prefetchRequested } from '#common/prefetchRequested';
import { loadItemPicture } from '#common/rewards/itemPicture';
import { PlayerManager } from '#data/PlayerManager';
import { engine } from '#engine/Engine';
import { fetchPictures } from '#engine/fetchPictures';
import { AssetBundleInfoChecker } from '#framework/assets/AssetBundleInfoChecker';
import { AssetsManager } from '#framework/assets/AssetsManager';
import { retryUntilLoaded } from '#framework/assets/retryUntilLoaded';
import { Task } from '#framework/async/Task';
import { waitAtMost } from '#framework/async/waitAtMost';
import { registerClass } from '#framework/classes/registry';
import { Entry } from '#framework/Entry';
import { delayPromise } from '#framework/utils/GameUtils';
import { ViewManager } from '#framework/views/ViewManager';
import { RoomResourceLoader } from '#rooms/RoomResourceLoader';
import { inCupModule } from './currentModule';

const FOLDERS = [
  'remote/-views/giftpack',
  'remote/-views/store',
  'remote/reward',
  'remote/-views/roomroadmap',
  'remote/-card/singlecard',
  'remote/-views/doublebet',
];

const LATE_PICTURES_DELAY_SECONDS = 5;
/** Other downloads wait at most this long for the files that the player needs first. */
const MAX_FIRST_SECONDS = 20;

/** Downloads what the player may open next. Skips folders that have no content. */
@registerClass('PreloadRemoteTask')
export class PreloadRemoteTask extends Task {
  protected async onExecute(): Promise<void> {
    engine.assets.pages.postponesLate = false;
    await waitAtMost(MAX_FIRST_SECONDS, 'The files that the player needs first', fetchFirst());
    const assets = Entry.getManager(AssetsManager);
    // A copy, because the listeners' folders are pushed into it. Pushing into `FOLDERS` would make
    // that list grow with each run.
    const folders = [...FOLDERS];
    // Listeners must call `add` during `emit()`. The filter below runs right afterwards, so a
    // folder that is added later is not in its result.
    prefetchRequested.emit((...more) => void folders.push(...more));
    const existingFolders = folders.filter((folder) =>
      AssetBundleInfoChecker.assetBundleInfoForName(assets?.bundleNameFromDirectory(folder) ?? ''),
    );
    // A function, so that each call starts all of these downloads again. A single rejection fails
    // the whole group.
    const fetchRest = () =>
      Promise.all([
        fetchBoardItems(),
        fetchLatePictures(),
        ...existingFolders.map((folder) => assets?.preloadAssetBundle(folder)),
      ]);
    await retryUntilLoaded('The files for the next pages', fetchRest, () => true);
    this.onExecuteComplete(true);
  }
}

async function fetchFirst(): Promise<void> {
  await retryUntilLoaded('The pictures of the board', fetchBoard, () => true);
  await retryUntilLoaded('The animation for new furniture', fetchBuildAnimation, () => true);
}

/** Downloads the pictures that the board shows. */
async function fetchBoard(): Promise<void> {
  const board = Entry.getController(inCupModule() ? 'CupBoardViewController' : 'BoardViewController')?.getView();
  // Without a valid view, this resolves without downloading anything, so the first stage goes on
  // with the animation.
  if (board?.isValid()) await fetchPictures(board.boundNode);
}

/** Downloads the animation for new furniture, and the level-up window. */
async function fetchBuildAnimation(): Promise<void> {
  const levelUp = Entry.getController('UpLevelViewController');
  const [animationNode] = await Promise.all([
    RoomResourceLoader.loadNormalBuildAnimNode(),
    levelUp && Entry.getManager(ViewManager)?.preloadViewController(levelUp),
  ]);
  // Turns a missing node into a rejection. Otherwise, a load that ends without a node would look
  // successful.
  if (!animationNode) throw new Error('The animation for new furniture could not be loaded.');
}

async function fetchBoardItems(): Promise<void> {
  const grids = PlayerManager.instance?.userData.boardData?.gameBoard.boardGrids ?? [];
  // Items that occur several times are asked for once; empty cells and invisible items are left
  // out. For example, two visible items 5 and an invisible 7 give the set {5}.
  const ids = new Set(grids.flatMap(({ item }) => (item?.itemId && !item.isInvisible ? [item.itemId] : [])));
  const pictures = await Promise.all([...ids].map((id) => loadItemPicture.ask(id)));
  for (const picture of pictures) picture?.page.fetch?.();
}

/**
 * Downloads the pictures that were postponed at the start. Waits some seconds first, because other files are more
 * urgent.
 */
async function fetchLatePictures(): Promise<void> {
  await delayPromise(LATE_PICTURES_DELAY_SECONDS);
  await engine.assets.pages.fetchLate();
}
