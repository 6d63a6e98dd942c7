import { Entry } from '#framework/Entry';
import { EventName } from '#framework/GameEnum';
import { registerClass } from '#framework/registry';
import { TickManager } from '#framework/TickManager';
import { RaceEntrance } from '../racing/RaceEntrance';
import { Visit } from '../racing/RacePageController';
import type {} from './SkyCompetitionViewController';
import type { SkyController } from './SkyController';

/** The balloon race among the orders, with the time of its rainbow. */
@registerClass('SkyEntrance')
export class SkyEntrance extends RaceEntrance {
  protected readonly template = 'remote/-activity/-sky/entrance/prefab/sky_entrance';

  protected get rules(): SkyController | undefined {
    return Entry.getController('SkyController');
  }

  override onInit(): void {
    super.onInit();
    this.addEventListener(EventName.SKY_RAINBOW_STATUS_CHANGE, () => this.drawRainbow());
    this.loopCall(1, 1, () => this.drawRainbow());
  }

  protected openPage(): void {
    Entry.getController('SkyCompetitionViewController')?.visit(Visit.Cell, true);
  }

  private drawRainbow(): void {
    const { inRainbowEvent = false, rainbowInterval = 0 } = this.rules ?? {};
    this.setNodeActive('star', inRainbowEvent && rainbowInterval > 0);
    this.setText('rainbow_time', TickManager.formatTimeWithoutUnit(rainbowInterval));
  }
}
