/*
 * Moves and turns the two records above the album list. The resting places are read once from the
 * nodes as the page lays them out, and later calls only assign the records to these places.
 * `placeRecords` sets them immediately and `change` animates the exchange. Both begin with `stop`,
 * so that no earlier movement goes on, and end with the endless rotation of the selected record.
 */
import { Skeleton } from '#engine/components/Skeleton';
import type { Point } from '#engine/math';
import type { Node } from '#engine/Node';
import { type Tween, tween } from '#engine/Tween';
import { AnimFrameTime, CardGroupSelectType } from '../CardDefine';
import type { CardView } from './CardView';
import { stopMoving } from './list/LayerView';

/**
 * Duration of one full turn.
 */
const ROTATION_SECONDS = 15;
const MOVE_SECONDS = 35 * AnimFrameTime;

interface Placement {
  readonly at: Point;
  readonly scale: number;
}

/**
 * Record player at the top of the album page. The record of the selected album is large and turns, the other one is
 * small.
 */
export class RecordPlayer {
  /**
   * Indexed by `CardGroupSelectType`, so the order in the constructor has to match its values. An
   * entry is undefined if the page lacks the node.
   */
  private readonly records: readonly (Node | undefined)[];
  private readonly centre: Placement;
  private readonly left: Placement;

  constructor(private readonly page: CardView) {
    this.records = [page.getNodeWithName('record_match'), page.getNodeWithName('record_main')];
    // Has to happen before anything moves the records. The layout must have the record of the
    // season in the selected place and the permanent one in the other.
    this.centre = placementOf(this.records[CardGroupSelectType.MATCH]);
    this.left = placementOf(this.records[CardGroupSelectType.MAIN]);
  }

  /** Sets the positions of the records. Without a season, only the record of the selected album is visible. */
  placeRecords(shownAlbum: CardGroupSelectType, hasSeason: boolean): void {
    this.stop();
    for (const [album, record] of this.records.entries()) {
      if (!record) continue;
      const { at, scale } = album === shownAlbum ? this.centre : this.left;
      record.position = at;
      record.scale = scale;
      // `hasSeason` is false, for example, after the season has ended. Then the record that is not
      // selected disappears.
      record.active = hasSeason || album === shownAlbum;
    }
    this.bringToFront(shownAlbum);
    this.rotate(shownAlbum);
  }

  /** Animates the change to the other record. */
  async change(shownAlbum: CardGroupSelectType): Promise<void> {
    this.stop();
    const outgoing = this.records.find((_, album) => album !== shownAlbum);
    const incoming = this.records[shownAlbum];
    this.bringToFront(shownAlbum);
    void this.page.getComponentWithName('pointer', Skeleton)?.playInto('pointer', 'idle');
    // Must come after `stop`, which switches the mask off.
    this.page.setNodeActive('mask', true);
    const away = outgoing && this.moveAway(outgoing).start().finished();
    const here = incoming && this.moveIn(incoming).start().finished();
    const [, end] = await Promise.all([away, here]);
    // Only the incoming record decides. If its movement was cut short, the call that stopped it is
    // responsible for the mask and the rotation.
    if (end !== 'finished') return;
    this.page.setNodeActive('mask', false);
    this.rotate(shownAlbum);
  }

  stop(): void {
    stopMoving(...this.records);
    // The rotation leaves any angle behind, while the movements aim at fixed angles near 0. From
    // -180, a record would first swing back half a turn.
    for (const record of this.records) if (record) record.angle = 0;
    this.page.setNodeActive('mask', false);
  }

  /**
   * Tilts the record briefly, then lets it shrink while it travels to the side. It shrinks in two
   * steps through the middle: with a final scale of 0.6, it goes from 1 to 0.8 and then to 0.6.
   */
  private moveAway(record: Node): Tween<Node> {
    const { at, scale } = this.left;
    const shrunk = tween(record)
      .to(5 * AnimFrameTime, { scale: 1, angle: 0 })
      .to(0.5, { scale: (1 + scale) / 2 })
      .to(0.5, { scale });
    const moved = tween(record).to(MOVE_SECONDS, { x: at.x, y: at.y }, { easing: 'sineInOut' });
    return tween(record)
      .to(5 * AnimFrameTime, { scale: 0.91, angle: 10 })
      .parallel(shrunk, moved);
  }

  /**
   * Travels to the centre for one second. Meanwhile the record grows to full size, dips to 0.91
   * with a slight tilt and settles upright, so that the rotation can start from angle 0.
   */
  private moveIn(record: Node): Tween<Node> {
    const { at } = this.centre;
    const grown = tween(record)
      .to(16 * AnimFrameTime, { scale: 1, angle: 0 })
      .to(0.3, { scale: 0.91, angle: 8 })
      .to(5 * AnimFrameTime, { scale: 1, angle: 0 });
    return tween(record).parallel(grown, tween(record).to(1, { x: at.x, y: at.y }, { easing: 'sineInOut' }));
  }

  private rotate(shownAlbum: CardGroupSelectType): void {
    const record = this.records[shownAlbum];
    // A relative step, so that each repetition continues from the angle the last one reached.
    if (record) tween(record).by(ROTATION_SECONDS, { angle: -360 }).repeatForever().start();
  }

  private bringToFront(shownAlbum: CardGroupSelectType): void {
    const [upper, lower] = [this.records[shownAlbum], this.records.find((_, album) => album !== shownAlbum)];
    // Exchanges the two places only if the selected record is behind the other. The index is saved
    // first, because it is overwritten in the next step.
    if (upper && lower && upper.siblingIndex < lower.siblingIndex) {
      const index = lower.siblingIndex;
      lower.siblingIndex = upper.siblingIndex;
      upper.siblingIndex = index;
    }
  }
}

/**
 * A missing node yields the origin and scale 1. Only `scaleX` is read, which takes the records to
 * be scaled evenly.
 */
const placementOf = (record: Node | undefined): Placement => ({
  at: { x: record?.x ?? 0, y: record?.y ?? 0 },
  scale: record?.scaleX ?? 1,
});
