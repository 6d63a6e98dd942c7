/*
 * Adds a rainbow countdown to the shared race cell. The cell keeps no rainbow state of its own:
 * each render reads the current values from `SkyController`.
 */
import { registerClass } from '#framework/classes/registry';
import { EventName } from '#framework/constants/GameEnum';
import { Entry } from '#framework/Entry';
import { TickManager } from '#framework/time/TickManager';
import { RaceEntrance } from '../racing/RaceEntrance';
import { RaceOpenSource } from '../racing/RacePageController';
import type {} from './SkyCompetitionViewController';
import type { SkyController } from './SkyController';

/** Cell of the balloon race in the order bar. During a rainbow, it also shows the time until the rainbow ends. */
@registerClass('SkyEntrance')
export class SkyEntrance extends RaceEntrance {
  protected readonly template = 'remote/-activity/-sky/entrance/prefab/sky_entrance';

  protected get rules(): SkyController | undefined {
    return Entry.getController('SkyController');
  }

  override onInit(): void {
    super.onInit();
    this.addEventListener(EventName.SKY_RAINBOW_STATUS_CHANGE, () => this.renderRainbow());
    // Keeps the countdown moving between status events. It also picks up a race finished during a
    // rainbow, for which `SkyController` dispatches no rainbow event.
    this.loopCall(1, 1, () => this.renderRainbow());
  }

  protected openPage(): void {
    Entry.getController('SkyCompetitionViewController')?.openFrom(RaceOpenSource.Cell, true);
  }

  private renderRainbow(): void {
    const { inRainbowEvent = false, rainbowInterval = 0 } = this.rules ?? {};
    // `inRainbowEvent` can stay true after the finish, so the time is checked too. With an end
    // time of 1000, timestamp 940 shows 60 left, and timestamp 1000 hides the star.
    this.setNodeActive('star', inRainbowEvent && rainbowInterval > 0);
    this.setText('rainbow_time', TickManager.formatTimeWithoutUnit(rainbowInterval));
  }
}
