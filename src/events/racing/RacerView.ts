import { Skeleton } from '#engine/components/Skeleton';
import type { Point } from '#engine/math';
import { shortenName } from '#framework/shortenName';
import type { BaseView } from '#framework/views/BaseView';
import { ChildView } from '#framework/views/ChildView';

/** Letters of a name that have room over a racer. */
const NAME = 5;
/** Who is far away looks so much smaller. */
const FAR = 0.4;

/**
 * Somebody in a race: his figure in the node "spine", with his name and points: the nodes "name", "score" and, around both,
 * "score_content".
 */
export abstract class RacerView extends ChildView {
  /** Its own size, beside that of the distance. */
  orgScale = 1;
  /** Of the figures, the player's own first. */
  protected abstract readonly skins: readonly string[];

  constructor(
    page: BaseView,
    private readonly slot: number,
  ) {
    super(page);
  }

  override onInit(): void {
    if (this.figure) this.figure.skin = this.skins[this.slot] ?? '';
  }

  /** It stands at its start, or is on its way. */
  abstract pose(isOnWay: boolean): void;

  /** Leaves its start, for the first point of its way. */
  abstract setOut(to: Point): Promise<void>;

  /** Comes from the end of its way to its prize. */
  abstract land(at: Point): Promise<void>;

  /** Sits on its prize. */
  abstract rest(): void;

  /** Over and over; what plays already goes on. */
  setAnimation(name: string): void {
    if (this.figure?.animation !== name) this.figure?.setAnimation(name, true);
  }

  /** Nobody has come yet. */
  showWaiting(): void {
    this.tell('?', 0);
  }

  showPlayer(name: string, score: number): void {
    this.tell(shortenName(name, NAME), score);
  }

  showPlayerScore(score: number): void {
    this.setText('score', Math.floor(score));
  }

  /** The figure grows smaller on its way, what is written on it does not. */
  setDistance(share: number): void {
    const scale = 1 - FAR * Math.min(1, Math.max(0, share));
    this.boundNode.scale = this.orgScale * scale;
    const words = this.getNodeWithName('score_content');
    if (words) words.scale = 1 / scale;
  }

  protected get figure(): Skeleton | undefined {
    return this.getComponentWithName('spine', Skeleton);
  }

  private tell(name: string, score: number): void {
    this.setText('name', name);
    this.showPlayerScore(score);
  }
}
