import type { SpineData } from '#engine/assets/assets';
import { Button } from '#engine/components/Button';
import { Skeleton } from '#engine/components/Skeleton';
import { Sprite } from '#engine/components/Sprite';
import { TouchEvent } from '#engine/Touches';
import { registerClass } from '#framework/registry';
import { BaseView } from '#framework/views/BaseView';
import { TipsManager } from '#framework/views/TipsManager';
import type { SpecialVideoViewController } from './SpecialVideoViewController';

const TICKETS = [
  'level1$Button|Sprite',
  'level2$Button|Sprite',
  'level3$Button|Sprite',
  'level4$Button|Sprite',
] as const;
const SCREEN = 'vp$VideoPlayer';

@registerClass('SpecialVideoView')
export class SpecialVideoView extends BaseView<'remote/-views/special/special_video_view'> {
  /** Counts up with each choice: whoever has touched the screen meanwhile does not want the film any more. */
  private choice = 0;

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

  private async start(index: number): Promise<void> {
    const choice = ++this.choice;
    this.setNodeActive('touch', true);
    this.setNodeActive('close_btn', false);
    const hasPlayed = await (this.viewController as SpecialVideoViewController).playVideoAt(index, async (film) => {
      if (choice === this.choice) await this.play(film);
    });
    if (choice !== this.choice || !this.isValid()) return;
    this.showScreen(false);
    if (!hasPlayed) TipsManager.instance?.show('UI_internet_error');
  }

  private async play(film: SpineData): Promise<void> {
    const stage = this.getComponentWithName(SCREEN, Skeleton);
    if (!stage || !this.isActive()) return;
    stage.data = film;
    this.setNodeActive(SCREEN, true);
    await stage.play('End');
    if (stage.data === film) stage.data = undefined;
  }

  /** A touch anywhere ends the film. */
  private stop(): void {
    this.choice++;
    this.getComponentWithName(SCREEN, Skeleton)?.clearTrack();
    this.showScreen(false);
  }

  private showScreen(isShown: boolean): void {
    this.setNodeActive(SCREEN, isShown);
    this.setNodeActive('touch', isShown);
    this.setNodeActive('close_btn', !isShown);
  }
}
