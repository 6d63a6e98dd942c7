import type { Prefab } from '#engine/assets/assets';
import { AssetsManager } from '#framework/assets/AssetsManager';
import { Entry } from '#framework/Entry';
import { Logger } from '#framework/Logger';
import { ports } from '#framework/ports';
import { registerClass } from '#framework/registry';
import { BaseViewController } from '#framework/views/BaseViewController';
import type { PassRoomInfo } from '#rooms/flows/completeRoom';
import { RoomResourceLoader } from '#rooms/RoomResourceLoader';
import type { ChapterStoryView } from './ChapterStoryView';

const folderOf = (chapterId: string): string => `remote/-story/chapter${chapterId}`;

/** Tells how a chapter begins, between two curtains, before its first room shows. */
@registerClass('ChapterStoryViewController')
export class ChapterStoryViewController extends BaseViewController<ChapterStoryView> {
  chapterStoryPrefabPath(chapterId: string): string {
    return `${folderOf(chapterId)}/story`;
  }

  async preloadChapterResources(chapterId: string): Promise<Prefab> {
    const assets = Entry.getManager(AssetsManager);
    if (!assets) throw new Error(`Nothing can load the story of chapter ${chapterId}.`);
    return assets.loadPrefabAsync(this.chapterStoryPrefabPath(chapterId));
  }

  preloadRoomResources(roomId: string): Promise<Prefab> {
    return RoomResourceLoader.roomLoaderWithId(roomId).loadRoomBasePrefab();
  }

  /** Ends by entering the chapter's first room; however it ends, the story's files go. */
  async showChapterStory(info: PassRoomInfo, story: Prefab): Promise<void> {
    try {
      await new Promise<void>((opened) => this.showView(info, () => opened()));
      const room = this.preloadRoomResources(info.nextRoomId);
      // Also without its room the story ends behind its curtain, and not over what follows.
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

declare module '#framework/Controllers' {
  interface Controllers {
    ChapterStoryViewController: ChapterStoryViewController;
  }
}
