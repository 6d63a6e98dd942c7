/*
 * Plays the celebration of a won trophy and then hands the trophy over to the cabinet. Opening
 * starts the background, title and trophy together, and a tap on `all_mask` is accepted only once
 * the trophy has played or timed out. The tap opens the cabinet behind an opaque shade, reads the
 * target point from it and flies the trophy there. Ending the controller afterwards lets the shelf
 * show its own copy, so the cabinet must have registered its callback before that.
 */
import { Opacity } from '#engine/components/Opacity';
import { Skeleton } from '#engine/components/Skeleton';
import { engine } from '#engine/Engine';
import { tween } from '#engine/Tween';
import { waitAtMost } from '#framework/async/waitAtMost';
import { registerClass } from '#framework/classes/registry';
import { Entry } from '#framework/Entry';
import { AudioPath } from '#framework/generated/AudioPath';
import { playSound } from '#framework/sound/playSound';
import { BaseView } from '#framework/views/BaseView';
import type { GetCupViewController, WonCup } from './GetCupViewController';
import { releaseTrophy, showTrophy } from './trophyFigure';

/**
 * One frame at 30 frames per second, so a fade of this length looks like an immediate switch.
 */
const FRAME_SECONDS = 1 / 30;
/** Opacity of the dark background, from 0 to 255. */
const DIM_OPACITY = 200;
/**
 * Timeouts of the celebration: `figure` for loading the trophy and playing its first animation, `cabinet` for opening
 * the cabinet.
 */
const TIMEOUT_SECONDS = { figure: 4, cabinet: 6 } as const;

@registerClass('GetCupView')
export class GetCupView extends BaseView<'remote/-cup/getcupview/get_cup_view'> {
  private won: WonCup = { cupId: '' };
  /**
   * Becomes true only after `showTrophy()` reports success, so that `onDestroy()` releases only a
   * trophy that was really obtained.
   */
  private hasFigure = false;

  override onInit(): void {
    this.addClickEventListenerByName('all_mask', () => void this.moveToCabinet());
  }

  override onOpen(won: WonCup): void {
    this.won = won;
    Entry.getController('CupAchieveTaskViewController')?.hideView();
    this.fadeTo(DIM_OPACITY, 0.3);
    for (const sound of [AudioPath.CUP_UP, AudioPath.TITLE_SHOW]) playSound(sound);
    this.playTitle();
    this.delayCall(0.3, () => {
      this.setNodeActive('bg_light', true);
      const light = this.getNodeWithName('bg_light');
      if (light) tween(light).set({ scale: 0 }).to(0.2, { scale: 1 }).start();
    });
    void this.playTrophy();
  }

  override onDestroy(): void {
    if (this.hasFigure) releaseTrophy(this.won.cupId);
  }

  private playTitle(): void {
    const title = this.getComponentWithName('title', Skeleton);
    if (!title) return;
    // The handler is attached before the animation starts, so that an early 'Trigger' event is not
    // missed.
    title.onEvent = (event) => {
      if (event !== 'Trigger') return;
      this.setNodeActive('yanhua', true);
      void this.getComponentWithName('yanhua', Skeleton)?.play('an');
    };
    void title.play('an');
  }

  /** Shows the trophy. The player can continue even if it could not be loaded. */
  private async playTrophy(): Promise<void> {
    const trophy = this.getComponentWithName('trophy', Skeleton);
    // Plays 'an1' once and then loops 'an2'. The component is checked again after the wait,
    // because the view can be destroyed during the first animation.
    const shown = showTrophy(trophy, this.won.cupId).then(async (isThere) => {
      this.hasFigure = isThere;
      if (isThere) await trophy?.play('an1');
      if (isThere && trophy?.isValid) trophy.setAnimation('an2', true);
    });
    await waitAtMost(TIMEOUT_SECONDS.figure, 'The trophy', shown);
    if (this.isValid()) this.setNodeActive('all_mask', true);
  }

  /** Opens the cabinet and moves the trophy to its shelf. If the cabinet does not open, the trophy disappears. */
  private async moveToCabinet(): Promise<void> {
    // Hiding `all_mask` first also prevents a second tap from starting this sequence twice.
    for (const name of ['all_mask', 'title', 'yanhua'] as const) this.setNodeActive(name, false);
    this.fadeTo(255, FRAME_SECONDS);
    const cabinet = Entry.getController('MyCupsViewController');
    // Resolves when the cabinet reports that it is shown, or at once if there is no controller for
    // it. The time limit below covers a callback that never comes.
    const opened = new Promise<void>((shown) =>
      cabinet ? cabinet.showView({ cupId: this.won.cupId }, () => shown()) : shown(),
    );
    await waitAtMost(TIMEOUT_SECONDS.cabinet, 'The cabinet of the trophies', opened);
    // The view can be destroyed while the cabinet loads; its nodes must not be touched after that.
    if (!this.isValid()) return;
    this.fadeTo(0, FRAME_SECONDS);
    const light = this.getNodeWithName('bg_light');
    if (light) tween(light).to(0.2, { scale: 0 }).start();
    await this.animateTrophy();
    playSound(AudioPath.HID_TAI);
    // `end()` runs after the flight, so the shelf shows its trophy just as this one arrives.
    // Hiding the view calls `end()` again through `viewDidDisappear()`, which then has no effect
    // because the callback is already cleared.
    this.won.call?.();
    this.controller.end();
    this.controller.hideView();
  }

  private async animateTrophy(): Promise<void> {
    const trophy = this.getNodeWithName('trophy');
    if (!trophy) return;
    // The point exists only after the cabinet has opened with this cup on one of its shelves.
    // Without it the trophy shrinks to nothing where it stands.
    const place = Entry.getController('MyCupsViewController')?.getAnimationPoint();
    if (!place) {
      await tween(trophy).to(0.3, { scale: 0 }, { easing: 'quadIn' }).finished();
      return;
    }
    // The shelf gives a world position, but the tween moves the node within its parent, so the
    // point is converted first.
    const { x, y } = trophy.parent?.toLocal(place) ?? place;
    await tween(trophy)
      .to(0.333, { scale: 1.3 }, { easing: 'sineInOut' })
      .to(0.266, { scale: 0.76, x, y }, { easing: 'sineIn' })
      .finished();
  }

  private fadeTo(opacity: number, seconds: number): void {
    const shade = this.getComponentWithName('bg_mask', Opacity);
    if (!shade) return;
    // Stops a fade that is still running, since two tweens would otherwise both write the opacity.
    engine.tweens.stopAllByTarget(shade);
    tween(shade).to(seconds, { opacity }).start();
  }

  private get controller(): GetCupViewController {
    return this.viewController as GetCupViewController;
  }
}
