/*
 * Draws one chapter of the row, or a "coming soon" entry if the data has no chapter index.
 * `setData` stores the data and draws it; `fakeGrowUp` and `fakeHighlight` replace the stored data
 * with a changed copy and draw again. The name and the character come from an atlas that loads
 * later, so its result is compared with the stored data before it is used. A click reports the
 * chapter to the callback set by `chapterIndexCallback`.
 */
import { SpriteAtlas } from '#engine/assets/assets';
import { ProgressBar } from '#engine/components/ProgressBar';
import { Sprite } from '#engine/components/Sprite';
import { tween } from '#engine/Tween';
import type { BaseView } from '#framework/views/BaseView';
import { ChildView } from '#framework/views/ChildView';
import { TipsManager } from '#framework/views/TipsManager';
import { RoomConfigController } from '#rooms/config/RoomConfigController';
import { SceneHelper } from '#rooms/config/SceneHelper';
import { type ChapterIconData, roomsOf } from './roomCards';

const MIDDLE_SCALE = 0.95;
const SIDE_SCALE = 0.8;
const WIDTH = 200;
/** The progress bar shows at least this value, except if the progress is 0. */
const MIN_VISIBLE_PROGRESS = 0.15;

/** A chapter in the row at the bottom of the map. */
export class ChapterItem extends ChildView<'remote/-views/roomroadmap/chapter_item'> {
  /**
   * The data drawn last, and the basis of both fake updates. Undefined until the first `setData`.
   */
  private data: ChapterIconData | undefined;
  private select: ((chapter: number) => void) | undefined;

  constructor(
    map: BaseView,
    private readonly picturesOf: (chapter: number) => Promise<SpriteAtlas | undefined>,
  ) {
    super(map);
  }

  override onInit(): void {
    this.addClickEventListenerByName('select_btn', () => {
      const chapter = this.data?.chapterIndex;
      // Entries without a chapter only show a tip, and the callback is not called.
      if (chapter === undefined) TipsManager.instance?.show('area_dont_have');
      else this.select?.(chapter);
    });
  }

  chapterIndexCallback(callback: (chapter: number) => void): void {
    this.select = callback;
  }

  /**
   * Without an argument, it draws the stored data again, which also refreshes the red dot. Does
   * nothing if there was no data yet.
   */
  setData(data = this.data): void {
    if (!data) return;
    this.data = data;
    this.display(data);
    // The entry whose chapter equals `layoutOffsetLeftNum` is the large one in the middle.
    this.resize(data.chapterIndex === data.layoutOffsetLeftNum);
    this.setNodeActive('red_dot', data.chapterIndex === 0 && hasNewRoom());
  }

  /** Shows one more finished room, before the save contains it. */
  fakeGrowUp(): void {
    if (!this.data) return;
    // For example, "3/8" becomes "4/8" with a progress of 0.5, while "8/8" stays as it is.
    const [done = 0, all = 1] = this.data.speed.split('/').map(Number);
    const finishedCount = Math.min(done + 1, all);
    // A copy, so the object that the caller passed to `setData` keeps its values.
    this.data = { ...this.data, speed: `${finishedCount}/${all}`, progress: finishedCount / all };
    this.display(this.data);
  }

  fakeHighlight(): void {
    if (!this.data) return;
    this.data = { ...this.data, highlight: true };
    this.display(this.data);
  }

  private display(data: ChapterIconData): void {
    const { chapterIndex, highlight, progress, speed } = data;
    const exists = chapterIndex !== undefined;
    // Odd chapter indexes use the first background, even ones the second.
    const background = chapterIndex !== undefined && chapterIndex % 2 ? 'character_bg01' : 'character_bg02';
    this.setPicture('icon_bg', highlight ? background : 'character_bg_grey');
    this.setNodeActive('progress', exists);
    this.setNodeActive('icon_lock', !exists);
    // Stays visible until `showChapterPictures` has its result.
    this.setNodeActive('loading', exists);
    this.setNodeActive('build_complete', exists && progress === 1);
    if (!exists) {
      this.setPicture('name', 'comming_soon');
      this.setPicture('character', 'character00');
      return;
    }
    this.setNodeActive('progress_bar', highlight);
    this.setNodeActive('unlcok_label', !highlight);
    this.setText('progress_label', speed);
    const bar = this.getComponentWithName('progress_bar', ProgressBar);
    // A progress of 0.05 is drawn as 0.15, but 0 stays empty. The label still shows the exact
    // numbers.
    if (bar) bar.progress = progress > 0 ? Math.max(MIN_VISIBLE_PROGRESS, progress) : 0;
    void this.showChapterPictures(chapterIndex, highlight ? '' : '_gray');
  }

  private async showChapterPictures(chapter: number, frameSuffix: string): Promise<void> {
    const pictures = await this.picturesOf(chapter);
    // While the atlas was loading, the window may have closed or this entry may have received
    // another chapter, whose own call then takes care of the loading sign.
    if (!this.isValid() || this.data?.chapterIndex !== chapter) return;
    // Also hidden if there are no pictures; the entry then keeps those it had.
    this.setNodeActive('loading', false);
    if (!pictures) return;
    // If the highlight has changed since, a newer call is loading the other variant. Without this
    // check, a late grey picture could replace the coloured one.
    if (this.data.highlight !== (frameSuffix === '')) return;
    for (const [node, frame] of [
      ['name', 'chapter_name'],
      ['character', 'character'],
    ] as const) {
      // Gives "character" or "character_gray", for example. A frame that is missing leaves the old
      // picture in place.
      const picture = pictures.getSpriteFrame(frame + frameSuffix);
      const sprite = this.getComponentWithName(node, Sprite);
      if (sprite && picture) sprite.spriteFrame = picture;
    }
  }

  private resize(isMiddle: boolean): void {
    const scale = isMiddle ? MIDDLE_SCALE : SIDE_SCALE;
    const { boundNode: node } = this;
    // The width changes at once, to 190 in the middle or 160 at the side, while the scale follows
    // within 0.3 seconds.
    node.width = WIDTH * scale;
    tween(node).to(0.3, { scale }, { easing: 'sineOut' }).start();
  }

  /**
   * Uses the atlas of the map, which needs no waiting, unlike the atlas of each chapter.
   */
  private setPicture(node: 'icon_bg' | 'name' | 'character', frame: string): void {
    const picture = this.getAssetWithName('map', SpriteAtlas)?.getSpriteFrame(frame);
    const sprite = this.getComponentWithName(node, Sprite);
    if (sprite && picture) sprite.spriteFrame = picture;
  }
}

/** True if an event room in the first chapter can be opened, and the player has not seen this yet. */
function hasNewRoom(): boolean {
  // Only the first event room found in the chapter is considered.
  const room = roomsOf(0).find((id) => RoomConfigController.isActivityRoom(id));
  return room !== undefined && SceneHelper.canUnlockActivityRoom(room);
}
