import { FigureLoader } from '#activity/entrances/list/FigureLoader';
import { Opacity } from '#engine/components/Opacity';
import { Skeleton } from '#engine/components/Skeleton';
import { tween } from '#engine/Tween';
import { waitAtMost } from '#framework/async/waitAtMost';
import { AudioPath } from '#framework/generated/AudioPath';
import { playSound } from '#framework/sound/playSound';
import type { BaseView } from '#framework/views/BaseView';

const FOLDER = 'remote/-activity/-scratch';
const LOAD_TIMEOUT_SECONDS = 3;
/** Opacity of the dark background behind the big prize, from 0 to 255. */
const MASK_OPACITY = 100;
/** Duration of the animation that moves the big prize to the mirror ball on the page. */
const PRIZE_SECONDS = 13 / 30;
const CHEERING_FIGURES = ['cat', 'pig'] as const;
const LAMPS = ['lamps_even', 'lamps_odd'] as const;
const BLINK_COUNT = 8;
const FIGURES = ['transition_spine', 'prize_spine'] as const;

/**
 * Plays the animations of a new card and of the big prize. An animation that is not loaded within 3 seconds is skipped.
 */
export class CardEffects {
  constructor(private readonly page: BaseView) {}

  /** Plays the transition to a new card. Calls `onCovered` when the card can be replaced. */
  async changeCard(onCovered: () => void): Promise<void> {
    let isCovered = false;
    const cover = () => {
      if (!isCovered) onCovered();
      isCovered = true;
    };
    await this.playFigure('transition_spine', `${FOLDER}/transition/transitions`, async (skeleton) => {
      skeleton.onEvent = cover;
      playSound(AudioPath.SCRATCH_REFRESH);
      await skeleton.play('transitions');
    });
    if (this.page.isValid()) cover();
  }

  async showPrize(): Promise<void> {
    const { page } = this;
    for (const name of CHEERING_FIGURES) void this.cheer(name);
    this.blinkLamps();
    await this.playFigure('prize_spine', `${FOLDER}/prize/prize`, async (skeleton) => {
      const { node } = skeleton;
      node.position = { x: 0, y: 0 };
      skeleton.onEvent = (event) => {
        if (event === 'mask1') this.fadeMask(MASK_OPACITY);
        const ball = page.getNodeWithName('ball')?.worldPosition;
        if (event !== 'mask2' || !ball) return;
        this.fadeMask(0);
        const end = node.parent?.toLocal(ball) ?? ball;
        tween(node).to(PRIZE_SECONDS, { x: end.x, y: end.y }, { easing: 'sineIn' }).start();
      };
      playSound(AudioPath.SCRATCH_PRIZE_BALL);
      await skeleton.play('appear');
    });
    if (page.isValid()) page.setNodeActive('mask', false);
  }

  /** Stops the animations of the transition and the big prize. Functions that wait for them continue. */
  stopAnimations(): void {
    for (const name of FIGURES) this.page.getComponentWithName(name, Skeleton)?.clearTrack();
  }

  private async playFigure(
    name: (typeof FIGURES)[number],
    path: string,
    play: (skeleton: Skeleton) => Promise<unknown>,
  ): Promise<void> {
    const node = this.page.getNodeWithName(name);
    if (!node) return;
    const figure = new FigureLoader(node);
    try {
      await waitAtMost(LOAD_TIMEOUT_SECONDS, `The animation "${path}"`, figure.firstAttempt(path));
      const skeleton = node.isValid ? node.getComponent(Skeleton) : undefined;
      if (!skeleton?.data) return;
      node.active = true;
      await play(skeleton);
    } finally {
      figure.clear();
    }
  }

  private fadeMask(to: number): void {
    const mask = this.page.getNodeWithName('mask');
    const opacity = mask?.getComponent(Opacity);
    if (!mask || !opacity) return;
    mask.active = true;
    tween(opacity).to(0.2, { opacity: to }).start();
  }

  private async cheer(name: string): Promise<void> {
    await this.page.getComponentWithName(name, Skeleton)?.playInto('joy', 'idle');
  }

  /** Lets the two groups of lamps around the card blink in turn. */
  private blinkLamps(): void {
    LAMPS.forEach((name, i) => {
      const lamps = this.page.getComponentWithName(name, Opacity);
      if (!lamps) return;
      const [from, to] = i ? [255, 110] : [110, 255];
      const turns = tween(lamps);
      for (let turn = 0; turn < BLINK_COUNT; turn++) turns.to(0.2, { opacity: turn % 2 ? from : to });
      turns.start();
    });
  }
}
