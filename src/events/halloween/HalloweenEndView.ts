/*
 * Sums up the event for the player with the number of broken pots and an estimated percentage of
 * players beaten, then reveals four lines of text in turn. Opening the page sets `endViewOpen`,
 * which turns off `isDue` in the page's controller, so the page is not offered automatically again
 * for this record.
 */
import { Opacity } from '#engine/components/Opacity';
import { tween } from '#engine/Tween';
import { registerClass } from '#framework/classes/registry';
import { Entry } from '#framework/Entry';
import { BaseView } from '#framework/views/BaseView';

const LINES = ['match_end_0', 'match_end_1', 'match_end_2', 'match_end_3'] as const;

/** The end page of the Halloween event, with a summary for the player. */
@registerClass('HalloweenEndView')
export class HalloweenEndView extends BaseView<'remote/-activity/-halloween/end/prefab/halloween_end_view'> {
  override onInit(): void {
    this.addClickEventListenerByName('over_btn', () => this.viewController?.hideView());
  }

  override onOpen(): void {
    const rules = Entry.getController('HalloweenController');
    const { halloweenData, potsBeaten = 0 } = rules ?? {};
    if (halloweenData) halloweenData.endViewOpen = true;
    this.setNodeActive('told', potsBeaten > 0);
    this.setNodeActive('missed', potsBeaten === 0);
    this.setText('pinata_number', potsBeaten);
    this.setText('beat_number', `${Entry.getController('HalloweenEndViewController')?.getBeatPercentage() ?? 0}%`);
    for (const line of LINES) {
      const cover = this.getComponentWithName(line, Opacity);
      if (cover) cover.opacity = 0;
    }
  }

  override onOpenAnimationComplete(): void {
    // Line `i` waits 1.5 * i seconds and fades in for 1.5 seconds, so each begins when the
    // previous one is complete, and the last is fully visible after 6 seconds.
    for (const [i, line] of LINES.entries()) {
      const cover = this.getComponentWithName(line, Opacity);
      if (cover)
        tween(cover)
          .delay(1.5 * i)
          .to(1.5, { opacity: 255 }, { easing: 'sineOut' })
          .start();
    }
  }
}
