import { prefetchRequested } from '#common/prefetchRequested';
import { loadItemPicture } from '#common/rewards/itemPicture';
import { PlayerManager } from '#data/PlayerManager';
import { engine } from '#engine/Engine';
import { fetchPictures } from '#engine/fetchPictures';
import { AssetBundleInfoChecker } from '#framework/assets/AssetBundleInfoChecker';
import { AssetsManager } from '#framework/assets/AssetsManager';
import { Entry } from '#framework/Entry';
import { delayPromise } from '#framework/GameUtils';
import { registerClass } from '#framework/registry';
import { retryUntilLoaded } from '#framework/retryUntilLoaded';
import { Task } from '#framework/Task';
import { ViewManager } from '#framework/views/ViewManager';
import { waitAtMost } from '#framework/waitAtMost';
import { RoomResourceLoader } from '#rooms/RoomResourceLoader';
import { inCupModule } from './neighbours';

const FOLDERS = [
  'remote/-views/giftpack',
  'remote/-views/store',
  'remote/reward',
  'remote/-views/roomroadmap',
  'remote/-card/singlecard',
  'remote/-views/doublebet',
];

/** Seconds. */
const QUIET = 5;
/** Seconds in which nothing else takes part of the connection. */
const PATIENCE = 20;

/** Fetches ahead what the player will open next. Folders without content yet are passed over. */
@registerClass('PreloadRemoteTask')
export class PreloadRemoteTask extends Task {
  protected async onExecute(): Promise<void> {
    engine.assets.pages.postponesLate = false;
    await waitAtMost(PATIENCE, 'What the player needs first', fetchFirst());
    const assets = Entry.getManager(AssetsManager);
    const folders = [...FOLDERS];
    prefetchRequested.emit((...more) => void folders.push(...more));
    const present = folders.filter((folder) =>
      AssetBundleInfoChecker.assetBundleInfoForName(assets?.bundleNameFromDirectory(folder) ?? ''),
    );
    const fetchRest = () =>
      Promise.all([
        fetchBoardItems(),
        fetchLatePictures(),
        ...present.map((folder) => assets?.preloadAssetBundle(folder)),
      ]);
    await retryUntilLoaded('What the player opens next', fetchRest, () => true);
    this.onExecuteComplete(true);
  }
}

async function fetchFirst(): Promise<void> {
  await retryUntilLoaded('The pictures of the board', fetchBoard, () => true);
  await retryUntilLoaded('What a build shows', fetchBuild, () => true);
}

/** Most players go on to their board, where nothing may be missing. */
async function fetchBoard(): Promise<void> {
  const board = Entry.getController(inCupModule() ? 'CupBoardViewController' : 'BoardViewController')?.getView();
  if (board?.isValid()) await fetchPictures(board.boundNode);
}

/** The first furniture brings the first new level, and nobody can do anything until both have been shown. */
async function fetchBuild(): Promise<void> {
  const levelUp = Entry.getController('UpLevelViewController');
  const [cloud] = await Promise.all([
    RoomResourceLoader.loadNormalBuildAnimNode(),
    levelUp && Entry.getManager(ViewManager)?.preloadViewController(levelUp),
  ]);
  if (!cloud) throw new Error('The cloud of work did not come.');
}

async function fetchBoardItems(): Promise<void> {
  const grids = PlayerManager.instance?.userData.boardData?.gameBoard.boardGrids ?? [];
  const ids = new Set(grids.flatMap(({ item }) => (item?.itemId && !item.isInvisible ? [item.itemId] : [])));
  const pictures = await Promise.all([...ids].map((id) => loadItemPicture.ask(id)));
  for (const picture of pictures) picture?.page.fetch?.();
}

/** The first words and touches have the connection for themselves. */
async function fetchLatePictures(): Promise<void> {
  await delayPromise(QUIET);
  await engine.assets.pages.fetchLate();
}
