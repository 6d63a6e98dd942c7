/*
 * Draws one room of a chapter's list and animates its completion and its unlocking. A table cell
 * wraps a panel and gives it a new room whenever the table reuses the row. The panel then redraws
 * everything from the room's data and loads the picture separately, so a slow picture does not
 * hold up the texts and buttons. Since panels change rooms, what is drawn late must first check
 * that the panel still shows the same room. The two animations change only what is visible, and
 * the next refresh draws the state from the data again.
 */
import { Label } from '#engine/components/Label';
import { LabelOutline } from '#engine/components/LabelOutline';
import { opacityOf } from '#engine/components/Opacity';
import { ProgressBar } from '#engine/components/ProgressBar';
import { Skeleton } from '#engine/components/Skeleton';
import { Sprite } from '#engine/components/Sprite';
import { tween } from '#engine/Tween';
import { ShareType } from '#framework/constants/GameEnum';
import { color, outline } from '#framework/constants/style';
import { Entry } from '#framework/Entry';
import { AudioPath } from '#framework/generated/AudioPath';
import { Logger } from '#framework/host/Logger';
import { playSound } from '#framework/sound/playSound';
import { i18nManager } from '#framework/texts/i18nManager';
import { delayPromise } from '#framework/utils/GameUtils';
import type { BaseView } from '#framework/views/BaseView';
import { ChildView } from '#framework/views/ChildView';
import { Clock } from '#framework/widgets/Clock';
import { TableViewCell } from '#framework/widgets/TableViewCell';
import { PlatformManager } from '#platform/PlatformManager';
import { loverEvent } from '#rooms/config/loverEvent';
import { RoomConfigController } from '#rooms/config/RoomConfigController';
import { SceneHelper } from '#rooms/config/SceneHelper';
import { EnActivityType } from '#schema/pb';
import type { ChapterMapViewController } from './ChapterMapViewController';
import { chapterIndexOf, roomRoadMapDataWithRoomId } from './roomCards';

/** A row of the map. It shows one room. */
export class RoadMapCell extends TableViewCell {
  /**
   * The cell keeps one panel for its whole life. Only the room shown in it changes, looked up
   * through roomAt by row index.
   */
  constructor(
    readonly room: RoomPanel,
    private readonly roomAt: (index: number) => string | undefined,
  ) {
    super();
    this.addContent(room.boundNode);
  }

  /**
   * Runs when the table gives this cell another row. An index without a room passes on an empty
   * id.
   */
  protected override prepareForReuse(): void {
    this.room.showRoom(this.roomAt(this.repsentedIndex) ?? '', this.repsentedIndex);
  }
}

/** Shows one room on the map: its picture, the progress, and buttons to enter it or to watch it again. */
export class RoomPanel extends ChildView<'remote/-views/roomroadmap/road_map_cell'> {
  /**
   * The click handlers read this at the time of the click, so they act on the room shown now and
   * not on the one shown when they were added.
   */
  roomId = '';
  /**
   * Created when a countdown is first needed, then kept for later rooms in this panel.
   */
  private clock: Clock | undefined;

  constructor(
    map: BaseView,
    private readonly controller: ChapterMapViewController,
  ) {
    super(map);
  }

  override onInit(): void {
    this.addClickEventListenerByName('watch_btn', () => this.controller.watchCompleteRoom(this.roomId));
    this.addClickEventListenerByName('share_button', () =>
      Entry.getController('PassRoomViewController')?.shareRoomToFriend(this.roomId, ShareType.CHAPTER),
    );
    this.addClickEventListenerByName('entry_button', () => void this.enter());
  }

  showRoom(roomId: string, row: number): void {
    this.roomId = roomId;
    // Hides the picture of the previous room until showThumbnail has the right one.
    this.setNodeActive('thumbnail', false);
    this.setNodeActive('loading', true);
    const path = this.getNodeWithName('bg');
    // The path between the rooms changes its direction in each row.
    if (path) path.scaleX = row % 2 ? -1 : 1;
    this.refresh();
  }

  /**
   * Redraws the panel for its present room. It leaves the path's direction alone, which depends on
   * the row and is set in showRoom.
   */
  refresh(): void {
    const { roomId } = this;
    const data = roomRoadMapDataWithRoomId(roomId);
    // A room without data counts as locked.
    const isOpen = data !== undefined && (data.isCurrent || data.isComplete);
    const isEvent = RoomConfigController.isActivityRoom(roomId);
    const isCurrentRoom = roomId === RoomConfigController.curRoomId;
    const isComplete = data?.isComplete ?? false;
    this.setNodeActive('locked', !isOpen);
    this.setNodeActive('done', isComplete);
    this.setNodeActive('finish', !isEvent);
    this.setNodeActive('activity_finish', isEvent);
    this.setNodeActive('watch_btn', isComplete);
    this.setNodeActive('share_button', isComplete && (PlatformManager.instance.platform?.enableShare() ?? false));
    this.setNodeActive('tittle', !isEvent);
    this.setNodeActive('progress', data?.isCurrent ?? false);
    this.setNodeActive('current_label', isCurrentRoom);
    const isPast = SceneHelper.checkRoomCompleted(roomId);
    // Offers only rooms that can be entered and would change something: unlocked, not completed
    // and not the one the player is in.
    this.setNodeActive('entry_button', SceneHelper.isRoomUnlocked(roomId) && !isPast && !isCurrentRoom);
    // Stops a reused panel from showing the unlock effect of another room.
    this.setNodeActive('unlock_spine', false);
    this.setNodeActive('bg', !isEvent);
    this.showTimeLeft(loverEvent()?.isActivityOpenRoom(roomId) ?? false);
    this.updateColors(isOpen);
    // Without data the texts, the bar and the picture are not updated.
    if (!data) return;
    this.setText('count_label', data.roomNo);
    this.setText('name_label', i18nManager.getLabel(data.areaName));
    this.setText('progress_label', data.speed);
    const bar = this.getComponentWithName('progress_bar', ProgressBar);
    // The data holds a percentage and the bar takes a fraction: 40 becomes 0.4.
    if (bar) bar.progress = data.progress / 100;
    const currency = this.getSpriteFrameWithName(isEvent ? 'icon_heart' : 'res_0');
    const icon = this.getComponentWithName('icon', Sprite);
    if (icon && currency) icon.spriteFrame = currency;
    void this.showThumbnail(roomId, !isOpen);
  }

  /** Shows the check mark of a finished room, and the button to watch the room again. */
  async complete(): Promise<void> {
    this.setNodeActive('progress', false);
    this.setNodeActive('done', true);
    const mark = this.getNodeWithName('done');
    const opacity = mark && opacityOf(mark);
    if (opacity) {
      // Starts invisible, because the node has just become active and would otherwise appear at
      // full strength before it fades in.
      opacity.opacity = 0;
      void tween(opacity).to(0.15, { opacity: 255 }).finished();
    }
    const watchButton = this.getNodeWithName('watch_btn');
    if (!watchButton) return;
    watchButton.active = true;
    watchButton.scale = 0;
    // The button grows past its size and settles back. With the pause below, the caller waits 0.15
    // + 0.05 + 0.3 = 0.5 seconds. Without a button it does not wait at all.
    await tween(watchButton).to(0.15, { scale: 1.2 }).to(0.05, { scale: 1 }).finished();
    await delayPromise(0.3);
  }

  /** Animates how the room opens. */
  async unlock(): Promise<void> {
    this.setNodeActive('locked', false);
    this.setNodeActive('progress', true);
    this.updateColors(true);
    const picture = this.getComponentWithName('thumbnail', Sprite);
    // Takes back the grey that showThumbnail gave the picture of a locked room.
    if (picture) picture.grey = false;
    playSound(AudioPath.EPISODE_UNLOCK);
    this.setNodeActive('unlock_spine', true);
    // The caller waits until the effect has ended. If the skeleton is missing, the effect is
    // hidden again at once.
    await this.getComponentWithName('unlock_spine', Skeleton)?.play('Unlock');
    this.setNodeActive('unlock_spine', false);
  }

  /** Sets the colours of the number and the name. They are paler while the room is locked. */
  private updateColors(isOpen: boolean): void {
    this.getComponentWithName('tittle', Sprite)?.setFrameByName(isOpen ? 'tag' : 'tag-grey');
    const outlineComponent = this.getComponentWithName('count_label', LabelOutline);
    if (outlineComponent) outlineComponent.color = outline[isOpen ? 'coral' : 'grey'];
    const name = this.getComponentWithName('name_label', Label);
    if (name) name.color = isOpen ? color.ink9 : color.ink5;
  }

  private async enter(): Promise<void> {
    try {
      await Entry.getController('RoomViewController')?.tryChangeRoom(this.roomId);
    } catch (error) {
      // Nobody awaits the click, so a failure is logged here and the map stays usable.
      Logger.warn(`The room ${this.roomId} could not be opened.`, error);
    }
  }

  /**
   * Loads the pictures of the whole chapter and picks the one named after the room. The lock state
   * is the one from the time of the call.
   */
  private async showThumbnail(roomId: string, isLocked: boolean): Promise<void> {
    const atlases = await this.controller.getSelectChapterSpriteAtlasMap(chapterIndexOf(roomId));
    // The panel may be gone or reused by now. If it changed from room A to room B during loading,
    // the result for A is dropped and the call for B fills the panel.
    if (!this.isValid() || this.roomId !== roomId) return;
    this.setNodeActive('loading', false);
    const picture = atlases.highlight?.getSpriteFrame(roomId);
    const sprite = this.getComponentWithName('thumbnail', Sprite);
    // If the picture is missing, the loading sign is already gone and the thumbnail stays as it
    // was.
    if (!picture || !sprite) return;
    sprite.spriteFrame = picture;
    sprite.grey = isLocked;
    sprite.node.active = true;
  }

  /** Shows the remaining time of the event if it is open and the room belongs to it. */
  private showTimeLeft(belongsToOpenEvent: boolean): void {
    const run = belongsToOpenEvent ? loverRun() : undefined;
    const isPlayed = run?.isOpenCanPlay() ?? false;
    const node = this.getNodeWithName('time');
    this.setNodeActive('time', isPlayed);
    // Ends the countdown of the room shown before, even if the new room has none.
    this.clock?.hideTimeOut();
    if (!run || !isPlayed || !node) return;
    if (!this.clock) {
      this.clock = new Clock(this);
      this.clock.bindNode(node);
    }
    this.clock.setTimeOutByWhatTime(run.endOpenTime);
  }
}

/**
 * Undefined while there is no activity manager or no such activity, which showTimeLeft treats as
 * nothing to count down.
 */
const loverRun = () => Entry.getManager('ActivityManager')?.getActivityByType(EnActivityType.ACTIVITY_TYPE_LOVER);
