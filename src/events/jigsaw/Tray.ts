/*
 * Binds the listeners of the piece slots once and redraws each slot from the current rules on
 * request. The constructor passes the point of a tapped slot to the callbacks of its owner and
 * changes nothing itself. `refresh` only reads the rules and writes to nodes, so it must run again
 * after a count or the placed pieces change.
 */
import { Label } from '#engine/components/Label';
import { Opacity } from '#engine/components/Opacity';
import type { Point } from '#engine/math';
import type { Node } from '#engine/Node';
import type { JigsawController } from './JigsawController';
import type { JigsawView } from './JigsawView';

/** Opacity of a piece that the player does not have, from 0 to 255. */
const EMPTY_SLOT_OPACITY = 90;

/** The tray below the picture. It shows how many unused pieces of each kind the player has. */
export class Tray {
  constructor(
    private readonly page: JigsawView,
    private readonly rules: JigsawController,
    private readonly points: readonly number[],
    on: { readonly use: (point: number) => void; readonly give: (point: number) => void },
  ) {
    for (const point of points) {
      page.addClickEventListener(this.slot(point), () => on.use(point));
      page.addClickEventListener(this.slot(point)?.child('bnt_give'), () => on.give(point));
    }
  }

  refresh(canGive: boolean): void {
    for (const point of this.points) {
      const slot = this.slot(point);
      const count = this.rules.countOf(point);
      const isLaid = this.rules.placedPieces.includes(point);
      const [label, fading] = [slot?.child('count')?.child('value')?.getComponent(Label), slot?.child('image')];
      if (label) label.text = `x${count}`;
      const opacity = fading?.getComponent(Opacity);
      if (opacity) opacity.opacity = count > 0 ? 255 : EMPTY_SLOT_OPACITY;
      // With count 1, slot 4 shows no number, but slot 0 shows x1. With count 0, the number is
      // hidden in both.
      this.setPartActive(slot, 'count', count > 1 || (point === 0 && count > 0));
      this.setPartActive(slot, 'ready', count > 0 && !isLaid);
      this.setPartActive(slot, 'done', isLaid);
      // Slot 0 never gets this button, whatever the other conditions say. The sender is asked
      // last, and only if giving is enabled at all.
      this.setPartActive(slot, 'bnt_give', canGive && point !== 0 && this.rules.gifts.sender.canGive(String(point)));
    }
  }

  worldPositionOf(point: number): Point | undefined {
    return this.slot(point)?.worldPosition;
  }

  private setPartActive(slot: Node | undefined, part: string, active: boolean): void {
    const node = slot?.child(part);
    if (node) node.active = active;
  }

  private slot(point: number): Node | undefined {
    // The cast only satisfies the parameter type. At run time the name follows the point, for
    // example `slot4`.
    return this.page.getNodeWithName(`slot${point}` as 'slot0');
  }
}
