/*
 * Shows a window with four film buttons and plays the chosen film above it. A click leads to
 * `start`, which hands two callbacks to the controller; the controller chooses between a video and
 * a skeleton animation and reports whether something was played. A tap on the film or closing the
 * window leads to `stop`. Since loading and playing are asynchronous, each run compares its own
 * number with `startCount` before it touches the window.
 */
import type { SpineData } from '#engine/assets/assets';
import { Button } from '#engine/components/Button';
import { Skeleton } from '#engine/components/Skeleton';
import { Sprite } from '#engine/components/Sprite';
import { TouchEvent } from '#engine/Touches';
import { registerClass } from '#framework/classes/registry';
import { Entry } from '#framework/Entry';
import { AudioManager } from '#framework/sound/AudioManager';
import { BaseView } from '#framework/views/BaseView';
import { TipsManager } from '#framework/views/TipsManager';
import { PlatformManager } from '#platform/PlatformManager';
import type { SpecialVideoViewController } from './SpecialVideoViewController';

/**
 * The position in this list is the film index that the controller expects.
 */
const FILM_BUTTONS = [
  'level1$Button|Sprite',
  'level2$Button|Sprite',
  'level3$Button|Sprite',
  'level4$Button|Sprite',
] as const;
/**
 * This node is the place for videos and also carries the skeleton for animations.
 */
const PLAYER = 'vp$VideoPlayer';

@registerClass('SpecialVideoView')
export class SpecialVideoView extends BaseView<'remote/-views/special/special_video_view'> {
  /**
   * Increased whenever a film is started or stopped. If the number changes while a film is loading, this film does not
   * start.
   */
  private startCount = 0;
  /**
   * Set only while a video is used; animations are ended by clearing the track of the skeleton.
   */
  private stopVideo: (() => void) | undefined;

  override onInit(): void {
    const controller = this.viewController as SpecialVideoViewController;
    this.setPlayerVisible(false);
    FILM_BUTTONS.forEach((buttonName, index) => {
      // Read once when the window is set up. At level 35, the films for levels 20 and 30 are open,
      // and those for 40 and 60 are grey.
      const isOpen = controller.isOpen(index);
      const [button, picture] = [
        this.getComponentWithName(buttonName, Button),
        this.getComponentWithName(buttonName, Sprite),
      ];
      if (button) button.interactable = isOpen;
      if (picture) picture.grey = !isOpen;
      this.addClickEventListenerByName(buttonName, () => void this.start(index));
    });
    for (const name of [PLAYER, 'touch'] as const) {
      this.getNodeWithName(name)?.on(TouchEvent.End, () => this.stop(), this);
    }
  }

  override onClose(): void {
    this.stop();
  }

  private async start(index: number): Promise<void> {
    const startNumber = ++this.startCount;
    // Shown before anything has loaded, so that a tap can already cancel the film.
    this.setNodeActive('touch', true);
    this.setNodeActive('close_btn', false);
    const hasPlayed = await (this.viewController as SpecialVideoViewController).playVideoAt(index, {
      playAnimation: async (film) => {
        if (startNumber === this.startCount) await this.playAnimation(film);
      },
      // Needs no check of the number, because the controller calls it before its first await.
      playVideo: (url) => this.playVideo(url),
    });
    // After a tap, `stop` has already reset the window and raised the number, so an outdated run
    // must neither hide a newer film nor show an error.
    if (startNumber !== this.startCount || !this.isValid()) return;
    this.setPlayerVisible(false);
    if (!hasPlayed) TipsManager.instance?.show('UI_internet_error');
  }

  /** Plays a video above the window. Returns undefined if the runtime cannot play videos. */
  private playVideo(url: string): Promise<boolean> | undefined {
    const player = this.getNodeWithName(PLAYER);
    const { platform } = PlatformManager.instance;
    if (!player || !platform) return undefined;
    // The promise replaces this placeholder immediately, so the platform already receives the real
    // function.
    let end = (_hasPlayed: boolean): void => {};
    const ended = new Promise<boolean>((resolve) => {
      end = resolve;
    });
    const stop = platform.playVideo(url, player, end);
    // Nothing has been shown or paused yet, so the controller can fall back to the animation.
    if (!stop) return undefined;
    this.stopVideo = () => {
      stop();
      // A stopped film counts as played, so no error appears. This also settles the promise,
      // without which the music would stay paused.
      end(true);
    };
    player.active = true;
    const audio = Entry.getManager(AudioManager);
    audio?.pauseMusic();
    return ended.finally(() => audio?.resumeMusic());
  }

  private async playAnimation(film: SpineData): Promise<void> {
    const skeleton = this.getComponentWithName(PLAYER, Skeleton);
    if (!skeleton || !this.isActive()) return;
    skeleton.data = film;
    this.setNodeActive(PLAYER, true);
    await skeleton.play('End');
    // Another film may have taken over the skeleton in the meantime; its data must stay.
    if (skeleton.data === film) skeleton.data = undefined;
  }

  /** Ends the film, even if it is still loading. */
  private stop(): void {
    this.startCount++;
    this.stopVideo?.();
    this.stopVideo = undefined;
    this.getComponentWithName(PLAYER, Skeleton)?.clearTrack();
    this.setPlayerVisible(false);
  }

  /**
   * The close button is the opposite of the other two: during a film, a tap is the way out.
   */
  private setPlayerVisible(isShown: boolean): void {
    this.setNodeActive(PLAYER, isShown);
    this.setNodeActive('touch', isShown);
    this.setNodeActive('close_btn', !isShown);
  }
}
