import type { SpineData } from '#engine/assets/assets';
import { Button } from '#engine/components/Button';
import { Skeleton } from '#engine/components/Skeleton';
import { Sprite } from '#engine/components/Sprite';
import { TouchEvent } from '#engine/Touches';
import { registerClass } from '#framework/registry';
import { BaseView } from '#framework/views/BaseView';
import { TipsManager } from '#framework/views/TipsManager';
import type { FilmPlayer, SpecialVideoViewController } from './SpecialVideoViewController';

const TICKETS = [
  'level1$Button|Sprite',
  'level2$Button|Sprite',
  'level3$Button|Sprite',
  'level4$Button|Sprite',
] as const;
const SCREEN = 'vp$VideoPlayer';

@registerClass('SpecialVideoView')
export class SpecialVideoView extends BaseView<'remote/-views/special/special_video_view'> implements FilmPlayer {
  viewPrefabDirectory(): string {
    return 'remote/-views/special';
  }

  override onInit(): void {
    const cinema = this.viewController as SpecialVideoViewController;
    this.showScreen(false);
    TICKETS.forEach((ticket, index) => {
      const isOpen = cinema.isOpen(index);
      const [button, poster] = [this.getComponentWithName(ticket, Button), this.getComponentWithName(ticket, Sprite)];
      if (button) button.interactable = isOpen;
      if (poster) poster.grey = !isOpen;
      this.addClickEventListenerByName(ticket, () => void this.start(index));
    });
    for (const name of [SCREEN, 'touch'] as const) {
      this.getNodeWithName(name)?.on(TouchEvent.End, () => this.stop(), this);
    }
  }

  override onClose(): void {
    this.stop();
  }

  async play(film: SpineData): Promise<void> {
    const stage = this.getComponentWithName(SCREEN, Skeleton);
    // Whoever touched the screen meanwhile does not want it any more.
    if (!stage || !this.isActive() || !this.getNodeWithName('touch')?.active) return;
    stage.data = film;
    this.setNodeActive(SCREEN, true);
    await stage.play('End');
    stage.data = undefined;
  }

  private async start(index: number): Promise<void> {
    this.setNodeActive('touch', true);
    this.setNodeActive('close_btn', false);
    const hasPlayed = await (this.viewController as SpecialVideoViewController).playVideoAt(index, this);
    if (!this.isValid()) return;
    this.showScreen(false);
    if (!hasPlayed) TipsManager.instance?.show('UI_internet_error');
  }

  /** A touch anywhere ends the film. */
  private stop(): void {
    this.getComponentWithName(SCREEN, Skeleton)?.clearTrack();
    this.showScreen(false);
  }

  private showScreen(isShown: boolean): void {
    this.setNodeActive(SCREEN, isShown);
    this.setNodeActive('touch', isShown);
    this.setNodeActive('close_btn', !isShown);
  }
}
