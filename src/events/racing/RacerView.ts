import { Skeleton } from '#engine/components/Skeleton';
import type { Point } from '#engine/math';
import { clamp } from '#engine/math';
import { shortenName } from '#framework/texts/shortenName';
import type { BaseView } from '#framework/views/BaseView';
import { ChildView } from '#framework/views/ChildView';

const MAX_NAME_LENGTH = 5;
/** At the end of its lane, a racer is smaller by this share than at the start. */
const DISTANCE_SHRINK = 0.4;

/**
 * Base class for a racer on the page. The figure is in the node "spine". The nodes "name" and "score" are inside of
 * "score_content".
 */
export abstract class RacerView extends ChildView {
  /** Scale of the racer at the start of its lane. */
  orgScale = 1;
  /** Skins of the figure, by slot. The first one is for the player of this device. */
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

  /** Plays the animation of a racer that moves on its lane (if `isOnWay` is true) or waits at its start. */
  abstract showIdle(isOnWay: boolean): void;

  /** Animates the figure from its start to `to`, the first point of its lane. */
  abstract leaveStart(to: Point): Promise<void>;

  /** Animates the figure from the end of its lane to its reward. */
  abstract moveToReward(at: Point): Promise<void>;

  /** Called when the figure is placed on its reward without an animation. */
  abstract showAtReward(): void;

  /** Plays an animation in a loop. Does not restart it if it is already playing. */
  setAnimation(name: string): void {
    if (this.figure?.animation !== name) this.figure?.setAnimation(name, true);
  }

  /** Shows the racer while no race is running: "?" instead of a name, and the score 0. */
  showWaiting(): void {
    this.showNameAndScore('?', 0);
  }

  showPlayer(name: string, score: number): void {
    this.showNameAndScore(shortenName(name, MAX_NAME_LENGTH), score);
  }

  showPlayerScore(score: number): void {
    this.setText('score', Math.floor(score));
  }

  /**
   * Makes the racer smaller as it moves along its lane. `share` is its progress from 0 to 1. Name and score keep their
   * size.
   */
  setDistance(share: number): void {
    const scale = 1 - DISTANCE_SHRINK * clamp(share, 0, 1);
    this.boundNode.scale = this.orgScale * scale;
    const label = this.getNodeWithName('score_content');
    if (label) label.scale = 1 / scale;
  }

  protected get figure(): Skeleton | undefined {
    return this.getComponentWithName('spine', Skeleton);
  }

  private showNameAndScore(name: string, score: number): void {
    this.setText('name', name);
    this.showPlayerScore(score);
  }
}
