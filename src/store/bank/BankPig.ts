import type { Skeleton } from '#engine/components/Skeleton';
import { AudioManager } from '#framework/AudioManager';
import { Entry } from '#framework/Entry';
import { AudioPath } from '#framework/generated/AudioPath';
import { playSound } from '#framework/playSound';
import { getProgressIdx } from './savings';

const KNOCKS = [
  AudioPath.PACK_PIGGY_CRACK_TAP_1,
  AudioPath.PACK_PIGGY_CRACK_TAP_2,
  AudioPath.PACK_PIGGY_CRACK_TAP_3,
] as const;
const TREMBLES = AudioPath.PACK_PIGGY_CRACK_LOOP;
const FULL = 'Full_Idle';

/** Plays one animation, and then repeats another one. Returns false if the first animation was interrupted. */
async function playThen(figure: Skeleton | undefined, first: string, then?: string): Promise<boolean> {
  const end = figure?.play(first);
  if (then) figure?.addAnimation(then, true);
  return !['stopped', 'destroyed'].includes((await end) ?? 'missing');
}

/** The large pig in the window, and the light behind it. A bought pig breaks after three taps. */
export class BankPig {
  private knocks = 0;
  private isBusy = false;

  constructor(
    private readonly pig: Skeleton | undefined,
    private readonly light: Skeleton | undefined,
  ) {}

  /** Shows the idle animation for this progress. */
  rest(progress: number): void {
    this.knocks = 0;
    this.isBusy = false;
    this.pig?.setAnimation(progress >= 1 ? FULL : `Normal${getProgressIdx(progress)}_Idle`, true);
    this.light?.setAnimation('Normal_Idle', true);
  }

  /**
   * Plays the animation with which the pig appears. `isNew` is true for a new pig after the player has broken one.
   * Returns false if the animation was interrupted.
   */
  async arrive(progress: number, isNew: boolean): Promise<boolean> {
    this.rest(progress);
    playSound(AudioPath.PACK_PIGGY_JUMP_OUT);
    void playThen(this.light, 'Appear', 'Normal_Idle');
    return isNew ? this.move('Appear2', this.pig?.animation) : this.move('Appear', FULL);
  }

  /** Repeats a sound that invites the player to tap the pig. */
  tremble(): void {
    this.knocks = 0;
    Entry.getManager(AudioManager)?.playLoopAudio(TREMBLES);
  }

  calm(): void {
    Entry.getManager(AudioManager)?.stopLoopAudio(TREMBLES);
  }

  /**
   * Hits the pig. Returns true if this was the last hit and the pig is broken. Ignored while the animation of the
   * previous hit is playing.
   */
  async knock(): Promise<boolean> {
    const sound = KNOCKS[this.knocks];
    if (this.isBusy || !sound) return false;
    const knock = ++this.knocks;
    const isLast = knock === KNOCKS.length;
    playSound(sound);
    if (isLast) this.calm();
    void playThen(this.light, 'Hit123', 'Hit123_Idle');
    const hasEnded = await this.move(`Hit${knock}`, isLast ? undefined : `Hit${knock}_Idle`);
    return hasEnded && isLast;
  }

  private async move(first: string, then: string | undefined): Promise<boolean> {
    this.isBusy = true;
    const hasEnded = await playThen(this.pig, first, then);
    // If another animation interrupted this one, the pig is still busy.
    if (hasEnded) this.isBusy = false;
    return hasEnded;
  }
}
