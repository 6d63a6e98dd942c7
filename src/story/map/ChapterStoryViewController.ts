import type { Prefab } from '#engine/assets/assets';
import { AssetsManager } from '#framework/assets/AssetsManager';
import { registerClass } from '#framework/classes/registry';
import { Entry } from '#framework/Entry';
import { Logger } from '#framework/host/Logger';
import { ports } from '#framework/host/ports';
import { BaseViewController } from '#framework/views/BaseViewController';
import type { PassRoomInfo } from '#rooms/flows/completeRoom';
import { RoomResourceLoader } from '#rooms/RoomResourceLoader';
import type { ChapterStoryView } from './ChapterStoryView';

const folderOf = (chapterId: string): string => `remote/-story/chapter${chapterId}`;

/**
 * Shows the story at the start of a chapter, before the first room of the chapter. A transition covers the screen
 * before and after the story.
 */
@registerClass('ChapterStoryViewController')
export class ChapterStoryViewController extends BaseViewController<ChapterStoryView> {
  chapterStoryPrefabPath(chapterId: string): string {
    return `${folderOf(chapterId)}/story`;
  }

  async preloadChapterResources(chapterId: string): Promise<Prefab> {
    const assets = Entry.getManager(AssetsManager);
    if (!assets)
      throw new Error(`The story of chapter ${chapterId} cannot be loaded, because there is no AssetsManager.`);
    return assets.loadPrefabAsync(this.chapterStoryPrefabPath(chapterId));
  }

  preloadRoomResources(roomId: string): Promise<Prefab> {
    return RoomResourceLoader.roomLoaderWithId(roomId).loadRoomBasePrefab();
  }

  /**
   * Shows the story of a chapter, then enters the first room. Releases the files of the story at the end, even if
   * something fails.
   */
  async showChapterStory(info: PassRoomInfo, story: Prefab): Promise<void> {
    try {
      await new Promise<void>((opened) => this.showView(info, () => opened()));
      const room = this.preloadRoomResources(info.nextRoomId);
      // Waits for the end of the story even if the room cannot be loaded.
      await Promise.allSettled([room, this.getView()?.playStory(story)]);
      await Entry.getController('RoomViewController')?.enterNextRoom(info, await room);
    } finally {
      this.hideView();
      this.releaseChapterResources(info.nextChapterId ?? '');
    }
  }

  releaseChapterResources(chapterId: string): void {
    const assets = Entry.getManager(AssetsManager);
    const name = assets?.bundleNameFromDirectory(folderOf(chapterId));
    if (!assets || !name) return;
    assets.forceReleaseBundle(name);
    for (const { path, bundle } of ports.downloads?.files() ?? []) {
      if (!bundle?.startsWith(`${name}_`)) continue;
      Logger.info(`Delete chapter story ${bundle} asset bundle.`);
      ports.downloads?.remove(path);
    }
  }
}
